/*
 * Checks which conversations, rooms and people are offered for sharing, and in what order. Small
 * builders make records whose ids tell their type and age, and one helper turns the resulting
 * sections into strings of a title and ids. Expected values therefore cover the order of sections,
 * the order of entries and the row that reveals more.
 */
import { Map, OrderedMap } from 'immutable';
import { beforeEach, describe, expect, it } from 'vitest';
import { newConversation } from 'zelto-app-base/chat/conversations/model/merge';
import type { ChatMessage, ConversationInfo, MessageThread } from 'zelto-app-base/model/records';
import type { Contact } from 'zelto-app-base/people/state';
import { setLanguage } from 'zelto-app-base/strings/language';
import { listShareTargets } from './shareTargets';

// The expected strings contain section titles, which depend on the language.
beforeEach(() => setLanguage('en'));

const members = (...ids: string[]) => OrderedMap(ids.map((id) => [id, { id, joinedTime: 0 }]));
const byId = <Item extends { id: string }>(items: readonly Item[]) => Map(items.map((item) => [item.id, item]));

/**
 * The other member's id is derived from the conversation's id, so "solo6" is a conversation with
 * "solo6-partner". Later fields override these defaults.
 */
function conversation(id: string, fields: Partial<ConversationInfo> = {}): ConversationInfo {
  return { ...newConversation(id), members: members('me', `${id}-partner`), ...fields };
}

/**
 * A higher index means an older conversation: index 0 has time 100 and index 6 has 94. Rooms are
 * listed only if they are attended.
 */
const many = (type: ConversationInfo['conversationType'], count: number) =>
  Array.from({ length: count }, (_, index) =>
    conversation(`${type}${index}`, { conversationType: type, attending: true, updateTime: 100 - index }),
  );

function list(conversations: ConversationInfo[], more: Partial<Parameters<typeof listShareTargets>[0]> = {}) {
  const sections = listShareTargets({
    conversations: byId(conversations),
    contacts: Map(),
    messages: Map(),
    threads: Map(),
    userId: 'me',
    expanded: [],
    ...more,
  });
  // The row that reveals more has the section's type as its id, so a shortened section ends in
  // "conversation" or "room".
  return sections.map(({ title, data }) => `${title}: ${data.map((entry) => entry.data.id).join(' ')}`);
}

it('starts with the latest five conversations and rooms, and shows the others on request', () => {
  const all = [...many('solo', 7), ...many('room', 6)];
  expect(list(all)).toEqual([
    'Recent conversations: solo0 solo1 solo2 solo3 solo4 conversation',
    'Chat room: room0 room1 room2 room3 room4 room',
  ]);
  expect(list(all, { expanded: ['conversation'] })[0]).toBe('Recent conversations: solo0 solo1 solo2 solo3 solo4 solo5 solo6');
  // The message's time of 200 exceeds the update times, which are at most 100, so "solo4" moves
  // from fifth place to first.
  const messages = Map([['m', { id: 'm', createdTimeMs: 200 } as ChatMessage]]);
  const threads = Map([['solo4', { lastMessageId: 'm' } as MessageThread]]);
  expect(list(all, { messages, threads })[0]).toMatch('Recent conversations: solo4 solo0');
});

// The group stays although its request isn't accepted, whereas "requested" with the same setting
// is dropped. "gone" is attended, so it is its validity that excludes it; "left-room" fails
// because it isn't attended.
it('leaves out conversations that the user can’t write to', () => {
  const listed = list([
    conversation('group', { conversationType: 'group', settings: { accepted: false } }),
    conversation('requested', { settings: { accepted: false } }),
    conversation('mention', { conversationType: 'mentionroom' }),
    conversation('left', { members: members() }),
    conversation('gone', { conversationType: 'room', attending: true, status: 'deleted' }),
    conversation('left-room', { conversationType: 'userroom', attending: false }),
    conversation('empty', { _ready: false }),
  ]);
  expect(listed).toEqual(['Recent conversations: group']);
});

describe('people', () => {
  const chatContact = (id: string, status?: string, lastOnline?: number | string): Contact => ({
    id,
    isChatContact: true,
    onlineStatus: { status, lastOnline },
  });

  // The online people come first even with a last online time of 0, because status outranks time.
  // "streaming" doesn't count as online and is placed by its time, which may be a number or a date
  // string. "stranger" is no chat contact.
  it('are sorted by their online status', () => {
    const contacts = byId([
      chatContact('yesterday', 'offline', '2026-05-01T00:00:00Z'),
      chatContact('streaming', 'livecam', Date.parse('2026-05-02T00:00:00Z')),
      chatContact('here', 'online', 0),
      chatContact('here-too', 'online', 0),
      { id: 'stranger' },
    ]);
    expect(list([], { contacts })).toEqual(['Contacts: here here-too streaming yesterday']);
  });

  // "solo6" is seventh and so hidden behind the row that reveals more, yet its partner is left
  // out. The partner of an unaccepted conversation stays, and if the filter rejects every
  // conversation, both partners appear.
  it('are left out if their conversation is listed, even if it is not visible yet', () => {
    const contacts = byId(['solo6-partner', 'asking-partner'].map((id) => chatContact(id)));
    const all = [...many('solo', 7), conversation('asking', { settings: { accepted: false } })];
    expect(list(all, { contacts })[1]).toBe('Contacts: asking-partner');
    expect(list(all, { contacts, shouldAcceptRecentConversation: () => false })).toEqual([
      'Contacts: solo6-partner asking-partner',
    ]);
  });
});
