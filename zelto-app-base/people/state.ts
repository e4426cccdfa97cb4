/*
 * Keeps the people that the app knows, the lists they appear in and the uploaded phone book in one
 * immutable state. Action creators build plain actions, and the reducer hands each kind it handles
 * to a helper; nearly all records are written by `mergeContact`, which lays new fields over the
 * known ones. Lists of suggested, explored and nearby people hold ids only, so the records in
 * `contacts` have to be looked up. When nothing changes, many paths return the same state object,
 * and callers may compare by identity. `toJs` and `fromJs` carry just the contacts and the time of
 * the last phone book upload across restarts.
 */
import { isEmptyObject, omitBy, orderBy, pickBy } from 'es-toolkit';
import { List, Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { ADD_POSTS } from 'zelto-app-base/feed/state';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { STATUS_OFFLINE, TIME_HOUR, USER_AUDIT_LOW } from 'zelto-app-base/model/domain';
import { RESET_GLOBAL, TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { restoreRecords } from 'zelto-app-base/model/identified';
import type { PagingToken, PostInfo } from 'zelto-app-base/model/records';
import { UPDATE_PROFILE } from 'zelto-app-base/session/state';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface OnlineStatus {
  status?: string;
  /** In milliseconds or as ISO 8601 text from the service. Undefined and 0 mean unknown. */
  lastOnline?: number | string;
}

/** A person that the app knows. Unknown fields of the service profile are kept. */
export interface Contact {
  id: string;
  phoneNumber?: string;
  name?: string;
  revision?: string | number;
  sex?: string;
  interests?: string[];
  age?: number;
  /** In ISO 8601. */
  dateOfBirth?: string;
  /**
   * `updateOwnProfile` sets this and takes it from the other records. It protects a record from a
   * refreshed list of friends and from trimming.
   */
  isMe?: boolean;
  isFriend?: boolean;
  following?: boolean;
  connect?: boolean;
  /** Undefined for strangers. */
  relationship?: 'friend' | 'acquaintance' | null;
  /**
   * Keeps the record of a friend whom a refreshed list of friends leaves out.
   */
  isChatContact?: boolean;
  /** Whether the signed-in user has blocked this person. */
  blocking?: boolean;
  /** Whether this person has blocked the signed-in user. */
  blocked?: boolean;
  /** Undefined until a profile from the service was loaded. */
  auditLevel?: string;
  onlineStatus?: OnlineStatus;
  friendStat?: { totalCount?: number; mutualCount?: number };
  followerStat?: { totalCount?: number };
  feedStat?: { totalCount?: number; aliveCount?: number };
  /**
   * In milliseconds, set by `interactContacts`.
   */
  interactTime?: number;
  /**
   * In milliseconds. Trimming uses it to expire strangers and to rank people when there are too
   * many, so a merge that doesn't set it lets a known record go on ageing.
   */
  updateTime?: number;
  /** The following fields exist only for the signed-in user. */
  nameInfo?: { content?: string };
  avatarInfo?: { content?: string };
  /**
   * Copied from `avatarInfo.content` when the user's own profile is updated.
   */
  avatarUrl?: string;
  anonymous?: boolean;
  permissions?: unknown;
  role?: unknown;
}

/** A full or partial user record from the service. */
export type Profile = Partial<Contact>;

/** A phone book entry with one number, as uploaded. */
export interface SyncContactEntry {
  /** In international format. */
  phoneNumber?: string;
  emails?: string[];
  birthDate?: number;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  company?: string;
}

export interface PhoneBookEntry extends SyncContactEntry {
  /**
   * Required here, unlike in an uploaded entry, because it is also the key in the phone book.
   */
  phoneNumber: string;
  /** The contact with this number, if known when the phone book was read. */
  id?: string;
  /**
   * When the entry was first stored. Later uploads of the same number leave it alone.
   */
  updateTime?: number;
}

export interface MatchedFriend {
  id: string;
  /**
   * `null` if the service gave no usable time.
   */
  createdTimeMs: number | null;
}

export interface ContactState {
  contacts: Map<string, Contact>;
  /** Keyed by phone number in international format. */
  phoneBook: Map<string, PhoneBookEntry>;
  /**
   * The lists hold ids without duplicates, in the order in which the people arrived. An id may
   * lack a record, because clearing or trimming the contacts leaves the lists as they are.
   */
  friendSuggestionIds: List<string>;
  exploredFriendIds: List<string>;
  aroundFriendIds: List<string>;
  matchedFriends: Map<string, MatchedFriend>;
  /**
   * The tokens are replaced with each page of their list, also by `undefined` or `null`, so they
   * describe the latest page.
   */
  suggestionNextToken?: PagingToken;
  exploredFriendNextToken?: PagingToken;
  aroundFriendNextToken?: PagingToken;
  matchFriendNextToken?: PagingToken;
  /**
   * Time of the last phone book upload, 0 if there was none. It is stored along with the contacts.
   */
  lastSyncTime: number;
  /**
   * Set by changes to the contacts, the phone book and the upload time, but not by pages of
   * people, matches, a new online status or trimming.
   */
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
  /**
   * If true, the list starts over with this page instead of growing by it.
   */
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

/** With `refreshed`, the records are the complete list of friends and replace the known ones. */
export function updateContacts(contacts?: (Profile | null | undefined)[], refreshed = false): ContactAction {
  return { type: UPDATE_CONTACTS, contacts, refreshed };
}

export function updatePhoneBookContacts(contacts?: SyncContactEntry[]): ContactAction {
  return { type: UPDATE_PHONE_BOOK_CONTACTS, contacts };
}

/**
 * Without an argument the time goes back to 0, as if nothing had been uploaded.
 */
export function setLastSyncTime(time = 0): ContactAction {
  return { type: SET_LAST_SYNC_TIME, time };
}

export function clearContacts(): ContactAction {
  return { type: CLEAR_CONTACTS };
}

export function clearFriends(): ContactAction {
  return { type: CLEAR_FRIENDS };
}

/** Called when the user has opened these people's pages or picked them. */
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
  /** Missing or empty means everyone. */
  contactIds?: string[];
  status?: string;
}

/**
 * Called with an empty object, it marks everyone as offline.
 */
export function setContactStatus({ contactIds, status = 'offline' }: StatusChange): ContactAction {
  return { type: SET_CONTACT_STATUS, contactIds, status };
}

/**
 * Shared by the first start, a reset and `fromJs`. It has no paging tokens, so these are undefined
 * after all three.
 */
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

type Contacts = ContactState['contacts'];

/**
 * Null and undefined pass too, so a missing name or number doesn't count as wrong.
 */
const isText = (value: unknown) => value == null || typeof value === 'string';

/** Drops a name or number that isn't a text, because it would crash every screen that shows or searches people. */
const readable = (fields: Profile): Profile =>
  isText(fields.name) && isText(fields.phoneNumber)
    ? fields
    : omitBy(fields, (value, name) => (name === 'name' || name === 'phoneNumber') && !isText(value));

/** Merges the fields into the person's record. Creates it if needed. */
function mergeContact(contacts: Contacts, id: string, fields: Profile): Contacts {
  // The order of the spreads decides what wins. A known record keeps the fields that aren't given,
  // and the current time is only a default for a new record. `id` comes last, so that the record
  // and its key can't differ. The given fields do overwrite, even with null or undefined, so
  // callers must leave out what should stay.
  return contacts.set(id, { ...(contacts.get(id) ?? { updateTime: currentTime() }), ...readable(fields), id });
}

/**
 * Refuses null, undefined and records whose id is missing or empty, and tells the compiler that
 * the id exists.
 */
const hasId = (profile: Profile | null | undefined): profile is Profile & { id: string } => Boolean(profile?.id);

function mergeProfiles(contacts: Contacts, profiles: (Profile | null | undefined)[], fields?: Profile): Contacts {
  return contacts.withMutations((merged) => {
    // `merged` is mutable inside `withMutations`, so the result of `mergeContact` can be ignored
    // here, unlike elsewhere. `fields` win over the profile's own values. If a person occurs
    // twice, the second record is laid over the first.
    for (const profile of profiles.filter(hasId)) mergeContact(merged, profile.id, { ...profile, ...fields });
  });
}

/** Whether the contact is only a friend, so that it disappears with the old list of friends. */
const isMereFriend = ({ isFriend, isMe, isChatContact }: Contact) => Boolean(isFriend && !isMe && !isChatContact);

function updatePhoneBook(state: ContactState, entries: SyncContactEntry[]): ContactState {
  // Contacts without a number share the key `undefined`, which does no harm, as entries without a
  // number are skipped before the lookup. If two contacts have the same number, the later one is
  // linked.
  const owners = Map(state.contacts.valueSeq().map(({ phoneNumber, id }) => [phoneNumber, id]));
  const now = currentTime();
  const phoneBook = state.phoneBook.withMutations((merged) => {
    for (const entry of entries) {
      const { phoneNumber } = entry;
      if (!phoneNumber) continue;
      const id = owners.get(phoneNumber);
      const stored = merged.get(phoneNumber) ?? { updateTime: now };
      // Fields missing from the new entry keep their stored values: a first name from one upload
      // and a last name from the next end up together. If no contact has the number now, an
      // earlier `id` stays.
      merged.set(phoneNumber, { ...stored, ...entry, phoneNumber, ...(id && { id }) });
    }
  });
  return { ...state, phoneBook, lastUpdateTime: now };
}

type IdList = 'friendSuggestionIds' | 'exploredFriendIds' | 'aroundFriendIds';

/** Merges the people of a page and appends new ones to the list. */
function addPage(state: ContactState, list: IdList, page: ProfilePage, fields?: Profile): ContactState {
  const profiles = page.profiles?.filter(hasId) ?? [];
  const listed = page.refreshed ? List<string>() : state[list];
  // The set keeps the first position of each id: a list of a and b with a page of b, c and c gives
  // a, b, c. As it starts with all listed ids, an equal size means that nothing was added, and the
  // old list object can be reused.
  const ids = new Set([...listed, ...profiles.map((profile) => profile.id)]);
  return {
    ...state,
    contacts: mergeProfiles(state.contacts, profiles, fields),
    [list]: ids.size === listed.size ? listed : List(ids),
  };
}

function addMatches(state: ContactState, { matches = [], nextToken, refreshed }: MatchPage): ContactState {
  // Blocked people are left out before anything is merged, so they reach neither the matches nor
  // the contacts.
  const shown = matches.filter(({ profile }) => hasId(profile) && !profile.blocking);
  const friends = shown.map(({ profile, createdTime }): [string, MatchedFriend] => {
    const id = profile.id as string;
    // `||` also turns 0 and NaN into `null`, so a time that can't be read isn't taken for a real
    // one.
    return [id, { id, createdTimeMs: toMsFromIso8601(createdTime) || null }];
  });
  // On a refresh the old matches are dropped first; otherwise a repeated match replaces the stored
  // one. The records in `contacts` stay in both cases.
  return {
    ...state,
    contacts: mergeProfiles(
      state.contacts,
      shown.map(({ profile }) => profile),
      { updateTime: currentTime() },
    ),
    matchedFriends: (refreshed ? Map<string, MatchedFriend>() : state.matchedFriends).merge(friends),
    matchFriendNextToken: nextToken,
  };
}

function changeStatus(state: ContactState, ids: string[] | undefined, status: string): ContactState {
  const updateTime = currentTime();
  // Going offline is the moment when the person was last online. For other statuses the time is 0,
  // meaning unknown.
  const onlineStatus = { status, lastOnline: status === STATUS_OFFLINE ? updateTime : 0 };
  if (ids?.length) {
    // Unknown ids must be removed first, because merging would create a contact with nothing but
    // an id and a status. If none is left, the state stays the same object.
    const known = ids.filter((id) => state.contacts.has(id)).map((id) => ({ id }));
    return known.length ? { ...state, contacts: mergeProfiles(state.contacts, known, { onlineStatus, updateTime }) } : state;
  }
  /** people who were already offline keep their old time */
  const wasOffline = (contact: Contact) => !contact.onlineStatus || contact.onlineStatus.status === STATUS_OFFLINE;
  const contacts = state.contacts.map((contact) => ({
    ...contact,
    onlineStatus: status === STATUS_OFFLINE && wasOffline(contact) ? { status } : onlineStatus,
    updateTime,
  }));
  return { ...state, contacts };
}

function updateOwnProfile(state: ContactState, profile: Profile): ContactState {
  // These fields are taken out because they need a check before they may overwrite anything. The
  // rest is merged as it comes.
  const { id, phoneNumber, avatarInfo, nameInfo, ...fields } = profile;
  if (!id) return state;
  const now = currentTime();
  // after a guest has signed in, the guest's record is no longer the user's own
  const others = state.contacts.map((contact) => (contact.isMe && contact.id !== id ? { ...contact, isMe: false } : contact));
  // `isMe` and the time follow the service's fields, so those can't override them. An absent
  // number, picture or name adds no key at all, and the known value stays. Name and picture are
  // also copied to the plain fields that other people's records have.
  const contacts = mergeContact(others, id, {
    ...fields,
    isMe: true,
    updateTime: now,
    ...(phoneNumber && { phoneNumber }),
    ...(avatarInfo && { avatarInfo, avatarUrl: avatarInfo.content }),
    ...(nameInfo && { nameInfo, name: nameInfo.content }),
  });
  return { ...state, contacts, lastUpdateTime: now };
}

/** Adds the relation of each post's owner, and the names of unknown owners. */
function addPostOwners(state: ContactState, posts: PostInfo[]): ContactState {
  const now = currentTime();
  // Grows with each post, so a second post by the same owner is compared with the result of the
  // first and usually changes nothing.
  let { contacts } = state;
  for (const { owner } of posts) {
    if (!hasId(owner)) continue;
    const known = contacts.get(owner.id);
    // Null and undefined mean that the post says nothing about the relation. `false` is a real
    // answer and gets through if it differs from the known value.
    const changes = pickBy(
      { isFriend: owner.isFriend, following: owner.following },
      (value, field) => value != null && value !== known?.[field],
    );
    // Without this, each loaded page of posts would renew the records of all its owners and make a
    // new state.
    if (known && isEmptyObject(changes)) continue;
    // The post's name is used just for people without a record; a known name stays as it is.
    contacts = mergeContact(contacts, owner.id, { ...(!known && { name: owner.name }), ...changes, updateTime: now });
  }
  // `contacts` is still the original map if each owner was skipped.
  return contacts === state.contacts ? state : { ...state, contacts, lastUpdateTime: now };
}

const MAX_STORED_CONTACTS = 200;
const STRANGER_LIFETIME = 3 * TIME_HOUR;

function trim(state: ContactState): ContactState {
  const now = currentTime();
  const isRelated = ({ isFriend, connect, following }: Contact) => isFriend || connect || following;
  // A record without a time counts as very old, so it doesn't pass as recent.
  const isRecent = ({ updateTime = 0 }: Contact) => now - updateTime < STRANGER_LIFETIME;
  // People whose full profile was never loaded have no level and are dropped, even friends.
  const isReviewed = ({ auditLevel }: Contact) => auditLevel && auditLevel !== USER_AUDIT_LOW;
  // The user stays whatever the level. Others need an acceptable level and also a relation or a
  // recent update: a stranger updated two hours ago stays, one updated four hours ago goes.
  const isKept = (contact: Contact) => contact.isMe || (isReviewed(contact) && (isRelated(contact) || isRecent(contact)));
  // In descending order `true` comes before `false`, so the user is first and can't be cut off by
  // the limit. The others follow from newest to oldest.
  const kept = orderBy(
    [...state.contacts.values()].filter(isKept),
    [(contact) => Boolean(contact.isMe), (contact) => contact.updateTime ?? 0],
    ['desc', 'desc'],
  ).slice(0, MAX_STORED_CONTACTS);
  // Kept people get both block flags set to `false`, whatever they were before.
  const contacts = Map(kept.map((contact) => [contact.id, { ...contact, blocking: false, blocked: false }]));
  return { ...state, contacts };
}

export function contactStateReducer(state = initialState, action: StoreAction): ContactState {
  switch (action.type) {
    case UPDATE_CONTACTS: {
      // A missing list changes nothing, but an empty one with `refreshed` means that there are no
      // friends, and removes them.
      if (!action.contacts) return state;
      const now = currentTime();
      // The old friends go before the merge, so returning ones start with a new record, without
      // fields such as `interactTime`. The user and chat contacts are spared.
      const known = action.refreshed ? state.contacts.filterNot(isMereFriend) : state.contacts;
      return { ...state, contacts: mergeProfiles(known, action.contacts, { updateTime: now }), lastUpdateTime: now };
    }
    case UPDATE_PHONE_BOOK_CONTACTS:
      return action.contacts ? updatePhoneBook(state, action.contacts) : state;
    case SET_LAST_SYNC_TIME:
      return action.time === state.lastSyncTime ? state : { ...state, lastSyncTime: action.time, lastUpdateTime: currentTime() };
    case CLEAR_CONTACTS:
      // The phone book, the lists, the matches and their tokens stay.
      return { ...state, contacts: Map(), lastUpdateTime: currentTime() };
    case INTERACT_CONTACTS: {
      if (!action.ids?.length) return state;
      const now = currentTime();
      // An unknown id gets a record here, with no more than the id and the two times.
      const met = action.ids.map((id) => ({ id, interactTime: now }));
      return { ...state, contacts: mergeProfiles(state.contacts, met, { updateTime: now }), lastUpdateTime: now };
    }
    case UPDATE_FRIEND_SUGGESTIONS:
      return {
        ...addPage(state, 'friendSuggestionIds', action, { updateTime: currentTime() }),
        suggestionNextToken: action.nextToken,
      };
    case REMOVE_FRIEND_SUGGESTIONS: {
      // Without ids the set is empty, nothing is filtered out and the state stays the same.
      const removed = new Set(action.ids);
      const friendSuggestionIds = state.friendSuggestionIds.filterNot((id) => removed.has(id));
      return friendSuggestionIds.size === state.friendSuggestionIds.size ? state : { ...state, friendSuggestionIds };
    }
    case UPDATE_EXPLORED_FRIENDS:
      // Passes no new time, unlike the other lists: known people keep their age, and new ones get
      // the current time in `mergeContact`.
      return { ...addPage(state, 'exploredFriendIds', action), exploredFriendNextToken: action.nextToken };
    case UPDATE_AROUND_FRIENDS:
      return {
        ...addPage(state, 'aroundFriendIds', action, { updateTime: currentTime() }),
        aroundFriendNextToken: action.nextToken,
      };
    case UPDATE_MATCHED_FRIENDS:
      return addMatches(state, action);
    case SET_CONTACT_STATUS:
      return changeStatus(state, action.contactIds, action.status);
    case UPDATE_PROFILE:
      return action.profile ? updateOwnProfile(state, action.profile) : state;
    case ADD_POSTS:
      return action.feeds ? addPostOwners(state, action.feeds) : state;
    case RESET_GLOBAL:
      return { ...initialState, lastUpdateTime: currentTime() };
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      // Actions of other parts of the store arrive here too, and must not produce a new state.
      return state;
  }
}

interface StoredContacts {
  lastSyncTime?: number;
  contacts?: Record<string, Contact>;
}

export function toJs({ lastSyncTime, contacts }: ContactState): StoredContacts {
  // The map becomes a plain object with ids as keys, which can be written as JSON. The records
  // themselves aren't copied, so the result must not be changed.
  return { lastSyncTime, contacts: contacts.toObject() };
}

export function fromJs({ lastSyncTime = 0, contacts }: StoredContacts): ContactState {
  // Everything but these two values starts empty, so lists and matches have to be loaded again.
  return { ...initialState, lastSyncTime, contacts: restoreRecords(contacts) };
}
