import { PRIMARY_DARK } from 'common-components/theme/colors';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { toInlineText, toVnNoSign } from 'zelto-app-base/model/text';
import type { Contact, ContactState } from 'zelto-app-base/people/state';
import type { PickedPerson } from './PeopleTagSuggestions';

type Contacts = ContactState['contacts'];
type PhoneBook = ContactState['phoneBook'];

/** A person who can be mentioned. The fields for searching contain no accents. */
export interface Candidate extends Contact {
  nameLowerCase: string;
  phoneBookName?: string;
  phoneBookNameLowerCase?: string;
}

/** Shorter words are too common for a name. */
const SHORTEST_PLAIN_WORD = 3;

const interactTimeOf = ({ interactTime = 0 }: Contact) => interactTime;
const byLastInteraction = (one: Contact, other: Contact) => interactTimeOf(other) - interactTimeOf(one);

/** Friends and followed people, those contacted most recently first, then by name. */
export function listCandidates(contacts: Contacts, phoneBook: PhoneBook): Candidate[] {
  const people = contacts
    .valueSeq()
    .filter(({ id, isFriend, following, isMe }) => id && (isFriend || following) && !isMe)
    .map((contact) => ({ contact, shownName: getPhoneBookName(contact.id, contacts, phoneBook) }))
    .toArray();
  const { compare } = new Intl.Collator('vi');
  people.sort(
    (one, other) =>
      byLastInteraction(one.contact, other.contact) ||
      (one.shownName && other.shownName ? compare(one.shownName, other.shownName) : 0),
  );
  return people.map(({ contact, shownName }) => {
    const phoneBookName = toVnNoSign(shownName) ?? undefined;
    return {
      ...contact,
      nameLowerCase: toVnNoSign(contact.name ?? '').toLowerCase(),
      phoneBookName,
      phoneBookNameLowerCase: phoneBookName?.toLowerCase(),
    };
  });
}

/** Whether the word could be a name. Only then a missing match is reported. */
export const mayBeName = (word: string) => word.startsWith('@') || word.length >= SHORTEST_PLAIN_WORD;

/** People who match the typed word. After "@" any part of the name counts, otherwise only its start. */
export function matchPeople(word: string | null | undefined, candidates: Candidate[], limit: number): Candidate[] {
  if (!word || !mayBeName(word)) return [];
  if (!word.startsWith('@')) {
    const start = toVnNoSign(word);
    const isMatch = ({ name, phoneBookName }: Candidate) => name?.startsWith(start) || phoneBookName?.startsWith(start);
    return candidates.filter(isMatch).slice(0, limit);
  }
  const part = toVnNoSign(word.slice(1).toLowerCase());
  const isMatch = ({ nameLowerCase, phoneBookNameLowerCase }: Candidate) =>
    nameLowerCase.includes(part) || phoneBookNameLowerCase?.includes(part);
  return candidates.filter(isMatch).slice(0, limit);
}

/** The mention of a person as shown in the field. */
export function toRichTag({ id, name, phoneBookName }: PickedPerson) {
  return { label: toInlineText(phoneBookName || name || ''), value: encodePeopleTag({ id, name }), color: PRIMARY_DARK };
}
