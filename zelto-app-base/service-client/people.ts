import type { PeoplePage, PeopleRequest } from 'common-components/registries';
import type { Gender } from 'zelto-app-base/model/domain';
import type { PagingToken, Profile, SyncContactEntry } from 'zelto-app-base/people/state';
import type { ServiceSettings } from 'zelto-app-base/settings/state';
import { endpoint, idField, idsField, ifGiven, ifSet, noFields, payload, payloads, wholeBody } from './endpoint';
import { paths } from './paths';

/** The signed-in user's own profile. Further profile fields come along. */
export interface AccountInfo extends Omit<Profile, 'name' | 'avatarUrl' | 'permissions' | 'role'> {
  name?: { content?: string };
  avatarUrl?: { content?: string };
  role?: string;
  roles?: string[];
  /** Status by permission name. */
  permissions?: Record<string, string>;
}

interface AccountChanges {
  name?: string;
  avatarMediaCode?: string;
  sex?: Gender;
  /** 1 for each gender that the user is interested in, else 0. */
  interests?: Record<Gender, 0 | 1>;
  /** Year, month and day. */
  dateOfBirth?: string;
}

export const getAccountInfo = endpoint(paths.getAccountInfo, noFields, wholeBody<AccountInfo>);
export const updateAccountInfo = endpoint(
  paths.updateAccountInfo,
  ({ name, avatarMediaCode, sex, interests, dateOfBirth }: AccountChanges) => ({
    name: ifSet(name),
    avatarMediaCode: ifSet(avatarMediaCode),
    sex: ifSet(sex),
    interests: ifSet(interests),
    dateOfBirth: ifSet(dateOfBirth),
  }),
  wholeBody<AccountInfo>,
);

export const getSettings = endpoint(paths.getSettings, noFields, wholeBody<ServiceSettings>);
export const changeSettings = endpoint(paths.changeSettings, ({ exploreConnect, chat }: ServiceSettings) => ({
  exploreConnect: ifSet(exploreConnect),
  chat: ifSet(chat),
}));

interface Presence {
  status?: string;
  location?: { lat: number; lng: number };
  aroundConnect?: boolean | null;
}

export const keepActive = endpoint(
  paths.keepActive,
  ({ status, location, aroundConnect }: Presence) => ({
    status: ifSet(status),
    location: ifSet(location),
    aroundConnect: ifGiven(aroundConnect),
  }),
  payload,
);

export const getUserProfile = endpoint(
  paths.getUserProfile,
  ({ id, ids }: { id?: string; ids?: string[] }) => ({ ids: id ? [...(ids ?? []), id] : ids }),
  payloads<Profile>,
);
export const syncContacts = endpoint(paths.syncContacts, (contacts: SyncContactEntry[]) => ({ contacts }));

const peoplePage = ({ id, size, nextToken }: PeopleRequest) => ({ id, size, nextToken });

/** Without an id, each of these lists is the signed-in user's own. */
export const getFriends = endpoint(paths.getFriends, peoplePage, payload<PeoplePage>);
export const getMutualFriends = endpoint(paths.getMutualFriends, peoplePage, payload<PeoplePage>);
export const getFollowers = endpoint(paths.getFollowers, peoplePage, payload<PeoplePage>);
export const getFollowings = endpoint(paths.getFollowings, peoplePage, payload<PeoplePage>);

const page = ({ size, nextToken }: Omit<PeopleRequest, 'id'>) => ({ size, nextToken });

export const getFriendSuggestions = endpoint(paths.getFriendSuggestions, page, payload<PeoplePage>);
export const exploreFriends = endpoint(paths.exploreFriends, page, payload<PeoplePage>);
export const exploreAroundFriends = endpoint(paths.exploreAroundFriends, page, payload<PeoplePage>);

interface MatchPage {
  /** With the time of the match in ISO 8601. */
  matches?: { profile: Profile; createdTime?: string }[];
  nextToken?: PagingToken;
}

export const getMatchedFriendList = endpoint(paths.getMatchedFriendList, page, payload<MatchPage>);

export const ignoreSuggestedFriend = endpoint(paths.ignoreSuggestedFriend, idsField);
export const requestMatchFriend = endpoint(paths.requestMatchFriend, idField);
export const skipExploredFriend = endpoint(paths.skipExploredFriend, idField);
export const getAcquaintances = endpoint(paths.getAcquaintances, noFields, payload);

export const setFollowUser = endpoint(
  paths.setFollowUser,
  (id: string, following = true) => ({ id, following }),
  payload<Profile>,
);
export const blockUsers = endpoint(paths.blockUsers, idsField);
export const unblockUsers = endpoint(paths.unblockUsers, idsField);

const setPeoplePage = ({ id, size, nextToken }: PeopleRequest) => ({
  id: ifSet(id),
  size: ifSet(size),
  nextToken: ifSet(nextToken),
});

export const getChatContactList = endpoint(paths.getChatContactList, setPeoplePage, payload<PeoplePage>);
export const removeChatContacts = endpoint(paths.removeChatContacts, idsField);
export const getBlockedList = endpoint(paths.getBlockedList, setPeoplePage, payload<PeoplePage>);
