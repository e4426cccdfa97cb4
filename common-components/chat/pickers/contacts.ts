import type { Map } from 'immutable';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { getPhoneBookNameFromContact } from 'zelto-app-base/model/names';
import { isBlank, toVnNoSign } from 'zelto-app-base/model/text';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';

export const ContactFilters = {
  ALL: 'all',
  FRIENDS: 'friends',
  ACQUAINTANCES: 'acquaintances',
  CHATTABLE: 'chattable',
  FOLLOWINGS: 'followings',
} as const;

export type ContactFilter = (typeof ContactFilters)[keyof typeof ContactFilters];

type Test = (contact: Contact) => boolean | undefined;

const TESTS: Record<ContactFilter, Test> = {
  all: () => true,
  friends: ({ isFriend }) => isFriend,
  acquaintances: ({ connect }) => connect,
  chattable: ({ isChatContact, isFriend, connect }) => isChatContact || isFriend || connect,
  followings: ({ following }) => following,
};

/** Accepts a contact that matches any filter; unknown filters match everyone. */
function createKindTest(filters: unknown): Test {
  const kinds: readonly unknown[] = Array.isArray(filters) ? filters : typeof filters === 'string' ? [filters] : [];
  const tests = kinds.map((kind) => lookUp(TESTS, kind) ?? TESTS.all);
  return (contact) => tests.some((test) => test(contact));
}

/** A contact prepared for searching: both names are in lower case without accents. */
export interface ListedContact extends Contact {
  name: string;
  phoneBookName: string;
}

type PhoneBook = Map<string, PhoneBookEntry>;

const fold = (text: string | null | undefined): string => toVnNoSign(text?.toLowerCase()) ?? '';

/** Cache by contact, so that a change to one contact doesn't require preparing the others again. */
const readContacts = new WeakMap<PhoneBook, WeakMap<Contact, ListedContact>>();

function readContact(contact: Contact, phoneBook: PhoneBook): ListedContact {
  const known = readContacts.get(phoneBook) ?? new WeakMap<Contact, ListedContact>();
  readContacts.set(phoneBook, known);
  const read = known.get(contact) ?? {
    ...contact,
    name: fold(contact.name),
    phoneBookName: fold(getPhoneBookNameFromContact(contact, phoneBook)),
  };
  known.set(contact, read);
  return read;
}

interface Listing {
  filters?: ContactFilter | readonly ContactFilter[];
  /** The signed-in user. */
  userId?: string | null;
  excludedContacts?: readonly { id: string }[];
}

/** The contacts to choose from, those that the user contacted most recently first. */
export function listContacts(
  contacts: Map<string, Contact> | null,
  phoneBook: PhoneBook | null,
  { filters = ContactFilters.ALL, userId, excludedContacts = [] }: Listing,
): ListedContact[] {
  if (!contacts || !phoneBook) return [];
  const isOfKind = createKindTest(filters);
  const excludedIds = new Set([userId, ...excludedContacts.map(({ id }) => id)]);
  return Array.from(contacts.values())
    .filter((contact) => isOfKind(contact) && !contact.isMe && !excludedIds.has(contact.id))
    .sort((one, other) => (other.interactTime ?? 0) - (one.interactTime ?? 0))
    .map((contact) => readContact(contact, phoneBook));
}

/** Contacts whose phone number or name contains the text. */
export function searchContacts(contacts: ListedContact[], text: string): ListedContact[] {
  if (isBlank(text)) return contacts;
  const part = fold(text);
  // stored numbers start with the country code instead of 0
  const digits = part.replace(/^0/, '');
  return contacts.filter(
    ({ phoneNumber, name, phoneBookName }) =>
      (phoneNumber && phoneNumber.includes(digits)) || name.includes(part) || phoneBookName.includes(part),
  );
}
