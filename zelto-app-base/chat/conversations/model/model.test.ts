/*
 * Tests the conversation predicates and the unseen counts on plain objects, without a store or a
 * service. The second test also checks object identity, because callers rely on getting the same
 * counts object back while nothing has changed.
 */
import { Map } from 'immutable';
import { expect, it } from 'vitest';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { newConversation } from './merge';
import { hasConversationPermission, isAdminOrSuperVisorRole, isRooms } from './predicates';
import { getUnseenMessageCount } from './unseenCounts';

it('detects rooms, roles and permissions', () => {
  const types = ['userroom', 'room', 'zone', 'manor', 'solo', 'group', 'mentionroom', undefined];
  expect(types.map(isRooms)).toEqual([true, true, true, true, false, false, false, false]);
  const roles = [{ supervisor: true }, { admin: true }, { mod: true }, undefined];
  expect(roles.map(isAdminOrSuperVisorRole)).toEqual([true, true, false, false]);
  const conversation = { permissions: { a: 'authorized', b: 'denied', c: 'requesting' } };
  // 'd' isn't stored, and 'constructor' is a name that plain objects inherit, so a simple property
  // access would find something there.
  const names = ['a', 'b', 'c', 'd', 'constructor'];
  expect(names.map((name) => hasConversationPermission(conversation, name))).toEqual([true, false, false, false, false]);
  expect(hasConversationPermission(undefined, 'a')).toBe(false);
});

it('counts unseen messages for each kind of conversation, and recounts only after a change', () => {
  // The numbers show which conversations were added up: accepted is 2 + 3 = 5, ignored is 7 + 1 =
  // 8. The deleted one would add 5 more. The mention and the zone aren't accepted either, but
  // their type decides first.
  const kinds: [id: string, unseenCount: number, fields: Partial<ConversationInfo>][] = [
    ['private', 2, {}],
    ['group', 3, { conversationType: 'group', settings: {} }],
    ['seen', 0, {}],
    ['deleted', 5, { status: 'deleted' }],
    ['ignored', 7, { settings: { accepted: false } }],
    ['requested', 1, { settings: { accepted: null } }],
    ['mention', 11, { conversationType: 'mentionroom', settings: { accepted: false } }],
    ['zone', 13, { conversationType: 'zone', settings: { accepted: false } }],
  ];
  // This conversation has no entry in the threads and must count as 0.
  const conversations = Map(kinds.map(([id, , fields]) => [id, { ...newConversation(id), ...fields }])).set(
    'without-messages',
    newConversation('without-messages'),
  );
  const threads = Map(kinds.map(([id, unseenCount]) => [id, { unseenCount }]));
  const counts = getUnseenMessageCount(conversations, threads);
  expect(counts).toEqual({
    acceptedUnseenMessageCount: 5,
    acceptedUnseenConversationCount: 2,
    ignoredUnseenMessageCount: 8,
    ignoredUnseenConversationCount: 2,
    mentionedUnseenMessageCount: 11,
    mentionedUnseenConversationCount: 1,
    roomUnseenMessageCount: 13,
    roomUnseenConversationCount: 1,
  });
  // toBe compares identity, so a recount with equal numbers would fail here.
  expect(getUnseenMessageCount(conversations, threads)).toBe(counts);
  // Deleting from an immutable map gives a new map, which triggers the recount.
  expect(getUnseenMessageCount(conversations, threads.delete('zone')).roomUnseenMessageCount).toBe(0);
  expect(getUnseenMessageCount(conversations, null).acceptedUnseenMessageCount).toBe(0);
});
