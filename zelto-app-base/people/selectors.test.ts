/*
 * Checks the count of online chat contacts and the order in which the sources of a person's name
 * are tried, using small hand-made states instead of the store.
 */
import { Map } from 'immutable';
import { expect, test } from 'vitest';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { getOnlineChatContactCount, selectShownName } from './selectors';
import type { Contact, PhoneBookEntry } from './state';

test('counts the chat contacts who are online', () => {
  // Only lan meets both conditions: minh isn't a chat contact, hoa is offline, and son has no
  // status.
  const contacts: Contact[] = [
    { id: 'lan', isChatContact: true, onlineStatus: { status: 'online' } },
    { id: 'minh', onlineStatus: { status: 'online' } },
    { id: 'hoa', isChatContact: true, onlineStatus: { status: 'offline' } },
    { id: 'son', isChatContact: true },
  ];
  const all = Map(contacts.map((contact) => [contact.id, contact]));
  // Deleting gives a new map, so the count remembered for the first map must not be reused.
  const counts = [all, all.delete('lan'), null].map(getOnlineChatContactCount);
  expect(counts).toEqual([1, 0, 0]);
});

test('uses the name from the phone book, the profile or a record, and hides the names of blocked people', () => {
  const lan: Contact = { id: 'lan', name: 'Nguyễn Thị Lan', phoneNumber: '+841' };
  const nameIn = (contact: Contact, entry?: Partial<PhoneBookEntry>) => {
    const phoneBook = Map(entry && [['+841', { phoneNumber: '+841', ...entry }]]);
    const contactState = { contacts: Map([['lan', contact]]), phoneBook };
    return selectShownName({ contactState } as unknown as RootState, 'lan', 'Lan Nguyễn');
  };
  // A blank profile name is passed over for the name sent with the record. Blocking in either
  // direction wins even over the phone book.
  expect([
    nameIn(lan, { firstName: 'Chị Lan' }),
    nameIn(lan),
    nameIn({ ...lan, name: ' ' }),
    nameIn({ ...lan, blocking: true }, { firstName: 'Chị Lan' }),
    nameIn({ ...lan, blocked: true }),
  ]).toEqual(['Chị Lan', 'Nguyễn Thị Lan', 'Lan Nguyễn', commonLabels.zeltoUser, commonLabels.zeltoUser]);
});
