/*
 * Derives what is shown about contacts and conversations from the stored records, without changing
 * them. A user id leads to a contact, the contact's phone number to a phone book entry, and the
 * entry's name takes precedence over the contact's own. Missing records are accepted throughout
 * and lead to null or a default.
 */
import type { Map } from 'immutable';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';
import { toMsFromIso8601 } from './dates';
import { CONVERSATION_STATUS_DELETED, STATUS_OFFLINE } from './domain';
import type { ConversationInfo } from './records';

type Maybe<Value> = Value | null | undefined;
type Contacts = Maybe<Map<string, Contact>>;
type PhoneBook = Maybe<Map<string, PhoneBookEntry>>;

const entryOf = (phoneNumber: Maybe<string>, phoneBook: PhoneBook) => (phoneNumber ? phoneBook?.get(phoneNumber) : undefined);

/** The name of a phone number's owner in the user's phone book. A middle name alone doesn't count. */
export function getPhoneBookNameByPhoneNumber(phoneNumber: Maybe<string>, phoneBook: PhoneBook): string | null {
  const entry = entryOf(phoneNumber, phoneBook);
  if (!entry?.firstName && !entry?.lastName) return null;
  // Blank parts are dropped, the others stay untrimmed. If only blanks remain, the joined text is
  // empty and becomes null, so that the caller's ?? goes on to the contact's name.
  return [entry.firstName, entry.middleName, entry.lastName].filter((name) => name?.trim()).join(' ') || null;
}

export function getPhoneBookNameFromContact(contact: Maybe<Contact>, phoneBook: PhoneBook): string | null {
  if (!contact) return null;
  return getPhoneBookNameByPhoneNumber(contact.phoneNumber, phoneBook) ?? contact.name ?? null;
}

export function getPhoneBookName(userId: Maybe<string>, contacts: Contacts, phoneBook: PhoneBook): string | null {
  // Without a phone book the result is null even for a known contact, whereas
  // getPhoneBookNameFromContact still returns the contact's own name.
  return userId && phoneBook ? getPhoneBookNameFromContact(contacts?.get(userId), phoneBook) : null;
}

export function getPhoneBookFirstName(userId: Maybe<string>, contacts: Contacts, phoneBook: PhoneBook): string | null {
  const contact = userId && phoneBook ? contacts?.get(userId) : undefined;
  const entry = entryOf(contact?.phoneNumber, phoneBook);
  return entry?.firstName || entry?.lastName || contact?.name || null;
}

export function getConversationName(
  conversation: Maybe<Pick<ConversationInfo, 'title' | 'members'>>,
  contacts: Contacts,
  phoneBook: PhoneBook,
  fallback?: string,
): string | null | undefined {
  if (!conversation) return null;
  const { title, members } = conversation;
  // Without members the title is returned even if it is empty or undefined, so the fallback is
  // used only for two or more members.
  if (title || !members?.size) return title;
  return members.size === 1 ? getPhoneBookName(members.first()?.id, contacts, phoneBook) : fallback;
}

export function getContactStatus(contact: Maybe<Pick<Contact, 'onlineStatus'>>): string {
  return contact?.onlineStatus?.status || STATUS_OFFLINE;
}

export function getLastOnlineTimeInMs(contact: Maybe<Pick<Contact, 'onlineStatus'>>): number {
  const lastOnline = contact?.onlineStatus?.lastOnline;
  // 0 stands for an unknown time, which makes it the oldest in a comparison.
  return typeof lastOnline === 'string' ? (toMsFromIso8601(lastOnline) ?? 0) : (lastOnline ?? 0);
}

/** Whether the contact was completed by a profile from the service. */
export function isValidContact(contact: Maybe<Partial<Contact>>): contact is Contact {
  return Boolean(contact?.id && contact.auditLevel);
}

export function getLastMessage<Message>(
  thread: Maybe<{ lastMessageId?: string }>,
  messages: Maybe<Map<string, Message>>,
): Message | null {
  // An empty id, or one whose message isn't in the map, gives null as well.
  return (thread?.lastMessageId && messages?.get(thread.lastMessageId)) || null;
}

export function isValidConversation(conversation: Maybe<Pick<ConversationInfo, 'members' | '_ready' | 'status'>>): boolean {
  return Boolean(
    conversation?.members?.size && conversation._ready !== false && conversation.status !== CONVERSATION_STATUS_DELETED,
  );
}
