/*
 * Tests room loading, membership and the manager options with the real store against a test
 * service, with only dialogs and test flags mocked. Faults set on a path change the service's
 * replies, and overtake makes two operations overlap. Lan is the signed-in user unless a test
 * calls signIn. Many thunks start follow-up requests without awaiting them, so such effects are
 * polled with vi.waitFor.
 */
import { type ActionSheet, actionSheet, type Alert, alert } from 'platform/dialogs';
import { overtake, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { sendMessage } from 'zelto-app-base/service-client/chat';
import * as client from 'zelto-app-base/service-client/rooms';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { commonErrors, commonLabels } from 'zelto-app-base/strings/common';
import { showRoomAdminOptions } from './management';
import {
  getRoomMembers,
  joinRoom,
  joinRoomAndAlertWithFail,
  loadRooms,
  notifyMemberJoin,
  notifyMemberQuit,
  quitRoom,
} from './operations';
import { selectRoomState } from './selectors';

vi.mock('platform/dialogs');
// Keeps the real flags except for the moderators' ids. Minh isn't among them.
vi.mock('zelto-app-base/model/testFlags', async (load) => ({ ...(await load<object>()), __POLICE_IDS__: ['quan', 'hoa'] }));

const service = await startServiceForLan();
const { dispatch, getState } = store;

/** Lan is a member of the first room, but not of the others. */
const LOBBY = 'sanh-chinh';
const SPORTS = 'bong-da';
const LINHS = 'linh';

const room = (id: string) => selectConversations(getState())?.get(id);
/**
 * Lets a test call the service as somebody else without changing the session in the store.
 */
const token = (userId: string) => `${userId}.test`;
const signIn = (userId: string) => dispatch(openSession({ token: token(userId), userId }, false));
/**
 * Copies the ids to an array, so that their order can be compared; a category that isn't loaded
 * gives an empty one.
 */
const listed = (category: 'systems' | 'users') => [...(selectRoomState(getState())?.[category] ?? [])];

let alerts: Alert[];
beforeEach(() => {
  // Resetting also drops mock implementations, so alert has to be given its own again before each
  // test.
  vi.resetAllMocks();
  alerts = [];
  vi.mocked(alert).mockImplementation((shown) => {
    alerts.push(shown);
    return () => undefined;
  });
});

describe('loading', () => {
  it('lists rooms in the order of the service, with the user’s membership', async () => {
    await dispatch(loadRooms());
    expect(listed('systems').slice(0, 2)).toEqual([LOBBY, 'sai-gon-24h']);
    expect(listed('users')).toEqual(['bao', LINHS, 'thao']);
    expect(room(LOBBY)).toMatchObject({ conversationType: 'room', attending: true, noMembers: 7, title: 'Sảnh chính' });
    expect(room(SPORTS)).toMatchObject({ attending: false });
    expect(selectMessageThreads(getState()).get(LOBBY)).toMatchObject({ unseenCount: 1 });
  });

  // A reply with one list says nothing about the other: with systemRooms alone, user rooms stay,
  // and the reverse. In the second case Bao's room stays although its list arrived empty, because
  // Lan attends it.
  it.each([
    { arrived: { systemRooms: [] }, kept: ['bao', LINHS, 'hoi-me-an'], gone: [LOBBY, SPORTS] },
    // Lan is a member of Bao's room, but not of Linh's
    { arrived: { userRooms: [] }, kept: ['bao', LOBBY, SPORTS, 'hoi-me-an'], gone: [LINHS] },
  ])('rooms are removed only if their list has arrived: $arrived', async ({ arrived, kept, gone }) => {
    // A group chat is in neither list and must survive both cases, because it isn't a room.
    dispatch(updateConversations([{ id: 'hoi-me-an', roomType: 'group' }]));
    await dispatch(loadRooms());
    // Two replies are replaced, one for each of the loads below.
    service.fault({ path: paths.loadRooms, body: arrived, times: 2 });
    // An empty object means no refresh, because the default { refresh: true } applies only when
    // the argument is left out. So nothing may be removed yet.
    await dispatch(loadRooms({}));
    // Collects the ids that are absent, so a failure names them.
    expect([...kept, ...gone].filter((id) => !room(id))).toEqual([]);
    await dispatch(loadRooms({ refresh: true }));
    expect(kept.filter((id) => !room(id))).toEqual([]);
    expect(gone.filter(room)).toEqual([]);
  });

  it('changes nothing when it fails', async () => {
    await dispatch(loadRooms());
    const before = getState();
    service.fault({ path: paths.loadRooms, status: 500 });
    expect(await dispatch(loadRooms())).toBeUndefined();
    // The same state object proves that the failed load stored nothing at all, not even an equal
    // copy.
    expect(getState()).toBe(before);
  });

  it.each([
    { what: 'joining a room', id: SPORTS, change: () => dispatch(joinRoom({ roomId: SPORTS })), attending: true },
    { what: 'leaving a room', id: LOBBY, change: () => dispatch(quitRoom({ roomId: LOBBY })), attending: false },
  ])('does not undo $what at the same time', async ({ id, change, attending }) => {
    // The list was requested before the change, so its attending value is outdated when it is
    // stored.
    await overtake(service, paths.loadRooms, () => dispatch(loadRooms()), change);
    // The title shows that the room's details were stored nevertheless.
    expect(room(id)).toMatchObject({ attending, title: expect.any(String) });
  });
});

it('counts nothing as unseen in a room that the user has left', async () => {
  await dispatch(loadRooms());
  const countUnseen = () => selectMessageThreads(getState()).get(LOBBY)?.unseenCount;
  expect(countUnseen()).toBe(1);
  await dispatch(quitRoom({ roomId: LOBBY }));
  expect(countUnseen()).toBe(0);
});

describe('joining', () => {
  it('adds the user as a member, and loads all other members', async () => {
    // A member known from before who is no longer in the room; the full list from the service must
    // replace him, not extend him.
    dispatch(updateConversations([{ id: SPORTS, members: [{ id: 'gone' }] }]));
    expect(await dispatch(joinRoom({ roomId: SPORTS }))).toMatchObject({ room: { id: SPORTS, conversationType: 'room' } });
    expect(room(SPORTS)).toMatchObject({ conversationType: 'room', attending: true });
    expect([...room(SPORTS)!.members.keys()]).toEqual(['long', 'huy', 'minh', 'tuan', 'duc', 'lan']);
  });

  it('also shows who has joined before the answer arrived', async () => {
    const byNam = () => client.joinRoom(token('nam'), { roomId: SPORTS });
    // Nam joins while Lan's own request is under way, so the member list in Lan's answer may lack
    // him.
    await overtake(service, paths.joinRoom, () => dispatch(joinRoom({ roomId: SPORTS })), byNam);
    // After the answer, joinRoom loads the members again without awaiting it, hence the polling.
    // Lan made six members, and Nam makes seven.
    await vi.waitFor(() => expect([room(SPORTS)!.members.has('nam'), room(SPORTS)!.noMembers]).toEqual([true, 7]));
  });

  // Codes 7 and 3 have their own explanations, and other codes share a general one. So does code 0
  // here, because the reply has no data. A failed request is explained from its error instead.
  it.each([
    { answer: { body: { code: 7 } }, message: commonErrors.attendRoomForbidden },
    { answer: { body: { code: 3 } }, message: commonErrors.roomIsFull },
    { answer: { body: { code: 1 } }, message: commonErrors.joinRoomFail },
    { answer: { body: { code: 0 } }, message: commonErrors.joinRoomFail },
    { answer: { status: 500 }, message: sentences.notDone },
    { answer: { drop: true }, message: sentences.noInternetConnection },
  ])('shows why it failed: $answer', async ({ answer, message }) => {
    service.fault({ path: paths.joinRoom, ...answer });
    expect(await dispatch(joinRoomAndAlertWithFail({ roomId: SPORTS }))).toBeUndefined();
    expect(alerts).toMatchObject([{ message }]);
    // After a failed request joinRoom also starts loading the rooms without awaiting it, so this
    // must be checked right away.
    expect(room(SPORTS)).toBeUndefined();
  });

  it('ends with the user’s last choice, however late the answers arrive', async () => {
    // Delays the join's answer, so that the user has already chosen to leave when it arrives.
    service.fault({ path: paths.joinRoom, delayMs: 100 });
    await Promise.all([dispatch(joinRoom({ roomId: SPORTS })), dispatch(quitRoom({ roomId: SPORTS }))]);
    expect(room(SPORTS)).toMatchObject({ attending: false });
    // Asks the service again, because the local store alone wouldn't show whether the quit arrived
    // there after the join.
    await dispatch(getRoomMembers({ roomId: SPORTS }));
    expect(room(SPORTS)).toMatchObject({ attending: false });
    expect(room(SPORTS)!.members.has('lan')).toBe(false);
  });
});

it('updates members of known rooms, but does not create unknown ones', async () => {
  const join = (noMembers?: number) => dispatch(notifyMemberJoin({ id: SPORTS, members: [{ id: 'an' }], noMembers }));
  const quit = (noMembers?: number) => dispatch(notifyMemberQuit({ id: SPORTS, memberIds: ['an'], noMembers }));
  // The room isn't in the store yet, so this push must be ignored.
  join(6);
  expect(room(SPORTS)).toBeUndefined();
  await dispatch(getRoomMembers({ roomId: SPORTS }));
  join(6);
  expect(room(SPORTS)).toMatchObject({ noMembers: 6 });
  const { joinedTime } = room(SPORTS)!.members.get('an')!;
  // The same member again and without a count: neither the joining time nor the number may change.
  join();
  expect(room(SPORTS)!.members.get('an')).toEqual({ id: 'an', joinedTime });
  // Without a count from the service, the number is derived from the stored one: 6 becomes 5.
  quit();
  expect(room(SPORTS)).toMatchObject({ noMembers: 5 });
  expect(room(SPORTS)!.members.has('an')).toBe(false);
});

it('removes a banned user from the room, unless they have just joined again', async () => {
  await dispatch(joinRoom({ roomId: SPORTS }));
  // Imitates the push that tells Lan's device of her own removal.
  const sendOut = () => dispatch(notifyMemberQuit({ id: SPORTS, memberIds: ['lan'], noMembers: 5 }));
  sendOut();
  expect(room(SPORTS)).toMatchObject({ attending: false });
  // Not awaited on purpose: the push has to be handled before the answer to the new join, which
  // must win.
  const joining = dispatch(joinRoom({ roomId: SPORTS }));
  sendOut();
  await joining;
  expect(room(SPORTS)).toMatchObject({ attending: true });
});

describe('the options for a member', () => {
  let sheets: ActionSheet[];
  beforeEach(() => {
    sheets = [];
  });

  // Opens the options for a member and picks one by its label, or closes the sheet by default.
  // Returns the labels of the latest sheet, or undefined if none has been opened in this test.
  const choose = async (choice?: string, userId = 'nam') => {
    vi.mocked(actionSheet).mockImplementation(async (sheet) => {
      sheets.push(sheet);
      return sheet.labels.indexOf(choice ?? commonLabels.close);
    });
    // Loads the room's managers first, because the options depend on the role found in the store.
    await dispatch(getRoomMembers({ roomId: LOBBY }));
    dispatch(showRoomAdminOptions({ conversationId: LOBBY, userId }));
    return sheets.at(-1)?.labels;
  };
  const { banChat, kickOutRoom, banFromThisRoom, banFromAllRooms, banChatFeature, close } = commonLabels;

  // Hoa is one of the flagged moderators but not an admin of this room, so she gets no bans.
  it.each([
    { who: 'minh', labels: undefined },
    { who: 'hoa', labels: [banChat, close] },
    { who: 'quan', labels: [banChat, kickOutRoom, banFromThisRoom, banFromAllRooms, banChatFeature, close] },
  ])('depend on the user’s role: $who', async ({ who, labels }) => {
    signIn(who);
    expect(await choose()).toEqual(labels);
    // Choosing oneself opens no sheet, so this returns the labels of the earlier one.
    expect(await choose(undefined, who)).toEqual(labels);
    // The count proves it: one sheet after two calls, or none for Minh.
    expect(sheets).toHaveLength(labels ? 1 : 0);
  });

  const write = () => sendMessage(token('nam'), { cid: `${Math.random()}`, conversationId: LOBBY, text: 'Alo?' });
  // Returns the bare response code: 0 lets Nam in, and 7 means that he is forbidden to enter.
  const enter = async (id: string) => (await client.joinRoom(token('nam'), { roomId: id })).code;

  it('block them from writing, from the room or from all rooms', async () => {
    signIn('quan');
    // Shows that Nam can write before he is muted; otherwise the rejection below would prove
    // nothing.
    await write();
    await choose(banChat);
    // Writes again until the service refuses, because choosing an option doesn't wait for its
    // request.
    await vi.waitFor(() => expect(write()).rejects.toMatchObject({ status: 400 }));

    await choose(kickOutRoom);
    await vi.waitFor(() => expect(room(LOBBY)!.members.has('nam')).toBe(false));
    // Being kicked out is no ban, so Nam can come back at once.
    expect(await enter(LOBBY)).toBe(0);

    await choose(banFromThisRoom);
    await vi.waitFor(async () => expect(await enter(LOBBY)).toBe(7));
    // The ban for one room must leave the others open.
    expect(await enter(SPORTS)).toBe(0);
    await choose(banFromAllRooms);
    await vi.waitFor(async () => expect(await enter(SPORTS)).toBe(7));
    // A failed request would have shown an alert, so none of the choices failed.
    expect(alerts).toEqual([]);
  });

  it('show an error to a user who has lost the role', async () => {
    signIn('minh');
    await dispatch(getRoomMembers({ roomId: LOBBY }));
    // Makes the store believe that Minh is an admin, while the service knows better. The altered
    // reply is used up by the load inside choose.
    service.fault({ path: paths.getRoomMembers, body: { id: LOBBY, roomType: 'room', managers: { admin: ['minh'] } } });
    await choose(banChat);
    await vi.waitFor(() => expect(alerts).toMatchObject([{ message: sentences.refused }]));
    // The refused request must not have muted Nam, so his message is still accepted.
    expect(await write()).toMatchObject({ id: expect.any(String) });
  });
});
