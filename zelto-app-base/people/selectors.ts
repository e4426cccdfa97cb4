import { getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { MEDIA_TYPE_IMAGE, STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { getPhoneBookNameFromContact } from 'zelto-app-base/model/names';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { Contact, ContactState } from './state';

type State = RootState | null | undefined;

const select = <Field extends keyof ContactState>(state: State, field: Field) => (state ? state.contactState[field] : null);

export const selectContactState = (state: State) => state?.contactState ?? null;
export const selectContacts = (state: State) => select(state, 'contacts');
export const selectPhoneBook = (state: State) => select(state, 'phoneBook');
export const selectExploredFriendIds = (state: State) => select(state, 'exploredFriendIds');
export const selectAroundFriendIds = (state: State) => select(state, 'aroundFriendIds');
export const selectMatchedFriends = (state: State) => select(state, 'matchedFriends');
export const selectSuggestionNextToken = (state: State) => select(state, 'suggestionNextToken');
export const selectExploredFriendNextToken = (state: State) => select(state, 'exploredFriendNextToken');
export const selectAroundFriendNextToken = (state: State) => select(state, 'aroundFriendNextToken');
export const selectMatchedFriendNextToken = (state: State) => select(state, 'matchFriendNextToken');

/** Whether the person blocks the user or is blocked by them. */
export function isBlocked(state: State, userId: string | null | undefined): boolean {
  const contact = userId ? selectContacts(state)?.get(userId) : undefined;
  return Boolean(contact?.blocking || contact?.blocked);
}

/**
 * The name that is used for a person everywhere in the app: from the user's phone book, from their profile, or
 * `sentName`, which was received with a record about them. Blocked people get a general name. Returns an empty string
 * if no name is known.
 */
export function selectPersonName(state: State, userId: string | null | undefined, sentName?: string | null): string {
  if (isBlocked(state, userId)) return commonLabels.zeltoUser;
  const contact = userId ? selectContacts(state)?.get(userId) : undefined;
  return [getPhoneBookNameFromContact(contact, selectPhoneBook(state)), sentName].find((name) => !isBlank(name)) ?? '';
}

/** The name for display. Uses a general name if the person's name is unknown. */
export const selectShownName = (state: State, userId: string | null | undefined, sentName?: string | null): string =>
  toInlineText(selectPersonName(state, userId, sentName)) || commonLabels.zeltoUser;

/** A person's picture in full size, for the media viewer. */
export function selectProfilePicture(state: RootState, userId: string): Attachment {
  const revision = state.contactState.contacts.get(userId)?.revision ?? state.mediaState.avatarChangeKey;
  const token = selectToken(state);
  return {
    type: MEDIA_TYPE_IMAGE,
    url: getUserAvatarUrl(userId, null, revision),
    ratio: 1,
    headers: token ? { 'X-ACCESS-TOKEN': token } : undefined,
  };
}

let counted: { contacts: ContactState['contacts']; count: number } | undefined;

/**
 * Number of chat contacts who are online. Called on every store change, so it recounts only when the contacts have
 * changed.
 */
export function getOnlineChatContactCount(contacts: ContactState['contacts'] | null | undefined): number {
  if (!contacts) return 0;
  if (counted?.contacts !== contacts) {
    const isThere = ({ isChatContact, onlineStatus }: Contact) => isChatContact && onlineStatus?.status === STATUS_ONLINE;
    counted = { contacts, count: contacts.count((contact) => Boolean(isThere(contact))) };
  }
  return counted.count;
}
