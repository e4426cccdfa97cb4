/*
 * Tests the selected conversation ids against the real store, by dispatching the actions that
 * change conversations and messages. The cases cover which list a conversation lands in, how
 * activity orders it, and when the selected array must keep its identity.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { appendMessage, updateConversations } from 'zelto-app-base/chat/actions';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { selectConversationIds } from './selectors';

const { dispatch, getState } = store;
const members = [{ id: 'lan' }, { id: 'minh' }];
/**
 * Builds a private conversation between the two members unless the fields say otherwise. The id
 * argument is spread last and wins, so the empty ids passed in the fields below have no effect.
 */
const conversation = (id: string, updateTime?: number, fields: ConversationWire = { id }): ConversationWire => ({
  roomType: 'solo',
  members,
  updateTime,
  ...fields,
  id,
});
const ids = () => [selectConversationIds(getState(), 'accepted'), selectConversationIds(getState(), 'ignored')];
/**
 * The message id combines conversation and time, so messages sent at different times never share
 * an id.
 */
const send = (conversationId: string, createdTimeMs: number) =>
  dispatch(appendMessage({ id: `${conversationId} ${createdTimeMs}`, conversationId, ownerId: 'minh', createdTimeMs }));

// The store is shared by all tests, so it is reset before each one. The session ends up with lan
// as the user, who is one of the members above.
beforeEach(() => {
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'guest', userId: 'guest' }, true));
  dispatch(openSession({ token: 'lan', userId: 'lan' }, false));
});

describe('the lists', () => {
  it('contain private conversations and groups; requests from strangers are separate', () => {
    // Only the private conversation with this setting counts as a request. The group has it too
    // and is still expected among the accepted ones.
    const refused = { id: '', settings: { accepted: false } };
    dispatch(
      updateConversations([
        conversation('private', 5),
        conversation('request', 4, refused),
        conversation('group', 3, { ...refused, roomType: 'group' }),
        conversation('room', 2, { id: '', roomType: 'room' }),
        conversation('left', 1, { id: '', members: [] }),
        conversation('new', 1, { id: '', _ready: false }),
        conversation('deleted', 1, { id: '', status: 'deleted' }),
      ]),
    );
    expect(ids()).toEqual([['private', 'group'], ['request']]);
  });

  it('start with the latest activity, and stay the same object when no row moves', () => {
    // The first conversation has no update time, so its activity counts as 0 and it comes last.
    dispatch(
      updateConversations([conversation('silent'), conversation('a', 100), conversation('b', 200), conversation('c', 300)]),
    );
    expect(ids()[0]).toEqual(['c', 'b', 'a', 'silent']);
    // Activity is the later of update time and last message, so this one rises from 100 to 250 and
    // moves between 300 and 200.
    send('a', 250);
    expect(ids()[0]).toEqual(['c', 'a', 'b', 'silent']);
    const before = ids()[0];
    // older than the last known message
    send('b', 150);
    // Raises the activity from 250 to 260, still below 300, so the order doesn't change.
    send('a', 260);
    // Compares identity, not content: a new array with equal ids would fail here, and would make
    // components that use the list render again.
    expect(ids()[0]).toBe(before);
  });
});
