/*
 * Checks how contacts are filtered, ordered and searched. The first test passes one set of people
 * through different filters, including values the types forbid. The second prepares contacts with
 * a phone book and searches them by name and number. Results are compared as ids joined by spaces,
 * so a wrong order fails as well.
 */
import { Map } from 'immutable';
import { describe, expect, it } from 'vitest';
import type { Contact } from 'zelto-app-base/people/state';
import { type ContactFilter, listContacts, searchContacts } from './contacts';

const byId = (...contacts: Contact[]) => Map(contacts.map((contact) => [contact.id, contact]));
const idsOf = (contacts: readonly Contact[]) => contacts.map(({ id }) => id).join(' ');

describe('listed contacts', () => {
  const contacts = byId(
    { id: 'me', isFriend: true },
    { id: 'own', isMe: true, isFriend: true },
    { id: 'friend', isFriend: true },
    { id: 'connected', connect: true, interactTime: 1 },
    { id: 'followed', following: true },
    { id: 'partner', isChatContact: true, interactTime: 2 },
    { id: 'stranger' },
  );

  // "me" is left out by the user id and "own" by isMe, though both are friends. An unknown name
  // accepts everyone, even next to a known one, while an empty array or a number gives no tests
  // and so accepts nobody.
  it.each([
    [undefined, 'partner connected friend followed stranger'],
    ['acquaintances', 'connected'],
    ['chattable', 'partner connected friend'],
    [['friends', 'followings'], 'friend followed'],
    ['constructor', 'partner connected friend followed stranger'],
    [['friends', 'enemies'], 'partner connected friend followed stranger'],
    [[], ''],
    [7, ''],
  ])('%j lists: %s', (filters, ids) => {
    const listed = listContacts(contacts, Map(), { filters: filters as ContactFilter, userId: 'me' });
    expect(idsOf(listed)).toBe(ids);
  });
});

it('finds people by name and number, and does not fail if one has neither', () => {
  const contacts = byId(
    { id: 'duc', name: 'Đặng Đức', phoneNumber: '+84901234567' },
    { id: 'chi', name: 'Chi', phoneNumber: '+84987000111' },
    { id: 'nameless' },
  );
  const phoneBook = Map([['+84987000111', { phoneNumber: '+84987000111', lastName: 'Cô', firstName: 'Giáo' }]]);
  const listed = listContacts(contacts, phoneBook, {});
  const find = (text: string) => idsOf(searchContacts(listed, text));
  expect(find('ĐẶNG Đức ')).toBe('duc');
  expect(find('dang duc')).toBe('duc');
  expect(find('giao co')).toBe('chi');
  expect(find('0987')).toBe('chi');
  // Without its leading 0 the text is empty, which every stored number contains; "nameless" has no
  // number to match.
  expect(find('0')).toBe('duc chi');
  expect(find('  ')).toBe('duc chi nameless');
  // The cache is keyed by the phone book and the contact object, so a changed map still yields the
  // same prepared object.
  expect(listContacts(contacts.set('new', { id: 'new' }), phoneBook, {})[0]).toBe(listed[0]);
});
