/*
 * Calls about the signed-in user's account, settings and presence, and about other people:
 * profiles, friends, followers, suggestions, matches, contacts and blocking. Each is built by
 * `endpoint` from a path, a function that shapes the request and often one that reads the answer.
 * Calls with the same request share a shaper such as `listOfUser`, `paging` or `ownList`, so a
 * change to one of these affects all its lists. Long lists come in pages linked by `nextToken`.
 */
import type { Gender } from 'zelto-app-base/model/domain';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { Profile, SyncContactEntry } from 'zelto-app-base/people/state';
import type { ServiceSettings } from 'zelto-app-base/settings/state';
import { endpoint, fields, idField, idsField, ifSet, noFields, payload, payloads, wholeBody } from './endpoint';
import { paths } from './paths';
import { KeepaliveRequest, PatientRequest } from './request';

/** The signed-in user's own profile. Other profile fields are included. */
export interface AccountInfo extends Omit<Profile, 'name' | 'avatarUrl' | 'permissions' | 'role'> {
  /**
   * Wrapped in an object here, but plain text in `AccountChanges`, so it must be unwrapped before
   * it is sent back. That is why `Profile`'s own field is omitted above.
   */
  name?: { content?: string };
  avatarUrl?: { content?: string };
  role?: string;
  roles?: string[];
  /** Status of each permission, by name. */
  permissions?: Record<string, string>;
}

interface AccountChanges {
  name?: string;
  /**
   * The picture is changed by its media code, although the account is read with an address in
   * `avatarUrl`.
   */
  avatarMediaCode?: string;
  sex?: Gender;
  /** 1 for each gender that the user is interested in, otherwise 0. */
  interests?: Record<Gender, 0 | 1>;
  /** As year, month and day. */
  dateOfBirth?: string;
}

/** Patient, because signing in and the user's permissions depend on it. */
export const getAccountInfo = endpoint(paths.getAccountInfo, noFields, wholeBody<AccountInfo>, PatientRequest);
/**
 * Answers with the account in the same form as `getAccountInfo`.
 */
export const updateAccountInfo = endpoint(
  paths.updateAccountInfo,
  fields<AccountChanges>('name?', 'avatarMediaCode?', 'sex?', 'interests?', 'dateOfBirth?'),
  wholeBody<AccountInfo>,
);

export const getSettings = endpoint(paths.getSettings, noFields, wholeBody<ServiceSettings>);
export const changeSettings = endpoint(
  paths.changeSettings,
  fields<ServiceSettings>('exploreConnect?', 'chat?'),
  wholeBody,
  PatientRequest,
);

interface Presence {
  status?: string;
  /** The phone's position, if known. */
  location?: { lat: number; lng: number };
  aroundConnect?: boolean | null;
}

/**
 * A null `aroundConnect` becomes undefined, but false is kept. Using `||` instead of `??` would
 * lose the user's choice to turn it off.
 */
export const keepActive = endpoint(
  paths.keepActive,
  ({ status, location, aroundConnect }: Presence) => ({
    status: ifSet(status),
    location: ifSet(location),
    aroundConnect: aroundConnect ?? undefined,
  }),
  payload,
  KeepaliveRequest,
);

/**
 * Takes one id, several or both: `ids` ['a', 'b'] with `id` 'c' requests ['a', 'b', 'c'].
 * Duplicates are not removed, and without `id` the list is passed on unchanged, even if it is
 * undefined.
 */
export const getUserProfile = endpoint(
  paths.getUserProfile,
  ({ id, ids }: { id?: string; ids?: string[] }) => ({ ids: id ? [...(ids ?? []), id] : ids }),
  payloads<Profile>,
);
export const syncContacts = endpoint(paths.syncContacts, (contacts: SyncContactEntry[]) => ({ contacts }));

export interface PeopleRequest {
  /** Without it, returns the signed-in user's own list. */
  id?: string;
  size?: number;
  nextToken?: PagingToken;
}

export interface PeoplePage {
  /** Length of the whole list. */
  size?: number;
  profiles?: Profile[];
  nextToken?: PagingToken;
}

const listOfUser = fields<PeopleRequest>('id', 'size', 'nextToken');

/**
 * This call and the next three must keep the same request and page types, because `PeopleList`
 * takes its parameters from this one and stands for all four.
 */
export const getFriends = endpoint(paths.getFriends, listOfUser, payload<PeoplePage>);
export const getMutualFriends = endpoint(paths.getMutualFriends, listOfUser, payload<PeoplePage>);
export const getFollowers = endpoint(paths.getFollowers, listOfUser, payload<PeoplePage>);
export const getFollowings = endpoint(paths.getFollowings, listOfUser, payload<PeoplePage>);

/** The type shared by these four calls. */
export type PeopleList = (...request: Parameters<typeof getFriends>) => Promise<PeoplePage | undefined>;

/**
 * Has no `id`, so these lists can't be requested for another user.
 */
const paging = fields<Omit<PeopleRequest, 'id'>>('size', 'nextToken');

export const getFriendSuggestions = endpoint(paths.getFriendSuggestions, paging, payload<PeoplePage>);
export const exploreFriends = endpoint(paths.exploreFriends, paging, payload<PeoplePage>);
export const exploreAroundFriends = endpoint(paths.exploreAroundFriends, paging, payload<PeoplePage>);

interface MatchPage {
  /** Includes the time of each match in ISO 8601. */
  matches?: { profile: Profile; createdTime?: string }[];
  nextToken?: PagingToken;
}

/**
 * Each entry wraps the profile together with the time of the match, so these pages can't be read
 * as a `PeoplePage`.
 */
export const getMatchedFriendList = endpoint(paths.getMatchedFriendList, paging, payload<MatchPage>);

export const ignoreSuggestedFriend = endpoint(paths.ignoreSuggestedFriend, idsField, undefined, PatientRequest);
export const requestMatchFriend = endpoint(paths.requestMatchFriend, idField);
export const skipExploredFriend = endpoint(paths.skipExploredFriend, idField);
export const getAcquaintances = endpoint(paths.getAcquaintances, noFields, payload);

/**
 * Follows by default; passing false as `following` ends it. The answer carries a profile.
 */
export const setFollowUser = endpoint(
  paths.setFollowUser,
  (id: string, following = true) => ({ id, following }),
  payload<Profile>,
);
export const blockUsers = endpoint(paths.blockUsers, idsField);
export const unblockUsers = endpoint(paths.unblockUsers, idsField);

const ownList = fields<PeopleRequest>('id?', 'size?', 'nextToken?');

export const getChatContactList = endpoint(paths.getChatContactList, ownList, payload<PeoplePage>);
export const removeChatContacts = endpoint(paths.removeChatContacts, idsField);
export const getBlockedList = endpoint(paths.getBlockedList, ownList, payload<PeoplePage>);
