import { List, Map } from 'immutable';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface OnlineStatus {
  status?: string;
  /** Milliseconds, or the ISO 8601 text of the service; absent and 0 mean unknown. */
  lastOnline?: number | string;
}

/** A person as far as the client knows them. Further fields of a service profile are kept as they come. */
export interface Contact {
  id: string;
  phoneNumber?: string;
  name?: string;
  revision?: string | number;
  sex?: string;
  interests?: string[];
  /** ISO 8601. */
  dateOfBirth?: string;
  isMe?: boolean;
  isFriend?: boolean;
  following?: boolean;
  connect?: boolean;
  isChatContact?: boolean;
  /** The signed-in user has blocked this person. */
  blocking?: boolean;
  /** This person has blocked the signed-in user. */
  blocked?: boolean;
  /** Absent until a service profile has completed the record. */
  auditLevel?: string;
  onlineStatus?: OnlineStatus;
  friendStat?: { totalCount?: number; mutualCount?: number };
  followerStat?: { totalCount?: number };
  feedStat?: { totalCount?: number; aliveCount?: number };
  interactTime?: number;
  updateTime?: number;
  /** The rest stands on the own record only. */
  nameInfo?: { content?: string };
  avatarInfo?: { content?: string };
  avatarUrl?: string;
  anonymous?: boolean;
  permissions?: unknown;
  role?: unknown;
}

/** A user record as it arrives: any part of a contact. */
export type Profile = Partial<Contact>;

/** One number of the phone book, as it is uploaded. */
export interface SyncContactEntry {
  /** In international form. */
  phoneNumber?: string;
  emails?: string[];
  birthDate?: number;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  company?: string;
}

export interface PhoneBookEntry extends SyncContactEntry {
  phoneNumber: string;
  /** The contact with this number, if one was known when the entry was read. */
  id?: string;
  updateTime?: number;
}

export interface MatchedFriend {
  id: string;
  createdTimeMs: number | null;
}

/** Absent: no page was loaded yet; null: the list is complete. */
export type PagingToken = string | null | undefined;

export interface ContactState {
  contacts: Map<string, Contact>;
  /** By phone number in international form. */
  phoneBook: Map<string, PhoneBookEntry>;
  friendSuggestionIds: List<string>;
  exploredFriendIds: List<string>;
  aroundFriendIds: List<string>;
  matchedFriends: Map<string, MatchedFriend>;
  suggestionNextToken?: PagingToken;
  exploredFriendNextToken?: PagingToken;
  aroundFriendNextToken?: PagingToken;
  matchFriendNextToken?: PagingToken;
  lastSyncTime: number;
  lastUpdateTime: number;
}

export const UPDATE_CONTACTS = 'CONTACT_ACTIONS/UPDATE_CONTACTS';
export const UPDATE_PHONE_BOOK_CONTACTS = 'CONTACT_ACTIONS/UPDATE_PHONE_BOOK_CONTACTS';
export const SET_LAST_SYNC_TIME = 'CONTACT_ACTIONS/SET_LAST_SYNC_TIME';
export const CLEAR_CONTACTS = 'CONTACT_ACTIONS/CLEAR_CONTACTS';
export const CLEAR_FRIENDS = 'CONTACT_ACTIONS/CLEAR_FRIENDS';
export const INTERACT_CONTACTS = 'CONTACT_ACTIONS/INTERACT_CONTACTS';
export const UPDATE_FRIEND_SUGGESTIONS = 'CONTACT_ACTIONS/UPDATE_FRIEND_SUGGESTIONS';
export const REMOVE_FRIEND_SUGGESTIONS = 'CONTACT_ACTIONS/REMOVE_FRIEND_SUGGESTIONS';
export const UPDATE_EXPLORED_FRIENDS = 'CONTACT_ACTIONS/UPDATE_EXPLORED_FRIENDS';
export const UPDATE_AROUND_FRIENDS = 'CONTACT_ACTIONS/UPDATE_AROUND_FRIENDS';
export const UPDATE_MATCHED_FRIENDS = 'CONTACT_ACTIONS/UPDATE_MATCHED_FRIENDS';
export const SET_CONTACT_STATUS = 'CONTACT_ACTIONS/SET_CONTACT_STATUS';

interface ProfilePage {
  profiles?: Profile[];
  nextToken?: PagingToken;
  refreshed?: boolean;
}

interface MatchPage {
  matches?: { profile: Profile; createdTime?: string }[];
  nextToken?: PagingToken;
  refreshed?: boolean;
}

export type ContactAction =
  | { type: typeof UPDATE_CONTACTS; contacts?: (Profile | null | undefined)[]; refreshed: boolean }
  | { type: typeof UPDATE_PHONE_BOOK_CONTACTS; contacts?: SyncContactEntry[] }
  | { type: typeof SET_LAST_SYNC_TIME; time: number }
  | { type: typeof CLEAR_CONTACTS }
  | { type: typeof CLEAR_FRIENDS }
  | { type: typeof INTERACT_CONTACTS; ids?: string[] }
  | ({ type: typeof UPDATE_FRIEND_SUGGESTIONS } & ProfilePage)
  | { type: typeof REMOVE_FRIEND_SUGGESTIONS; ids?: string[] }
  | ({ type: typeof UPDATE_EXPLORED_FRIENDS } & ProfilePage)
  | ({ type: typeof UPDATE_AROUND_FRIENDS } & ProfilePage)
  | ({ type: typeof UPDATE_MATCHED_FRIENDS } & MatchPage)
  | { type: typeof SET_CONTACT_STATUS; contactIds?: string[]; status: string };

/** With `refreshed` the records are the whole list of friends, and replace the friends known so far. */
export function updateContacts(contacts?: (Profile | null | undefined)[], refreshed = false): ContactAction {
  return { type: UPDATE_CONTACTS, contacts, refreshed };
}

export function updatePhoneBookContacts(contacts?: SyncContactEntry[]): ContactAction {
  return { type: UPDATE_PHONE_BOOK_CONTACTS, contacts };
}

export function setLastSyncTime(time = 0): ContactAction {
  return { type: SET_LAST_SYNC_TIME, time };
}

export function clearContacts(): ContactAction {
  return { type: CLEAR_CONTACTS };
}

export function clearFriends(): ContactAction {
  return { type: CLEAR_FRIENDS };
}

/** The user opened these people's pages, or picked them. */
export function interactContacts(ids?: string[]): ContactAction {
  return { type: INTERACT_CONTACTS, ids };
}

export function updateFriendSuggestions({ profiles, nextToken, refreshed = false }: ProfilePage): ContactAction {
  return { type: UPDATE_FRIEND_SUGGESTIONS, profiles, nextToken, refreshed };
}

export function removeFriendSuggestions(ids?: string[]): ContactAction {
  return { type: REMOVE_FRIEND_SUGGESTIONS, ids };
}

export function updateExploredFriends({ profiles, nextToken, refreshed = false }: ProfilePage): ContactAction {
  return { type: UPDATE_EXPLORED_FRIENDS, profiles, nextToken, refreshed };
}

export function updateAroundFriends({ profiles, nextToken, refreshed = false }: ProfilePage): ContactAction {
  return { type: UPDATE_AROUND_FRIENDS, profiles, nextToken, refreshed };
}

export function updateMatchedFriends({ matches, nextToken, refreshed = false }: MatchPage): ContactAction {
  return { type: UPDATE_MATCHED_FRIENDS, matches, nextToken, refreshed };
}

interface StatusChange {
  /** Everybody, when absent or empty. */
  contactIds?: string[];
  status?: string;
}

export function setContactStatus({ contactIds, status = 'offline' }: StatusChange): ContactAction {
  return { type: SET_CONTACT_STATUS, contactIds, status };
}

const initialState: ContactState = {
  contacts: Map(),
  phoneBook: Map(),
  friendSuggestionIds: List(),
  exploredFriendIds: List(),
  aroundFriendIds: List(),
  matchedFriends: Map(),
  lastSyncTime: 0,
  lastUpdateTime: 0,
};

export function contactStateReducer(state = initialState, action: StoreAction): ContactState {
  switch (action.type) {
    default:
      return state;
  }
}

interface StoredContacts {
  lastSyncTime?: number;
  contacts?: Record<string, Contact>;
}

export function toJs({ lastSyncTime, contacts }: ContactState): StoredContacts {
  return { lastSyncTime, contacts: contacts.toObject() };
}

export function fromJs({ lastSyncTime = 0, contacts = {} }: StoredContacts): ContactState {
  return { ...initialState, lastSyncTime, contacts: Map(contacts) };
}
