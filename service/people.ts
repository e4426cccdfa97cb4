/*
 * Answers the app's requests about people: their profiles, the lists of friends, followers,
 * suggestions and chat contacts, and the caller's follows and blocks. Lists go through
 * `peoplePage`, which combines a test for the list with the block check, except the list of
 * blocked people, which that check would empty. Changes end in `relate`, which writes the relation
 * from the caller to the other person and leaves the opposite direction alone.
 */
import { type Call, type Endpoints, payload, payloads, Refusal } from './endpoint';
import { notify } from './notifications';
import { page, type PageRequest } from './paging';
import { profile } from './profiles';
import type { User } from './records';
import { isBlocked, isChatContact, isFollowing, isFriend, knownPeople, relate, relation } from './relations';

function findPerson({ data }: Call, id: string): User {
  const person = data.users.get(id);
  if (!person) throw new Refusal(`There is no user ${id}.`);
  return person;
}

/** A page of the people for whom `belongs` is true, without those who have blocked the caller or are blocked. */
function peoplePage(call: Call<PageRequest>, belongs: (person: User) => boolean, people = knownPeople(call.data)) {
  // Used for both the page and the size, so that the size counts the people of all pages by the
  // same rule.
  const isListed = (person: User) => !isBlocked(call.data, call.user.id, person.id) && belongs(person);
  const { items, nextToken } = page(people, call.request, isListed);
  return { size: people.filter(isListed).length, profiles: items.map((person) => profile(call, person)), nextToken };
}

/** One of the lists on a user's page. Without an id, it is that of the caller. */
const peopleOf =
  (belongs: (call: Call, ownerId: string, person: User) => boolean) => (call: Call<PageRequest & { id?: string }>) =>
    payload(peoplePage(call, (person) => belongs(call, call.request.id ?? call.user.id, person)));

const noPeople = () => payload({ profiles: [], nextToken: null });

/**
 * `relate` merges the change into the stored relation, so its other flags stay. An id given twice
 * has no further effect.
 */
function changeEach({ data, user, request }: Call<{ ids: string[] }>, change: Parameters<typeof relate>[3]): void {
  for (const id of request.ids) relate(data, user.id, id, change);
}

export const peopleEndpoints = {
  getUserProfile: (call: Call<{ ids: string[] }>) =>
    payloads(call.request.ids, (id) => {
      // An unknown id gives undefined here, while `findPerson` would throw.
      const person = call.data.users.get(id);
      return person && profile(call, person);
    }),

  getFriends: peopleOf(({ data }, ownerId, { id }) => isFriend(data, ownerId, id)),
  getMutualFriends: peopleOf(({ data, user }, ownerId, { id }) => isFriend(data, ownerId, id) && isFriend(data, user.id, id)),
  getFollowers: peopleOf(({ data }, ownerId, { id }) => isFollowing(data, id, ownerId)),
  getFollowings: peopleOf(({ data }, ownerId, { id }) => isFollowing(data, ownerId, id)),

  /** People with the most mutual friends first. */
  getFriendSuggestions(call: Call<PageRequest>) {
    const { data, user } = call;
    const friends = knownPeople(data).filter(({ id }) => isFriend(data, user.id, id));
    const countMutual = ({ id }: User) => friends.filter((friend) => isFriend(data, id, friend.id)).length;
    // With friends A, B and C, somebody befriended with B and C counts 2 and comes before somebody
    // who knows only A. Equal counts keep the order of `data.users`. Sorting in place is harmless,
    // since `knownPeople` returns a new array.
    const people = knownPeople(data).sort((one, other) => countMutual(other) - countMutual(one));
    const isSuggested = ({ id }: User) => {
      // This is the caller's side only, so people who follow the caller without being followed
      // back can still be suggested.
      const { friend, follows, suggestionIgnored } = relation(data, user.id, id);
      return id !== user.id && !friend && !follows && !suggestionIgnored;
    };
    return payload(peoplePage(call, isSuggested, people));
  },
  ignoreSuggestedFriend: (call: Call<{ ids: string[] }>) => changeEach(call, { suggestionIgnored: true }),

  getChatContactList: (call: Call<PageRequest>) =>
    payload(peoplePage(call, ({ id }) => isChatContact(call.data, call.user.id, id))),
  // The flag outweighs friendship in `isChatContact`, but the friendship itself stays. As `circle`
  // uses the same test, the caller also stops getting these people's online status.
  removeChatContacts: (call: Call<{ ids: string[] }>) => changeEach(call, { chatContactRemoved: true }),

  setFollowUser(call: Call<{ id: string; following?: boolean }>) {
    const { data, user, request } = call;
    const person = findPerson(call, request.id);
    // Only an explicit false unfollows; a missing value means to follow.
    const follows = request.following !== false;
    // Must be read before `relate`, after which `isFollowing` would be true for every follow and
    // nobody would be notified. Following again sends nothing.
    const isNew = follows && !isFollowing(data, user.id, person.id);
    relate(data, user.id, person.id, { follows });
    if (isNew) notify(call, person.id, { type: 'follow' });
    return payload(profile(call, person));
  },

  // One direction is enough to hide both people from each other, as `isBlocked` looks at both.
  // Friendship and follows are kept and count again after unblocking.
  blockUsers: (call: Call<{ ids: string[] }>) => changeEach(call, { blocks: true }),
  // Withdraws only the caller's own block. If the other person has blocked the caller too, they
  // stay hidden from each other.
  unblockUsers: (call: Call<{ ids: string[] }>) => changeEach(call, { blocks: false }),
  getBlockedList(call: Call<PageRequest>) {
    const { data, user, request } = call;
    // Lists only the caller's own blocks, so it doesn't reveal who has blocked the caller.
    const isListed = ({ id }: User) => Boolean(relation(data, user.id, id).blocks);
    const { items, nextToken } = page(knownPeople(data), request, isListed);
    return payload({ profiles: items.map((person) => profile(call, person)), nextToken });
  },

  // the app has no screen for meeting strangers, but it requests these lists, so they are empty
  exploreFriends: noPeople,
  exploreAroundFriends: noPeople,
  getAcquaintances: noPeople,
  getMatchedFriendList: () => payload({ matches: [], nextToken: null }),
  requestMatchFriend: () => undefined,
  skipExploredFriend: () => undefined,
} satisfies Endpoints;
