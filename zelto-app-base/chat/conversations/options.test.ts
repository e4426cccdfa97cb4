/*
 * Runs the option sheets of conversations, members, messages and chat contacts against the app's
 * store and a test service, with the platform's dialogs and clipboard mocked. A typical test sets
 * choice and dispatches the operation that opens a sheet; the mocked actionSheet keeps the sheet
 * and answers with the index of that label, and the test then waits for the effect in the store,
 * in the recorded requests or in a mock. Store and service are shared by the tests, so beforeEach
 * resets the captured dialogs and loads the conversations again. choice has to be set before the
 * dispatch, because the sheet is answered as soon as it opens.
 */
import { setReduxContext } from 'common-components/registries';
import { write } from 'platform/clipboard';
import { type ActionSheet, actionSheet, type Alert, alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { changeConversationSettings, updateConversations, updateMessages } from 'zelto-app-base/chat/actions';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { sendMessage } from 'zelto-app-base/chat/sending/operations';
import { TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { muteSettingStrings } from 'zelto-app-base/strings/chat';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { showMemberOptions } from './memberOptions';
import { showChatMessageOptions } from './messageOptions';
import { muteConversation, unmuteConversation } from './muting';
import { getConversationList } from './operations';
import { showChatContactOptions, showConversationChatcamAutoplayOptions, showConversationOptions } from './options';
import { selectConversations } from './selectors';

vi.mock('platform/clipboard', () => ({ write: vi.fn(async () => undefined) }));
vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;

const GROUP = 'hoi-me-an';
const PRIVATE = 'lan-minh';

let sheet: ActionSheet | undefined;
let alerts: Alert[];
/** The option that the user picks in the next action sheet. */
let choice: string | undefined;

/**
 * Returns a thunk, so that its result can be dispatched. One mock stands for all four handlers
 * below, so an assertion that it was called exactly once also proves that none of the other three
 * was opened.
 */
const opened = vi.fn(
  (..._values: unknown[]) =>
    async () =>
      undefined,
);

beforeEach(async () => {
  // Clears the recorded calls but keeps the implementations, so opened still returns its thunk.
  vi.clearAllMocks();
  [sheet, alerts, choice] = [undefined, [], undefined];
  // Only records the alert. Nothing is confirmed until the test calls press.
  vi.mocked(alert).mockImplementation((shown) => {
    alerts.push(shown);
    return () => undefined;
  });
  vi.mocked(actionSheet).mockImplementation(async (shown) => {
    sheet = shown;
    // A label that the sheet lacks gives -1, which becomes undefined, the answer of a user who
    // picks nothing. The test is for a negative index because 0 is a real pick, such as ignore in
    // the sheet of a private conversation.
    const index = shown.labels.indexOf(choice ?? '');
    return index < 0 ? undefined : index;
  });
  setReduxContext({ openChat: opened, openUserPage: opened, openMessageInfo: opened, showRoomAdminOptions: opened }, store);
  // When the first list loads, this waits for the mentions too, so no loading from here is still
  // running when the test starts.
  await dispatch(getConversationList());
});

const { accept, block, close, copy, deleteConversationBothSides, dismissGroup, ignore, markAsRead } = commonLabels;
const { deleteCompletely, infoDetail, permissions, recover, report, viewProfile, follow } = commonLabels;

/** The labels of the sheet, with "!" before a destructive one; undefined without a sheet. */
const shown = () => {
  // Without a sheet both sides of the check are undefined and it passes. With a sheet of five
  // labels the cancel index has to be 4, so each call also checks that the cancelling button comes
  // last.
  const { labels, destructiveButtonIndex, cancelButtonIndex } = sheet ?? {};
  expect(cancelButtonIndex).toBe(labels && labels.length - 1);
  return labels?.map((label, index) => (index === destructiveButtonIndex ? `! ${label}` : label));
};

/**
 * Presses a button of the newest alert, and throws if there is no alert or no button with that
 * text.
 */
const press = (text: string) => alerts.at(-1)!.buttons!.find((button) => button.text === text)!.onPress!();
const find = (id: string) => selectConversations(getState())?.get(id);

describe('the options of a conversation', () => {
  it.each([
    ['a private one', PRIVATE, [ignore, markAsRead, deleteConversationBothSides, `! ${block}`, close]],
    ['a requested one', 'lan-khanh', [accept, markAsRead, deleteConversationBothSides, `! ${block}`, close]],
    ['a group that the user manages', GROUP, [markAsRead, dismissGroup, close]],
    ['a group that others manage', 'lop-gom', [close]],
    ['one that was deleted', 'unknown', undefined],
  ])('%s', (_, id, labels) => {
    // There is no wait before the check, so the sheet has to open synchronously. choice is
    // undefined here, so nothing is picked and the conversation stays as it is.
    dispatch(showConversationOptions(id));
    expect(shown()).toEqual(labels);
  });

  it('ignore it and accept it again', async () => {
    // The order matters: accept is offered only once the first round has set accepted to false.
    // The second round also leaves the conversation accepted again.
    for (const [label, accepted] of [
      [ignore, false],
      [accept, true],
    ] as const) {
      choice = label;
      dispatch(showConversationOptions(PRIVATE));
      await vi.waitFor(() => expect(find(PRIVATE)!.settings.accepted).toBe(accepted));
    }
  });

  it('mark it as read, locally and on the service', async () => {
    choice = markAsRead;
    dispatch(showConversationOptions(GROUP));
    await vi.waitFor(() => expect(selectMessageThreads(getState()).get(GROUP)!.unseenCount).toBe(0));
    // Asks the service itself, repeatedly, because the count in the store can reach 0 before the
    // service has handled the request.
    await vi.waitFor(async () => {
      const { conversations } = (await client.getConversationList('lan.test'))!;
      expect(conversations!.find(({ id }) => id === GROUP)!.unseenCount).toBe(0);
    });
  });

  it('block the other person and remove the conversation', async () => {
    choice = block;
    dispatch(showConversationOptions(PRIVATE));
    await vi.waitFor(() => expect(alerts).toHaveLength(1));
    expect(find(PRIVATE)).toBeDefined();
    press(block);
    // Checked without a wait: the conversation has to leave the store at once, not after the
    // service has answered. The blocking flag may come later.
    expect(find(PRIVATE)).toBeUndefined();
    await vi.waitFor(() => expect(getState().contactState.contacts.get('minh')?.blocking).toBe(true));
  });

  it('delete a group after a confirmation', async () => {
    choice = dismissGroup;
    dispatch(showConversationOptions(GROUP));
    await vi.waitFor(() => expect(alerts).toMatchObject([{ message: commonSentences.dismissGroupInform }]));
    expect(find(GROUP)).toBeDefined();
    press(commonLabels.dismiss);
    expect(find(GROUP)).toBeUndefined();
  });
});

describe('muting', () => {
  it('asks how long, and unmutes without a question', async () => {
    const sent = service.record(paths.changeConversationSetting);
    const onDone = vi.fn();
    choice = muteSettingStrings.muteUntilTurnOn;
    dispatch(muteConversation(PRIVATE, onDone));
    expect(sheet).toMatchObject({ title: muteSettingStrings.setMute, labels: { length: 5 } });
    await vi.waitFor(() => expect(find(PRIVATE)!.settings.muteInMs).toBe(-1));
    // Cleared so that undefined below proves that the second call opened no sheet. That call finds
    // the conversation muted (-1) and sets 0 at once.
    sheet = undefined;
    dispatch(muteConversation(PRIVATE, onDone));
    expect([find(PRIVATE)!.settings.muteInMs, sheet]).toEqual([0, undefined]);
    await vi.waitFor(() =>
      expect(sent).toEqual([
        { id: PRIVATE, mute: -1 },
        { id: PRIVATE, mute: 0 },
      ]),
    );
    expect(onDone).toHaveBeenCalledOnce();
  });

  it('survives an outdated list', async () => {
    const sent = service.record(paths.getConversationList);
    service.fault({ path: paths.getConversationList, lateMs: 100 });
    dispatch(changeConversationSettings(PRIVATE, { muteInMs: TIME_HOUR }));
    const loading = dispatch(getConversationList());
    // The unmuting must start after the list was requested and before its delayed answer arrives.
    // Without this wait the two might not overlap in that order, and the test would prove nothing
    // about a late list.
    await vi.waitFor(() => expect(sent).not.toHaveLength(0));
    await dispatch(unmuteConversation(PRIVATE));
    await loading;
    expect(find(PRIVATE)!.settings.muteInMs).toBe(0);
  });
});

it('offers the other autoplay modes for live cameras', async () => {
  dispatch(changeConversationSettings(GROUP, { chatcamAutoplayMode: 'wifi' }));
  // choice is compared with the plain label. The "! " is added only by shown.
  choice = commonLabels.off;
  dispatch(showConversationChatcamAutoplayOptions({ conversationId: GROUP }));
  expect(shown()).toEqual([commonLabels.always, `! ${commonLabels.off}`, close]);
  await vi.waitFor(() => expect(find(GROUP)!.settings.chatcamAutoplayMode).toBe('off'));
});

describe('the options of a member', () => {
  const { dismissAdmin, promoteAdmin, removeFromGroup } = commonSentences;
  const chat = commonLabels.chat;

  it.each([
    ['of another member, for a manager', GROUP, 'huy', [chat, viewProfile, follow, promoteAdmin, `! ${removeFromGroup}`, close]],
    ['of another member, for normal members', 'leo-nui-ba-den', 'duc', [chat, viewProfile, close]],
    ['of the user themselves: none', GROUP, 'lan', undefined],
  ])('%s', (_, conversationId, memberId, labels) => {
    // These values decide the follow label: huy isn't followed, so the first row expects it, while
    // duc is followed and his row doesn't.
    dispatch(
      updateContacts([
        { id: 'huy', following: false },
        { id: 'duc', following: true },
      ]),
    );
    dispatch(showMemberOptions(conversationId, memberId));
    expect(shown()).toEqual(labels);
  });

  it('add and remove them as administrator, and open a private chat', async () => {
    // The second round depends on the first, since only an administrator can be dismissed.
    // Afterwards huy has no entry in managerMap at all, rather than one with admin set to false.
    for (const [label, roles] of [
      [promoteAdmin, { admin: true }],
      [dismissAdmin, undefined],
    ] as const) {
      choice = label;
      dispatch(showMemberOptions(GROUP, 'huy'));
      await vi.waitFor(() => expect(find(GROUP)!.managerMap.huy).toEqual(roles));
    }
    dispatch(updateConversations([{ id: 'sanh-chinh', roomType: 'room' }]));
    choice = chat;
    dispatch(showMemberOptions('sanh-chinh', 'huy'));
    const source = { type: 'room', id: 'sanh-chinh' };
    const request = { conversationType: 'solo', userIds: ['huy'], eventLog: 'open_chat_room', source };
    await vi.waitFor(() => expect(opened).toHaveBeenCalledExactlyOnceWith(request));
  });
});

describe('the options of a message', () => {
  // The table calls this while the tests are being collected, so a message is slightly older when
  // its test runs. The limit for deleting completely lies between the 14 and 16 minutes used
  // there, which leaves room for that delay.
  const ago = (minutes: number) => Date.now() - minutes * TIME_MIN;
  // The given fields come last and replace the defaults, including text: null for a revoked
  // message. The id is the same on each call.
  const add = (fields: Omit<ChatMessageWire, 'id'>) => {
    dispatch(updateMessages([{ id: 'm', conversationId: GROUP, ownerId: 'lan', status: 'sent', text: 'Ừ', ...fields }]));
    dispatch(showChatMessageOptions('m'));
  };
  const del = `! ${commonLabels.delete}`;
  const image = [{ type: 'image' as const, url: 'https://vek.vn/a.jpg' }];

  // The picture row keeps the default text and still expects no copy. A message that failed or
  // belongs to huy gets the plain delete even when it is one minute old.
  it.each<[string, Omit<ChatMessageWire, 'id'>, string[]]>([
    ['just written', { createdTimeMs: ago(14) }, [copy, `! ${deleteCompletely}`, infoDetail, close]],
    ['written 16 minutes ago', { createdTimeMs: ago(16) }, [copy, del, infoDetail, close]],
    ['with a picture', { attachments: image }, [del, infoDetail, close]],
    ['that failed', { status: 'fail', createdTimeMs: ago(1) }, [copy, del, close]],
    ['that was revoked', { status: 'deleted', text: null }, [close]],
    ['of another member', { ownerId: 'huy', createdTimeMs: ago(1) }, [copy, del, infoDetail, close]],
  ])('%s', (_, fields, labels) => {
    add(fields);
    expect(shown()).toEqual(labels);
  });

  it.each([
    ['an administrator', { admin: ['lan'] }, [recover, infoDetail, permissions, close]],
    ['a moderator', { mod: ['lan'] }, [permissions, close]],
    ['a normal member', {}, [report, close]],
    ['an administrator, about a message by a moderator', { admin: ['lan'], mod: ['huy'] }, [recover, infoDetail, close]],
  ])('that was revoked in a room, for %s', (_, managers, labels) => {
    // The managers have to be stored before add, which opens the sheet at once. With huy as a
    // moderator, the administrator loses the permissions option.
    dispatch(updateConversations([{ id: 'room', roomType: 'room', managers }]));
    add({ conversationId: 'room', ownerId: 'huy', status: 'deleted', text: null });
    expect(shown()).toEqual(labels);
  });

  it('copy names instead of mention codes, and a link rather than the text', async () => {
    choice = copy;
    add({ text: `Hỏi ${encodePeopleTag({ id: 'minh', name: 'Minh' })} nhé` });
    // The pattern accepts anything before the name except the character U+0080, so a text that
    // still has it there fails.
    await vi.waitFor(() => expect(write).toHaveBeenLastCalledWith(expect.stringMatching(/^Hỏi [^\u0080]*Minh nhé$/)));
    add({ attachments: [{ type: 'web', url: 'https://vek.vn/pho' }] });
    await vi.waitFor(() => expect(write).toHaveBeenLastCalledWith('https://vek.vn/pho'));
  });

  it('delete a failed message locally, and others for everyone', async () => {
    const sent = service.record(paths.revokeMessages);
    service.fault({ path: paths.revokeMessages, body: {} });
    choice = commonLabels.delete;
    add({ status: 'fail' });
    await vi.waitFor(() => expect(selectMessages(getState()).has('m')).toBe(false));
    // The new message has no creation time and so offers the plain delete that choice names. A
    // recent one would offer deleteCompletely, and nothing would be picked.
    add({});
    // Recording began before the failed message was deleted, so this single request also proves
    // that its deletion sent nothing.
    await vi.waitFor(() => expect(sent).toEqual([{ ids: ['m'] }]));
    expect(selectMessages(getState()).get('m')).toMatchObject({ status: 'deleted', revokedBy: 'lan' });
  });
});

it('deletes a message for everyone when it was delivered while its options were open', async () => {
  const revoked = service.record(paths.revokeMessages);
  const sending = dispatch(sendMessage({ conversationId: PRIVATE, text: 'Lộn người' }));
  const rows = () => selectMessageThreads(getState()).get(PRIVATE)!.messageIds;
  // Holds the answer back until the message has been delivered. The override lasts for this test
  // only, as beforeEach sets the usual implementation again.
  vi.mocked(actionSheet).mockImplementation(async ({ labels }) => {
    await sending;
    return labels.indexOf(deleteCompletely);
  });
  dispatch(showChatMessageOptions(rows()[0]!.id));
  await sending;
  // The id is read again from the thread, so the request must carry the one that the message has
  // after delivery, not the one with which the sheet was opened.
  await vi.waitFor(() => expect(revoked).toEqual([{ ids: [rows()[0]!.id] }]));
});

describe('the options of a chat contact', () => {
  it('delete a followed person only after the service has confirmed the unfollowing', async () => {
    dispatch(updateContacts([{ id: 'minh', following: true, isChatContact: true }]));
    const isChatContact = () => getState().contactState.contacts.get('minh')?.isChatContact;
    const onDelete = vi.fn();
    choice = commonLabels.deleteAndUnfollow;
    dispatch(showChatContactOptions('minh', { onDelete }));
    expect(shown()).toEqual([choice, `! ${block}`, close]);
    await vi.waitFor(() => expect(onDelete).toHaveBeenCalledExactlyOnceWith('minh'));
    // Checked as soon as onDelete is seen: the callback runs first, while the contact is still in
    // the store, and the flag falls later.
    expect(isChatContact()).toBe(true);
    await vi.waitFor(() => expect(isChatContact()).toBe(false));
  });

  // No alert button is pressed here, so the block can only succeed if it doesn't wait for one,
  // unlike the block option of a conversation.
  it('block without a confirmation', async () => {
    const onBlock = vi.fn();
    choice = block;
    dispatch(showChatContactOptions('minh', { onBlock }));
    await vi.waitFor(() => expect(onBlock).toHaveBeenCalledExactlyOnceWith('minh'));
    await vi.waitFor(() => expect(getState().contactState.contacts.get('minh')?.blocking).toBe(true));
  });
});
