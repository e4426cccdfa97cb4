import { Map } from 'immutable';
import { expect, test } from 'vitest';
import { getOnlineChatContactCount } from './selectors';
import type { Contact } from './state';

test('counts the chat contacts who are online', () => {
  const contacts: Contact[] = [
    { id: 'lan', isChatContact: true, onlineStatus: { status: 'online' } },
    { id: 'minh', onlineStatus: { status: 'online' } },
    { id: 'hoa', isChatContact: true, onlineStatus: { status: 'offline' } },
    { id: 'son', isChatContact: true },
  ];
  const all = Map(contacts.map((contact) => [contact.id, contact]));
  const counts = [all, all.delete('lan'), null].map(getOnlineChatContactCount);
  expect(counts).toEqual([1, 0, 0]);
});
