/*
 * Tests the input bar as a user meets it: text goes in through the editable element, buttons are
 * found by their Vietnamese labels, and results are read from the screen, the form state or a list
 * of sent items. The real store runs behind it, while sending and typing reports are replaced by
 * recorders. Time is faked, since press intervals, draft storage and typing reports depend on it.
 * Several bars can be drawn at once on the same store, which is how the tests cover a second
 * screen or a reopened page.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { deleteTopics, updateConversations, updateMessages, updateTopics } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import { changeValue } from 'zelto-app-base/forms/state';
import { FORM_CHAT_DRAFTS, getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { ChatInputBar, type ChatInputBarProps } from './ChatInputBar';

const CHAT = 'lan-minh';
/**
 * Holds [kind, payload] pairs for messages and plain strings for typing reports, in the order they
 * happened.
 */
let sent: unknown[];

/** Records what is sent. */
const note = (kind: string) => (payload: unknown) => () => void sent.push([kind, payload]);

beforeEach(() => {
  vi.useFakeTimers();
  sent = [];
  setReduxContext(
    {
      changeFormValue: changeValue,
      sendChatMessage: note('text') as never,
      notifyChatTyping: ((_id: string, isTyping: boolean) => () => void sent.push(`typing ${isTyping}`)) as never,
      unblockUsers: ((ids: string[]) => updateContacts(ids.map((id) => ({ id, blocking: false })))) as never,
    },
    store,
  );
  // The tests share one store, so it is reset before the session and the conversation are set up
  // again.
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  store.dispatch(updateConversations([{ id: CHAT, roomType: 'solo', members: [{ id: 'lan' }, { id: 'minh' }] }]));
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

function drawBar(props: Partial<ChatInputBarProps> = {}) {
  const { container, draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <ChatInputBar conversationId={CHAT} {...props} />
    </Provider>,
  );
  const field = () => container.querySelector<HTMLElement>('[contenteditable]')!;
  return {
    container,
    clear,
    field,
    write: (text: string) =>
      act(() => {
        // Setting the text alone tells React nothing, so an input event that bubbles has to
        // follow.
        field().textContent = text;
        field().dispatchEvent(new Event('input', { bubbles: true }));
      }),
    // Throws if no button has the label, so each press also checks that the button is on screen.
    press: (label: string) => act(() => container.querySelector<HTMLElement>(`[aria-label="${label}"]`)!.click()),
  };
}

const texts = () => sent.flatMap((each) => (Array.isArray(each) && each[0] === 'text' ? [each[1].text] : []));
const wait = (time: number) => act(() => vi.advanceTimersByTime(time));
/**
 * Writes to the form of the conversation itself, not to that of a topic or a replied thread.
 */
const change = (name: string, value: unknown) => act(() => store.dispatch(changeValue(getChatFormId(CHAT), name, value)));
const readForm = () => getForm(getChatFormId(CHAT), store.getState);

describe('pressing the send button', () => {
  // The like right after the first message is refused because both kinds of press share one guard.
  // A refused press neither clears the field nor restarts the interval: 'Minh' is refused at 999
  // ms and accepted at 1000. The like then needs 4000 ms from that message, so it fails at 3999
  // and works one later.
  it('sends only once, and keeps text that is written too soon after that', () => {
    const bar = drawBar({ quickReactionEnable: true });
    bar.write('chào');
    bar.press('Gởi');
    bar.press('Thích');
    bar.write('Minh');
    wait(999);
    bar.press('Gởi');
    expect([texts(), bar.field().textContent]).toEqual([['chào'], 'Minh']);
    wait(1);
    bar.press('Gởi');
    expect([texts(), bar.field().textContent]).toEqual([['chào', 'Minh'], '']);
    wait(3999);
    bar.press('Thích');
    expect(texts()).toHaveLength(2);
    wait(1);
    bar.press('Thích');
    expect(texts()).toEqual(['chào', 'Minh', '(Y)']);
  });

  // Spaces count as blank when the button is pressed, so the heart goes out through the quick
  // reaction path, which leaves the field alone.
  it('sends the quick reaction of the theme if there are only spaces, and keeps them', () => {
    const bar = drawBar({ theme: { action: 'love' } });
    bar.write('  ');
    bar.press('Gởi');
    expect([texts(), bar.field().textContent]).toEqual([['<3'], '  ']);
  });

  // The action 'send' has no quick text, so the press finds nothing to send.
  it('does nothing if the field is empty and the theme has no quick reaction', () => {
    const bar = drawBar({ quickReactionEnable: true, theme: { action: 'send' } });
    bar.press('Gởi');
    expect(texts()).toEqual([]);
  });
});

it('keeps a draft for each place until it is sent', () => {
  const first = drawBar();
  first.write('chưa xong');
  // No time has passed since the text was written, so closing the bar must store the draft itself.
  first.clear();
  const reply = drawBar({ repliedThreadId: 'm1' });
  expect(reply.field().textContent).toBe('');
  reply.write('trả lời');
  wait(1000);
  const again = drawBar();
  expect(again.field().textContent).toBe('chưa xong');
  // The first bar stops typing by closing and the second by a pause of one second. The third shows
  // a stored draft, which must not count as typing.
  expect(sent, 'nobody types').toEqual(['typing true', 'typing false', 'typing true', 'typing false']);
  again.press('Gởi');
  expect(drawBar().field().textContent).toBe('');
  expect(drawBar({ repliedThreadId: 'm1' }).field().textContent).toBe('trả lời');
});

it('stores the draft at intervals while the user types without a pause', () => {
  const bar = drawBar();
  // Writes every 500 ms for six seconds. Storing only after a longer pause would leave no draft at
  // all; the check accepts one that is up to two words behind.
  for (let words = 1; words <= 12; words += 1) {
    bar.write('chữ '.repeat(words));
    wait(500);
  }
  expect(getForm(FORM_CHAT_DRAFTS, store.getState)[CHAT]).toMatch(/^(chữ ){10,}$/);
});

it('hides an unfinished message from the next user', () => {
  const bar = drawBar();
  bar.write('riêng tư');
  // The session changes while the bar is still open, so closing it afterwards must not store the
  // first user's text under the second.
  act(() => void store.dispatch(openSession({ token: 'hoa.test', userId: 'hoa' }, false)));
  bar.clear();
  expect(getForm(FORM_CHAT_DRAFTS, store.getState)).toEqual({});
});

it('continues a draft on every screen of the same place', () => {
  const below = drawBar();
  below.write('chưa');
  wait(1000);
  const above = drawBar();
  above.write('chưa xong');
  wait(1000);
  // The open bar takes over the newer draft although nobody touched it.
  expect(below.field().textContent).toBe('chưa xong');
  above.press('Gởi');
  expect(below.field().textContent).toBe('');
  // Closing the outdated bar must not bring back the text that was sent from the other one.
  below.clear();
  expect(drawBar().field().textContent).toBe('');
});

it('reports typing once, again every ten seconds, and when it ends', () => {
  const bar = drawBar();
  // Letter 26 is written at 25 × 400 = 10000 ms, which causes the second report. The pauses of 400
  // ms are too short to end typing, but the extra second after the loop does.
  for (let letters = 1; letters <= 26; letters += 1) {
    bar.write('a'.repeat(letters));
    wait(400);
  }
  expect(sent).toEqual(['typing true', 'typing true']);
  wait(1000);
  expect(sent).toEqual(['typing true', 'typing true', 'typing false']);
});

describe('the message that is replied to', () => {
  it('is sent with the reply, and is forgotten when the user leaves the field without writing', () => {
    const bar = drawBar();
    change('targetMessageId', 'm1');
    act(() => bar.field().dispatchEvent(new FocusEvent('focus')));
    bar.write('ừ');
    act(() => bar.field().dispatchEvent(new FocusEvent('blur')));
    // Leaving the field ends the replying state, yet the target stays because there is text.
    expect(readForm()).toMatchObject({ targetMessageId: 'm1', isReplying: false });
    act(() => bar.field().dispatchEvent(new FocusEvent('focus')));
    bar.press('Gởi');
    expect(sent).toContainEqual(['text', expect.objectContaining({ text: 'ừ', targetMessageId: 'm1' })]);
    // Sending keeps the target while the field has focus, so a further message would answer the
    // same one. Leaving the now empty field forgets it.
    expect(readForm()).toMatchObject({ targetMessageId: 'm1', isReplying: true });
    act(() => bar.field().dispatchEvent(new FocusEvent('blur')));
    expect(readForm().targetMessageId).toBeNull();
  });

  it('is separate for each place, and is kept with the text of the reply', () => {
    const [bar, topic] = [drawBar(), drawBar({ topicId: 't1' })];
    // The target belongs to the conversation's own form, so the message sent from the topic
    // carries none.
    change('targetMessageId', 'm1');
    bar.write('ừ');
    topic.write('trong chủ đề');
    topic.press('Gởi');
    expect(sent).toContainEqual(['text', expect.objectContaining({ topicId: 't1', targetMessageId: undefined })]);
    bar.clear();
    drawBar().press('Gởi');
    expect(sent).toContainEqual(['text', expect.objectContaining({ text: 'ừ', targetMessageId: 'm1' })]);
  });

  it('is forgotten when the page is closed without any text, and when the message is deleted', () => {
    const bar = drawBar();
    change('targetMessageId', 'm1');
    bar.clear();
    expect(readForm().targetMessageId).toBeNull();
    const next = drawBar();
    change('targetMessageId', 'gone');
    // Once the message is deleted it no longer counts as a target, and the text is sent as an
    // ordinary message.
    act(() => store.dispatch(updateMessages([{ id: 'gone', status: 'deleted' }])));
    next.write('ừ');
    next.press('Gởi');
    expect(sent).toContainEqual(['text', expect.objectContaining({ text: 'ừ', targetMessageId: undefined })]);
  });

  it('is shown before the topic, and the topic before suggestions', () => {
    store.dispatch(updateTopics({ conversationId: CHAT, topics: [{ id: 't1', title: 'Chạy bộ' }] }));
    const renderSuggestions = () => <hr />;
    const bar = drawBar({ renderSuggestions });
    const inTopic = drawBar({ renderSuggestions, topicId: 't1' });
    expect(bar.container.querySelector('hr')).not.toBeNull();
    change('discussingTopicId', 't1');
    expect(bar.container.textContent).toMatch(/^Đang thảo luận trong chủ đề.*Chạy bộ/);
    // A bar inside a topic doesn't repeat the topic of the conversation, but it hides its
    // suggestions as well.
    expect(inTopic.container.textContent).not.toContain('thảo luận');
    for (const { container } of [bar, inTopic]) expect(container.querySelector('hr')).toBeNull();
    change('targetMessageId', 'm1');
    expect(bar.container.textContent).not.toContain('thảo luận');
    bar.press('Đóng');
    expect(bar.container.textContent).toContain('thảo luận');
    // Deleting the topic hides the strip but leaves its id in the form, so the strip returns when
    // the topic does. The last press needs it back to find the close button.
    act(() => store.dispatch(deleteTopics({ conversationId: CHAT, topicIds: ['t1'] })));
    expect(bar.container.textContent).not.toContain('thảo luận');
    act(() => store.dispatch(updateTopics({ conversationId: CHAT, topics: [{ id: 't1', title: 'Chạy bộ' }] })));
    bar.press('Đóng');
    expect(readForm()).toMatchObject({ targetMessageId: null, discussingTopicId: null });
  });
});

it('offers only what may be sent to the conversation', () => {
  const labels = (props: Partial<ChatInputBarProps>) => {
    const { container } = drawBar(props);
    return ['Ảnh gần đây', 'Ghi âm'].filter((label) => container.querySelector(`[aria-label="${label}"]`));
  };
  const permit = (...names: string[]) => {
    const allowed = Object.fromEntries(names.map((name) => [name, 'authorized']));
    act(() => store.dispatch(updateConversations([{ id: CHAT, permissions: allowed }])));
  };
  expect(labels({})).toEqual(['Ảnh gần đây', 'Ghi âm']);
  // With the check on, nothing is offered until permissions are granted.
  expect(labels({ permissionCheckEnable: true })).toEqual([]);
  const permissions = ['room_send_photo', 'room_send_video', 'room_send_audio'].map((permission) => {
    return { permission, status: 'authorized' };
  });
  // These stay granted from here on, so the later differences come from the conversation's own
  // permissions.
  act(() => store.dispatch(updateGlobalPermissions({ permissions })));
  // Attachments need both photo and video. Audio with photo therefore leaves only the voice
  // button, and video with photo only the attachment button.
  permit('room_send_audio', 'room_send_photo');
  expect(labels({ permissionCheckEnable: true })).toEqual(['Ghi âm']);
  permit('room_send_video', 'room_send_photo');
  expect(labels({ permissionCheckEnable: true })).toEqual(['Ảnh gần đây']);
});

it('blocks the field for a blocked person until they are unblocked', () => {
  const { container, field, write } = drawBar();
  write('chưa xong');
  act(() => store.dispatch(updateContacts([{ id: 'minh', blocking: true }])));
  // The field is removed while the person is blocked, so its text has to come back from the draft.
  expect(field()).toBeNull();
  expect(container.textContent).toContain('Bạn đang chặn người này');
  // The unblock button is the last one on the bar.
  act(() => Array.from(container.querySelectorAll<HTMLElement>('[role=button]')).at(-1)!.click());
  expect(field().textContent).toBe('chưa xong');
});
