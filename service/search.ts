/*
 * Searches people by name and posts by text, tolerating missing accents and incomplete words. Each
 * filter leads to a list of candidates in a preferred order, which `findClosest` then sorts by how
 * well they match. Since that sort is stable, the preference decides between equal matches.
 * Blocked people and invisible posts are left out only when the page is cut. The list is computed
 * anew for each page.
 */
import { randomUUID } from 'node:crypto';
import { partition } from 'es-toolkit';
import { isVisible, plainText } from './contents';
import { type Call, type Endpoints, payload } from './endpoint';
import { page } from './paging';
import { postReply, textOf } from './posts';
import { profile } from './profiles';
import type { Post, User } from './records';
import { isBlocked, isFriend, knownPeople } from './relations';

/** The words of a text, each preceded by a space. */
const wordsOf = (text: string) =>
  text
    .normalize('NFC')
    .toLowerCase()
    .split(/[\s\p{P}]+/u)
    .map((word) => word && ` ${word}`)
    .join('');

/** NFD separates all accents from their letters, except for đ. */
const withoutAccents = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('đ', 'd');

/** How well a text matches a search: 0 is an exact match with accents, higher numbers are worse, and -1 is no match. */
function distance(hint: string, text: string, isName = false): number {
  // The space before each word ties a match to the start of a word: "Phở, bò" becomes " phở bò",
  // which contains " ph" but not " hở".
  const [asked, found] = [wordsOf(hint), wordsOf(text)];
  // A hint of only spaces or punctuation would otherwise be contained in any text and match
  // everything.
  if (!asked) return -1;
  const [plainAsked, plainFound] = [withoutAccents(asked), withoutAccents(found)];
  const words = plainAsked.trim().split(' ');
  // The tests run from strict to loose, and the index of the first that holds is the distance.
  // Against "phở bò", "ph" gives 1 as the beginning of a word and "pho" gives 2 as a whole word
  // without accents. For the name "Nguyễn", "guye" gives 5.
  return [
    `${found} `.includes(`${asked} `),
    found.includes(asked),
    `${plainFound} `.includes(`${plainAsked} `),
    plainFound.includes(plainAsked),
    // some scripts have no spaces between words
    words.every((word) => plainFound.includes(/^[a-z\d]/.test(word) ? ` ${word}` : word)),
    isName && words.every((word) => word.length > 2 && plainFound.includes(word)),
  ].indexOf(true);
}

/** The best matches first. Equal matches keep their order. */
const findClosest = <Item>(items: Item[], measure: (item: Item) => number): Item[] =>
  items
    .map((item) => ({ item, distance: measure(item) }))
    .filter(({ distance }) => distance >= 0)
    .sort((one, other) => one.distance - other.distance)
    .map(({ item }) => item);

interface SearchRequest {
  hint: string;
  filters: ('user' | 'feed')[];
  searchId?: string;
  nextToken?: string;
}

function findPeople({ data, user, request }: Call<SearchRequest>): User[] {
  // Being a friend only breaks ties: a closer match among the others still comes before a friend.
  const [friends, others] = partition(knownPeople(data), ({ id }) => isFriend(data, user.id, id));
  // A user without a name is compared as an empty text, which matches no hint.
  return findClosest([...friends, ...others], ({ name = '' }) => distance(request.hint, name, true));
}

function findPosts({ data, request }: Call<SearchRequest>): Post[] {
  // Newest first, so posts that match equally well appear in that order.
  const latestFirst = [...data.posts.values()].sort((one, other) => other.createdTime - one.createdTime);
  return findClosest(latestFirst, (post) => distance(request.hint, plainText(textOf(post))));
}

const PAGE_SIZE = 10;

export const searchEndpoints = {
  searchContent(call: Call<SearchRequest>) {
    const { data, user, request } = call;
    const { filters, searchId = randomUUID(), nextToken: token } = request;
    function answer<Item extends { id: string }>(
      found: Item[],
      isShown: (item: Item) => boolean,
      reply: (item: Item) => unknown,
    ) {
      // `found` is passed unfiltered together with `isShown`, so an item hidden since the last
      // page can still mark where to continue.
      const { items, nextToken } = page(found, { size: PAGE_SIZE, nextToken: token }, isShown);
      // Counts just what the caller may see, so the total can shrink between pages.
      return { searchId, totalSize: found.filter(isShown).length, nextToken, objects: items.map(reply) };
    }
    // The results come in the order of the requested filters.
    const results = filters.map((filter) =>
      filter === 'user'
        ? answer(
            findPeople(call),
            ({ id }) => !isBlocked(data, user.id, id),
            (person) => profile(call, person),
          )
        : answer(
            findPosts(call),
            (post) => isVisible(call, post),
            (post) => postReply(call, post),
          ),
    );
    return payload({ results });
  },
} satisfies Endpoints;
