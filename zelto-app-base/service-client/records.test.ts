/*
 * Checks that damaged records from the service or from storage neither stop the app nor take valid
 * records with them. Most tests make the local service answer a path with a prepared body, run the
 * normal load operation and then read the store. The others call the search endpoint, the
 * converters of the stored slices or `keepReadable` directly. All share one local service and one
 * store, and nothing here resets the store between tests, so new tests should use ids of their own
 * where leftovers would matter.
 */
import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { selectPages } from 'zelto-app-base/feed/selectors';
import { HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import { refreshNotificationList } from 'zelto-app-base/notifications/operations';
import { getFriendSuggestions, getMatchedFriends } from 'zelto-app-base/people/operations';
import { findSlice, RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import type { Converters } from 'zelto-app-base/store/types';
import { paths } from './paths';
import * as service from './posts';
import { keepReadable } from './records';

const local = await startServiceForLan();
const { dispatch, getState } = store;

/** One valid record among several invalid ones. */
const among = (fields: object = {}) => [null, { title: 'Không tên' }, { id: null }, { id: 7 }, { id: 'a', ...fields }];

// Each row gives a name, a path, the faulty body, the operation that loads it and two lists to
// read afterwards. Where `among` is nested, the second list shows that inner records are filtered
// as well. People have only one list, so a constant ['a'] fills the second place and the same
// expectation fits.
it.each([
  [
    'posts',
    paths.getPostList,
    { payload: { feeds: among({ activities: among(), highlightReplys: { comments: among() } }) } },
    () => dispatch(loadPosts()),
    () => [selectPages(getState())?.get(HOME_PAGE_ID)?.feeds, getState().postInfoState.postInfos.get('a')?.activities],
  ],
  [
    'comments',
    paths.getCommentList,
    { payload: { comments: among({ highlightReplys: { comments: among() } }) } },
    () => dispatch(loadComments({ threadId: 'p' })),
    () => [getState().threadState.threads.get('p')?.commentIds, getState().threadState.threads.get('a')?.commentIds],
  ],
  [
    'notifications',
    paths.getNotificationList,
    { notifies: among() },
    () => dispatch(refreshNotificationList()),
    () => [getState().notificationState.notificationIds, getState().notificationState.notifications.keySeq()],
  ],
  [
    'people',
    paths.getFriendSuggestions,
    { payload: { profiles: among() } },
    () => dispatch(getFriendSuggestions()),
    () => [getState().contactState.friendSuggestionIds, ['a']],
  ],
])('removes records without a valid id from a page of %s', async (_, path, body, load, read) => {
  // Must come before the load, which would otherwise get the service's normal answer.
  local.fault({ path, body });
  await load();
  // The lists hold either ids or whole records. A text has no `id` property, so it falls back to
  // itself. A null left in a list would throw here and fail the test too.
  const ids = read().map((list) => Array.from(list as Iterable<unknown>, (item) => (item as { id?: string }).id ?? item));
  expect(ids).toEqual([['a'], ['a']]);
});

/** A valid record after one whose lists are null. */
const afterEmptied = (...lists: string[]) => [
  { id: 'emptied', ...Object.fromEntries(lists.map((name) => [name, null])) },
  { id: 'valid' },
];

// The damaged record comes first, so an exception while reading it would also lose the valid one
// behind it. The matches start with a null profile in addition.
it.each([
  [
    'conversations',
    paths.getConversationList,
    { payload: { conversations: afterEmptied('members', 'topics', 'attachments', 'managers', 'settings') } },
    () => dispatch(getConversationList()),
    () => getState().conversationState!.conversations,
  ],
  [
    'matches',
    paths.getMatchedFriendList,
    { payload: { matches: [{ profile: null }, ...afterEmptied('interests').map((profile) => ({ profile }))] } },
    () => dispatch(getMatchedFriends()),
    () => getState().contactState.matchedFriends,
  ],
  [
    'posts',
    paths.getPostList,
    { payload: { feeds: afterEmptied('attachments', 'activities', 'topic', 'highlightReplys', 'reactions', 'owner') } },
    () => dispatch(loadPosts({ refreshed: true })),
    () => getState().postInfoState.postInfos,
  ],
])('loads all %s even if the lists of one are null', async (_, path, body, load, read) => {
  local.fault({ path, body });
  await load();
  // The record with the null lists has to survive as well; dropping it would hide content that is
  // otherwise readable.
  expect([read().has('emptied'), read().has('valid')]).toEqual([true, true]);
});

it('removes fields of the wrong type from posts', async () => {
  // `title` is a number and `heat` a text, so both must go, while the correct `description` stays.
  const post = { id: 'typed', title: 5, description: 'Phở', heat: 'NaN' };
  local.fault({ path: paths.getPostList, body: { payload: { feeds: [post] } } });
  await dispatch(loadPosts());
  const { title, description, heat } = getState().postInfoState.postInfos.get('typed')!;
  expect([title, description, heat]).toEqual([undefined, 'Phở', undefined]);
});

it('shortens names without end, but not what people write', async () => {
  // Four characters repeated 50,000 times make 200,000, far above the 4000 that are left of a
  // name.
  const long = 'dài '.repeat(50_000);
  local.fault({
    path: paths.getPostList,
    body: { payload: { feeds: [{ id: 'long', description: long, owner: { id: 'o', name: long } }] } },
  });
  await dispatch(loadPosts());
  const { description, owner } = getState().postInfoState.postInfos.get('long')!;
  expect([description?.length, owner?.name?.length]).toEqual([long.length, 4000]);
});

it('keeps a post whose lists are invalid or far too long', async () => {
  // Even positions hold distinct texts and odd ones repeat 'LOVE'. The first ten entries therefore
  // contain six different values, which are exactly the ones expected below, in their original
  // order.
  const reactions = Array.from({ length: 50_000 }, (__, index) => (index % 2 ? 'LOVE' : `odd ${index}`));
  // An object with a `length` is not an array, but `Array.from` would accept it and try to create
  // a billion items.
  const odd = { id: 'odd', activities: { length: 1e9 }, topic: { id: 't', reactions } };
  local.fault({
    path: paths.getPostList,
    body: { payload: { feeds: [odd, { id: 'b', topic: { id: 't', reactions: { length: 1e9 } } }] } },
  });
  await dispatch(loadPosts());
  const posts = getState().postInfoState.postInfos;
  expect(posts.get('odd')).toMatchObject({ topic: { reactions: ['odd 0', 'LOVE', 'odd 2', 'odd 4', 'odd 6', 'odd 8'] } });
  // The invalid list is removed, but the post and its topic remain.
  expect(posts.get('b')?.topic?.reactions).toBeUndefined();
});

it('removes them from search results', async () => {
  local.fault({ path: paths.searchContent, body: { payload: { results: [null, { objects: among() }] } } });
  // Called without an operation or the store, so the result shows that the records are already
  // filtered when the endpoint returns. The null among the results has to disappear too.
  const { payload } = await service.searchContent('lan.test', { hint: 'a', filters: ['feed'] });
  expect(payload?.results).toEqual([{ objects: [{ id: 'a' }] }]);
});

it('removes stored records without an id, so that the app can start and sign out', () => {
  // The key is the text "undefined", under which a record without an id ends up in a plain object.
  const records = { undefined: { title: 'Không tên' }, a: { id: 'a', createdTimeMs: Date.now() } };
  const stored = {
    postInfoState: { postInfos: records },
    pageState: { pages: { [HOME_PAGE_ID]: { pageId: HOME_PAGE_ID, feeds: [null, 'a'], topicIdSet: [] } } },
    commentInfoState: { commentInfos: records },
    notificationState: { notifications: records, notificationIds: [null, 'a'] },
    contactState: { contacts: records },
  };
  // Uses each slice's own converter, so the data takes the same form as when the store is
  // restored.
  const read = (name: string, value: object) => (findSlice(name)!.stored as Converters).fromJs(value);
  const restored = Object.fromEntries(Object.entries(stored).map(([name, value]) => [name, read(name, value)]));
  dispatch({ type: RESTORE, restored });
  dispatch(trimPersistedData());
  const { postInfoState, pageState, notificationState } = getState();
  // One 'a' comes from the records and one from the list that refers to them. A leftover in either
  // would make the result longer.
  expect([...postInfoState.postInfos.keys(), ...pageState.pages.get(HOME_PAGE_ID)!.feeds]).toEqual(['a', 'a']);
  expect([...notificationState.notifications.keys(), ...notificationState.notificationIds]).toEqual(['a', 'a']);
  // Comments and contacts are not compared above. For them the test only requires that restoring,
  // trimming and resetting don't throw.
  expect(() => dispatch(resetGlobal())).not.toThrow();
});

it('drops endlessly nested data and keeps the records beside it', () => {
  // Builds an array nested 6000 levels deep from text, since a literal of that depth couldn't be
  // written by hand.
  const attachments = JSON.parse(`${'['.repeat(6000)}${']'.repeat(6000)}`);
  const { messages } = keepReadable({
    messages: [
      { id: 'a', text: 'Chào', attachments },
      { id: 'b', text: 'Alo' },
    ],
  });
  expect(messages.map(({ id, text }) => [id, text])).toEqual([
    ['a', 'Chào'],
    ['b', 'Alo'],
  ]);
  // `JSON.stringify` descends into every level, so deep nesting that was kept could exhaust the
  // stack here.
  expect(() => JSON.stringify(messages)).not.toThrow();
});
