/*
 * Checks how names, validity and online times are derived from contacts, phone book entries and
 * conversations, and how people tags are encoded and decoded. The tests share one contact, whose
 * phone number is the key that links it to a phone book entry.
 */
import { Map, OrderedMap } from 'immutable';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';
import { expect, test } from 'vitest';
import {
  getConversationName,
  getLastOnlineTimeInMs,
  getPhoneBookFirstName,
  getPhoneBookName,
  getPhoneBookNameFromContact,
  isValidConversation,
} from './names';
import { decodePeopleTag, encodePeopleTag } from './peopleTags';

const contact: Contact = { id: 'lan', phoneNumber: '+841', name: 'Nguyễn Thị Lan' };
const contacts = Map([['lan', contact]]);

// Each row gives an entry, the expected full name and the expected first name. A blank middle name
// is left out, a middle name alone falls back to the contact's name, and a first name of spaces
// counts only for the first name.
test.each<[Partial<PhoneBookEntry>, string, string]>([
  [{ firstName: 'Lan', middleName: ' ', lastName: 'Nguyễn' }, 'Lan Nguyễn', 'Lan'],
  [{ firstName: '', middleName: 'Thị', lastName: 'Nguyễn' }, 'Thị Nguyễn', 'Nguyễn'],
  [{ middleName: 'Thị' }, 'Nguyễn Thị Lan', 'Nguyễn Thị Lan'],
  [{ firstName: '  ' }, 'Nguyễn Thị Lan', '  '],
])('uses the phone book entry %j as name', (entry, name, firstName) => {
  const phoneBook = Map([['+841', { phoneNumber: '+841', ...entry }]]);
  expect(getPhoneBookName('lan', contacts, phoneBook)).toBe(name);
  expect(getPhoneBookFirstName('lan', contacts, phoneBook)).toBe(firstName);
});

test('without a phone book only a given record has a name', () => {
  expect(getPhoneBookName('lan', contacts, null)).toBeNull();
  expect(getPhoneBookNameFromContact(contact, null)).toBe('Nguyễn Thị Lan');
});

test('a conversation is named by its title, its only member or the default name', () => {
  const members = (...ids: string[]) => OrderedMap(ids.map((id) => [id, { id, joinedTime: 1 }]));
  // The phone book is empty, not null, because getPhoneBookName returns null without one and the
  // only member would have no name.
  const nameOf = (title: string, ...ids: string[]) =>
    getConversationName({ title, members: members(...ids) }, contacts, Map(), 'Nhóm');
  expect([nameOf('Họ hàng', 'lan'), nameOf('', 'lan'), nameOf('', 'lan', 'minh'), nameOf('')]).toEqual([
    'Họ hàng',
    'Nguyễn Thị Lan',
    'Nhóm',
    '',
  ]);
});

test('a conversation with members is valid unless it is deleted or new', () => {
  const members = OrderedMap([['lan', { id: 'lan', joinedTime: 1 }]]);
  // A missing _ready counts as ready; only false marks a conversation as new.
  const conversations = [{ members }, { members, _ready: false }, { members, status: 'deleted' }, {}, null];
  expect(conversations.map((each) => isValidConversation(each as never))).toEqual([true, false, false, false, false]);
});

test('accepts the last online time as text or in milliseconds', () => {
  const times = ['1970-01-01T00:00:05Z', 5000, undefined];
  expect(times.map((lastOnline) => getLastOnlineTimeInMs({ onlineStatus: { lastOnline } }))).toEqual([5000, 5000, 0]);
});

test('a people tag contains its person, and an invalid one causes no error', () => {
  // Builds the expected form independently of the encoder: the JSON in UTF-8, then Base64, between
  // the marks U+0080 and U+0081.
  const tag = (json: string) => `\u0080${Buffer.from(json).toString('base64')}\u0081`;
  expect(encodePeopleTag({ id: 'đỗ', name: 'Đỗ Quân 😀' })).toBe(tag('{"id":"đỗ","name":"Đỗ Quân 😀","type":"people"}'));
  expect(decodePeopleTag(encodePeopleTag({ id: 'lan' }))).toEqual({ id: 'lan', name: '', type: 'people' });
  expect(decodePeopleTag(tag('[{"id":"lan"}]'))).toEqual({ id: 'lan' });
  // In turn: no marks, nothing between them, a character outside Base64, broken JSON and no text.
  expect(['lan', '\u0080\u0081', '\u0080%\u0081', tag('{'), null].map(decodePeopleTag)).toEqual([{}, {}, {}, {}, {}]);
  expect(['null', '5'].map((json) => decodePeopleTag(tag(json)))).toEqual([null, null]);
});
