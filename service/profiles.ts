/*
 * Builds what the app is told about a person, in three sizes that extend each other: `owner` for
 * posts and comments, `profile` for other people, and `account` for the caller. Relations, counts
 * and age are worked out for each call from the stored data, as seen by the caller, so two callers
 * can get different replies about the same person.
 */
import * as domain from 'zelto-app-base/model/domain';
import { type Call, isoTime, OWN_ADDRESS } from './endpoint';
import type { User } from './records';
import { isBlocked, isChatContact, isConnected, isFollowing, isFriend, knownPeople, relation } from './relations';

/**
 * Posts younger than this are the `aliveCount` in a profile.
 */
const RECENT = 3 * domain.TIME_DAY;

/** All permissions. In replies, missing ones are left out, not "denied". */
export const PERMISSIONS = Object.entries(domain).flatMap(([name, value]) =>
  name.startsWith('USER_PERMISSION_') && typeof value === 'string' ? value : [],
);

export const grant = (permissions: string[]) => Object.fromEntries(permissions.map((name) => [name, 'authorized']));

/**
 * A `lastOnline` of 0 is left out rather than sent as a date in 1970.
 */
const onlineStatus = ({ online, lastOnline }: User) => ({
  status: online ? 'online' : 'offline',
  lastOnline: lastOnline ? isoTime(lastOnline) : undefined,
});

function ageInYears(dateOfBirth: string): number {
  const born = new Date(dateOfBirth);
  const now = new Date();
  const birthdayIsAhead =
    now.getMonth() < born.getMonth() || (now.getMonth() === born.getMonth() && now.getDate() < born.getDate());
  // Somebody born on 20 May 2000 is 24 - 1 = 23 on 19 May 2024, and 24 a day later. Those born on
  // 29 February turn a year older on 1 March in common years.
  return now.getFullYear() - born.getFullYear() - (birthdayIsAhead ? 1 : 0);
}

/** The few fields that are sent with a post or comment. */
export const owner = ({ data, user }: Call, ownerId: string) => {
  // The id must belong to an existing user; otherwise reading the name below throws.
  const person = data.users.get(ownerId)!;
  return {
    id: ownerId,
    name: person.name,
    revision: person.revision,
    isFriend: isFriend(data, user.id, ownerId),
    connect: isConnected(data, user.id, ownerId),
    following: isFollowing(data, user.id, ownerId),
    onlineStatus: onlineStatus(person),
  };
};

export function profile(call: Call, person: User) {
  const { data, user } = call;
  const { id } = person;
  // the same people as in the lists behind these numbers
  const people = knownPeople(data).filter((each) => !isBlocked(data, user.id, each.id));
  // Counted among the people whom the caller can see. `mutualCount` then takes those of them who
  // are also the caller's friends.
  const friends = people.filter((each) => isFriend(data, id, each.id));
  const posts = [...data.posts.values()].filter((post) => post.ownerId === id && !post.removed);
  const friend = isFriend(data, user.id, id);
  const contact = isChatContact(data, user.id, id);
  // Covers people who have only chatted with the caller, through `isChatContact`, and those who
  // follow each other. Friendship takes precedence in `relationship`. The separate check of
  // `isConnected` still counts after the caller has removed a chat contact.
  const acquainted = contact || isConnected(data, user.id, id);
  return {
    ...owner(call, id),
    sex: person.sex,
    interests: person.interests,
    dateOfBirth: person.dateOfBirth,
    age: person.dateOfBirth ? ageInYears(person.dateOfBirth) : undefined,
    phoneNumber: friend || id === user.id ? person.phoneNumber : undefined,
    relationship: friend ? 'friend' : acquainted ? 'acquaintance' : undefined,
    isChatContact: contact,
    blocking: Boolean(relation(data, user.id, id).blocks),
    blocked: Boolean(relation(data, id, user.id).blocks),
    auditLevel: 'good',
    friendStat: {
      totalCount: friends.length,
      mutualCount: friends.filter((each) => isFriend(data, user.id, each.id)).length,
    },
    followerStat: { totalCount: people.filter((each) => isFollowing(data, each.id, id)).length },
    feedStat: {
      totalCount: posts.length,
      aliveCount: posts.filter(({ createdTime }) => Date.now() - createdTime < RECENT).length,
    },
  };
}

/** The caller's own profile. In this reply, name and picture are objects, and missing until they are set. */
export function account(call: Call) {
  const { user } = call;
  const { name, avatarCode, phoneNumber, revision, roles } = user;
  // The fields after the spread replace those of `profile`, so their order matters: placed first,
  // the name object would be overwritten by the plain string. The avatar's URL contains the
  // revision, so a new picture gets a new URL.
  return {
    ...profile(call, user),
    name: name ? { content: name } : undefined,
    avatarUrl: avatarCode ? { content: `${OWN_ADDRESS}/user/${user.id}/avatar?t=${revision}` } : undefined,
    avatarMediaCode: avatarCode,
    anonymous: !phoneNumber,
    phoneNumber,
    role: roles[0],
    roles,
    permissions: grant(PERMISSIONS.filter((name) => !user.denied?.has(name))),
  };
}
