/*
 * Runs the conversation reducer on sequences of actions and checks the maps it leaves behind. A
 * single `state` variable carries the result from one action to the next, so the steps within a
 * test build on each other; each test starts again from the empty state with the clock fixed at
 * `NOW`. Some tests compare references, because an action that changes nothing must return the
 * same state object.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import * as actions from 'zelto-app-base/chat/actions';
import type { ConversationWire } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import { type ConversationState, conversationStateReducer } from './state';

const NOW = Date.parse('2026-03-05T08:00:00Z');
const HOUR_AGO = '2026-03-05T07:00:00Z';

let state: ConversationState;

// An update without records returns the state it was given, so `undefined` yields the reducer's
// initial state. Vitest runs the returned function after each test, which brings the real clock
// back.
beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  state = conversationStateReducer(undefined, actions.updateConversations());
  return () => vi.useRealTimers();
});

const reduce = (action: StoreAction) => (state = conversationStateReducer(state, action));
const update = (...records: ConversationWire[]) => reduce(actions.updateConversations(records));
const read = (id: string) => state.conversations.get(id);
const memberIds = (id: string) => [...read(id)!.members.keys()];

describe('a record of a conversation', () => {
  it('is merged into the stored one; missing fields stay unchanged', () => {
    const members = [{ id: 'lan', joinedTime: HOUR_AGO }, { id: 'minh' }];
    const managers = { admin: ['lan'], mod: ['lan', 'minh'] };
    update({ id: 'a', roomType: 'group', title: 'Ăn', members, managers, createdTime: HOUR_AGO, updateTime: HOUR_AGO });
    expect(read('a')).toMatchObject({
      conversationType: 'group',
      managerMap: { lan: { admin: true, mod: true }, minh: { mod: true } },
      createdTimeMs: Date.parse(HOUR_AGO),
      settings: { muteInMs: 0, accepted: true, chatcamAutoplayMode: 'always' },
    });

    vi.advanceTimersByTime(1000);
    update({
      id: 'a',
      members: [{ id: 'thao' }, { id: 'lan' }],
      createdTime: NOW,
      updateTime: NOW,
      settings: { muteInMs: -1 },
      title: undefined,
    });
    // A title of `undefined` counts as missing, and the first creation time wins over the later
    // one. Lan is listed again without roles and loses both, while minh, who is not listed, keeps
    // the mod role.
    expect(read('a')).toMatchObject({
      title: 'Ăn',
      managerMap: { minh: { mod: true } },
      createdTimeMs: Date.parse(HOUR_AGO),
      updateTime: NOW,
      settings: { muteInMs: -1, accepted: true, chatcamAutoplayMode: 'always' },
    });
    // Members merge by id: lan keeps the join time from the first record, minh got the clock time
    // of the first update, and thao gets `NOW + 1000` from the second.
    expect(read('a')!.members.valueSeq().toJS()).toEqual([
      { id: 'lan', joinedTime: Date.parse(HOUR_AGO) },
      { id: 'minh', joinedTime: NOW },
      { id: 'thao', joinedTime: NOW + 1000 },
    ]);

    // An empty `managers` object clears the roles, whereas a missing one left minh's role in place
    // above. Text that is not a date leaves `updateTime` at its old value. Permissions are
    // replaced as a whole, so the second record drops `room_send_text`.
    update({ id: 'a', managers: {}, permissions: { room_send_text: 'authorized' }, updateTime: 'hôm nay' });
    update({ id: 'a', permissions: { room_send_photo: 'authorized' } });
    expect(read('a')).toMatchObject({ managerMap: {}, updateTime: NOW });
    expect(read('a')!.permissions).toEqual({ room_send_photo: 'authorized' });
  });

  it('drops fields that are stored elsewhere and keeps unknown ones', () => {
    const record = {
      id: 'a',
      lastMessage: { id: 'm' },
      unseenCount: 3,
      admins: ['lan'],
      ageInMs: 5,
      theme: { action: 'love' },
    } as const;
    update(record);
    expect(read('a')).toMatchObject({ conversationType: 'solo', theme: { action: 'love' } });
    for (const name of ['lastMessage', 'unseenCount', 'admins', 'ageInMs']) expect(read('a')).not.toHaveProperty(name);
  });

  it('without changes returns the same state', () => {
    const topics = [{ id: 't', title: 'Quán' }];
    const record = { id: 'a', members: [{ id: 'lan' }], managers: { admin: ['lan'] }, topics };
    const before = update(record, { id: 'b' });
    // `structuredClone` gives equal content in new objects, so this passes only if members,
    // managers and topics are compared by value and not by reference.
    expect(update(structuredClone(record))).toBe(before);
    const b = read('b');
    update({ ...record, title: 'Ăn' });
    expect(read('b')).toBe(b);
  });
});

it('removes conversations missing from a complete list, except new ones and those that have ended', () => {
  update(
    { id: 'ended', roomType: 'group', status: 'deleted' },
    { id: 'gone', roomType: 'solo' },
    { id: 'new', roomType: 'solo', _ready: false },
    { id: 'room', roomType: 'room' },
    { id: 'mention', roomType: 'mentionroom' },
  );
  const before = state;
  // An empty list is not taken as proof that the conversations are gone: nothing is removed.
  expect(reduce(actions.updateConversations([], ['solo', 'group']))).toBe(before);
  reduce(actions.updateConversations([{ id: 'a' }], ['solo', 'group']));
  // Only gone is removed: ended has the status `deleted`, new is not ready yet, and the types of
  // room and mention are not among the refreshed ones.
  expect([...state.conversations.keys()].sort()).toEqual(['a', 'ended', 'mention', 'new', 'room']);

  // A first message makes new an ordinary conversation, so the next refresh, which does not list
  // it, removes it. A message for an unknown conversation creates none.
  reduce(actions.appendMessage({ id: 'm', conversationId: 'new' }));
  reduce(actions.addMessages({ messages: [{ id: 'n', conversationId: 'unknown' }] }));
  reduce(actions.updateConversations([{ id: 'a' }], ['solo', 'group']));
  expect([...state.conversations.keys()].sort()).toEqual(['a', 'ended', 'mention', 'room']);
});

it('keeps topics with their conversation, and their opening times', () => {
  const topics = [{ id: 't', title: 'Quán', accessTime: HOUR_AGO }, { id: 'u' }];
  update({ id: 'a', topics }, { id: 'b', topics: [{ id: 'v' }] });
  // Without a conversation id only the topic itself changes; with one, as in the next step, the
  // topic is also linked to that conversation.
  reduce(actions.updateTopics({ topics: [{ id: 't', color: '#EF5350' }] }));
  reduce(actions.updateTopics({ conversationId: 'a', topics: [{ id: 'w' }] }));
  expect(state.topics.get('t')).toEqual({ id: 't', title: 'Quán', color: '#EF5350', accessTime: Date.parse(HOUR_AGO) });
  expect(state.topics.get('u')).toEqual({ id: 'u', accessTime: 0 });

  reduce(actions.deleteTopics({ conversationId: 'a', topicIds: ['u'] }));
  reduce(actions.deleteTopics({ conversationId: 'unknown', topicIds: ['x'] }));
  expect([...read('a')!.topicIds].sort()).toEqual(['t', 'w']);
  reduce(actions.deleteConversations(['a', 'unknown']));
  expect([...state.topics.keys()]).toEqual(['v']);
  expect([...state.conversations.keys()]).toEqual(['b']);
});

it('accepts and ignores single conversations, or accepts all', () => {
  const accepted = () => state.conversations.map(({ settings }) => settings.accepted).toObject();
  update({ id: 'a' }, { id: 'b', settings: { accepted: false } }, { id: 'room', settings: { accepted: false } });
  reduce(actions.ignoreConversations({ conversationIds: ['a'] }));
  // Ignoring with an empty list changes nothing, while accepting with an empty list reaches every
  // conversation, so room turns true only in the last step.
  reduce(actions.ignoreConversations({ conversationIds: [] }));
  reduce(actions.acceptConversations({ conversationIds: ['b'] }));
  expect(accepted()).toEqual({ a: false, b: true, room: false });
  reduce(actions.acceptConversations({ conversationIds: [] }));
  expect(accepted()).toEqual({ a: true, b: true, room: true });
});

it('stores who is typing or uploading, even for a conversation that is not loaded yet', () => {
  reduce(actions.changeTypingStatus('a', { userId: 'minh', typing: 'uploading', contentType: 'media' }));
  reduce(actions.changeConversationStatus('a', { userId: 'minh', status: 'active' }));
  const mark = { id: 'minh', timestamp: NOW };
  expect(read('a')!.typingUsers.toJS()).toEqual({ minh: { ...mark, contentType: 'media' } });
  expect(read('a')!.activeUsers.toJS()).toEqual({ minh: mark });
  reduce(actions.changeTypingStatus('a', { userId: 'minh', typing: 'none' }));
  reduce(actions.changeConversationStatus('a', { userId: 'minh', status: 'inactive' }));
  expect([read('a')!.typingUsers.size, read('a')!.activeUsers.size]).toEqual([0, 0]);
});

it('adds and removes members and uses the member count of the service', () => {
  reduce(actions.addMembers({ id: 'a', members: [{ id: 'lan' }, { id: 'minh' }], noMembers: 8 }));
  // Both ids are subtracted from the count although only minh is a stored member: 8 - 2 = 6.
  reduce(actions.removeMembers({ id: 'a', memberIds: ['minh', 'unknown'] }));
  expect([memberIds('a'), read('a')!.noMembers]).toEqual([['lan'], 6]);
  // A count of 0 from the service is taken as it is, and the next removal must not push it to -1.
  reduce(actions.removeMembers({ id: 'a', memberIds: ['unknown'], noMembers: 0 }));
  reduce(actions.removeMembers({ id: 'a', memberIds: ['unknown'] }));
  expect(read('a')!.noMembers).toBe(0);
  reduce(actions.addMembers({ id: 'a', members: [], refresh: true }));
  expect(memberIds('a')).toEqual(['lan']);
  reduce(actions.addMembers({ id: 'a', members: [{ id: 'thao' }], refresh: true }));
  expect(memberIds('a')).toEqual(['thao']);
  reduce(actions.removeMembers({ id: 'unknown', memberIds: ['lan'] }));
  expect(read('unknown')).toBeUndefined();
});

it('keeps the end time of a mute when the same duration arrives again', () => {
  const settings = () => read('a')!.settings;
  reduce(actions.changeConversationSettings('a', { muteInMs: 3_600_000 }));
  vi.advanceTimersByTime(60_000);
  // The same duration one minute later does not restart the mute: its end stays one hour after the
  // first `NOW`.
  update({ id: 'a', settings: { muteInMs: 3_600_000, accepted: true } });
  expect(settings().mutedUntil).toBe(NOW + 3_600_000);
  reduce(actions.changeConversationSettings('a', { muteInMs: -1 }));
  expect(settings().mutedUntil).toBeUndefined();
  // The mute of -1 cleared the end time, so it is counted afresh from the moved clock: 60,000 +
  // 3,600,000 = 3,660,000 ms after `NOW`.
  update({ id: 'a', settings: { muteInMs: 3_600_000 } });
  expect(settings().mutedUntil).toBe(NOW + 3_660_000);
});
