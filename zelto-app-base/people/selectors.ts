import { STATUS_ONLINE } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { Contact, ContactState } from './state';

type State = RootState | null | undefined;

const select = <Field extends keyof ContactState>(state: State, field: Field) =>
  state ? state.contactState[field] : null;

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

let counted: { contacts: ContactState['contacts']; count: number } | undefined;

/** How many of the people one chats with are there. Asked at every change of the store, it counts anew only for new contacts. */
export function getOnlineChatContactCount(contacts: ContactState['contacts'] | null | undefined): number {
  if (!contacts) return 0;
  if (counted?.contacts !== contacts) {
    const isThere = ({ isChatContact, onlineStatus }: Contact) => isChatContact && onlineStatus?.status === STATUS_ONLINE;
    counted = { contacts, count: contacts.count((contact) => Boolean(isThere(contact))) };
  }
  return counted.count;
}
