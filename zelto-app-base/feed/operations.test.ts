/*
 * Runs the loading operations against a test service and checks both the requests that go out and
 * the pages that end up in the store. Most cases first queue special replies or start recording
 * requests, then dispatch operations and read the stored list. The order of the queued replies
 * matters, as each answers one request. Several cases overlap two operations on purpose, to fix
 * which of them wins.
 */
import { startServiceForLan } from 'service/testing';
import { describe, expect, it } from 'vitest';
import { getCommentList } from 'zelto-app-base/comments/threads/operations';
import { configs, setFeedWhiteList } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import type { PostInfo } from 'zelto-app-base/model/records';
import { deleteFeed, getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { Operation } from 'zelto-app-base/store/types';
import { getPostList, getTopicList, loadNextPosts, loadPosts } from './operations';
import { addPosts } from './state';

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * The home feed is stored under "~".
 */
const list = (pageId = '~') => getState().pageState.pages.get(pageId);

const reply = (body: object) => service.fault({ path: paths.getPostList, body });
const fail = () => service.fault({ path: paths.getPostList, status: 500 });

it('returns a page of posts, and nothing for an empty reply or a failure', async () => {
  reply({ payload: { feeds: [], nextToken: '', prevToken: 'back' } });
  reply({});
  fail();
  // Requested one after the other, so that each request meets the reply queued for it. An empty
  // token becomes null, the mark for the end, while a reply without a payload looks the same as a
  // failure.
  const pages = [await dispatch(getPostList({})), await dispatch(getPostList({})), await dispatch(getPostList({}))];
  expect(pages).toEqual([{ feeds: [], nextToken: null, prevToken: 'back' }, undefined, undefined]);
});

it.each<[string, Operation<unknown>]>([
  ['posts', getPostList({})],
  ['single posts', getPostInfos(['p'])],
  ['comments', getCommentList({ threadId: 'p' })],
])('returns %s only to the user who requested them, not to the next one', async (_name, operation) => {
  const late = dispatch(operation);
  // The session changes while the request is still running, so its result belongs to a user who is
  // no longer signed in.
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  expect(await late).toBeUndefined();
});

it('loads the pages of the home feed until its end', async () => {
  const asked = service.record(paths.getPostList);
  // Without a first page there is no token to continue from, so nothing is requested.
  await dispatch(loadNextPosts());
  expect(asked).toEqual([]);

  const loading = dispatch(loadPosts({ refreshed: true }));
  expect(list()?.loading).toBe(true);
  expect(await loading).toMatchObject({ feeds: expect.any(Array) });
  expect(list()).toMatchObject({ loading: false, nextToken: expect.any(String), feeds: { size: 20 } });
  expect(getState().contactState.contacts.get('minh')?.name).toBe('Trần Minh');

  // Pages 2 and 3 bring 20 and 5 more posts, 45 in all. The last round finds a null token and
  // sends nothing, which is why only three requests are counted.
  for (let page = 2; page <= 4; page += 1) await dispatch(loadNextPosts());
  expect(list()).toMatchObject({ loading: false, nextToken: null, feeds: { size: 45 } });
  expect(asked).toHaveLength(3);
});

it.each([
  [{}, '~', { sort: 'newsfeed' }],
  [{ pageId: 'hotest' }, 'hotest', { sort: 'hotest' }],
  [{ pageId: 'lan', sort: 'mentioned' }, 'lan/mentioned', { sort: 'mentioned', target: 'lan', targetType: 'user' }],
  [{ pageId: 'an-vat', targetType: 'topic' }, 'an-vat', { sort: 'latest', target: 'an-vat', targetType: 'topic' }],
] as const)('loads the list %j, stored as %s, with the request %j', async (query, pageId, request) => {
  // The latest sort adds nothing to the key, as in "an-vat", while others follow a slash, as in
  // "lan/mentioned".
  const asked = service.record(paths.getPostList);
  await dispatch(loadPosts(query));
  expect(asked[0]).toEqual({ categories: ['~'], size: 20, ...request });
  expect(list(pageId)?.feeds.size).toBeGreaterThan(0);
});

describe('a refresh', () => {
  const own = (id: string, fields: Partial<PostInfo>): PostInfo => ({ id, owner: { id: 'lan' }, ...fields });

  it('replaces the list but keeps the user’s own posts that the service may not list yet', async () => {
    const now = Date.now();
    // The limit is three minutes after publishing. The first post is 2:55 old and stays, with five
    // seconds to spare for a slow run; the second has just reached the limit, and the third has no
    // publishing time. One kept post and a page of 20 make the size of 21.
    const written = [
      own('published', { justPostTime: now - 3 * TIME_MIN + 5000 }),
      own('known', { justPostTime: now - 3 * TIME_MIN }),
      own('old', {}),
    ];
    dispatch(addPosts({ feeds: written }));
    await dispatch(loadPosts({ refreshed: true }));
    expect(written.map(({ id }) => list()?.feeds.has(id))).toEqual([true, false, false]);
    expect(list()?.feeds.size).toBe(21);
  });

  it('during the loading of a page decides where the list continues', async () => {
    await dispatch(loadPosts());
    const first = list()?.nextToken;
    // The delay lets the refresh finish first, so the second page arrives for a list that has been
    // replaced.
    service.fault({ path: paths.getPostList, delayMs: 200 });
    const next = dispatch(loadNextPosts());
    // Deleting a post shifts the pages of the service, so the refresh gets another token.
    // Otherwise the last check could not tell which of the two replies set it.
    await dispatch(deleteFeed('vop-1'));
    await dispatch(loadPosts({ refreshed: true }));
    const refreshed = list()?.nextToken;
    expect(refreshed).not.toBe(first);
    await next;
    expect(list()?.nextToken).toBe(refreshed);
  });

  it('does not bring back posts that were deleted meanwhile', async () => {
    await dispatch(loadPosts());
    // The service still lists the post while the deletion is delayed, so the refresh must leave it
    // out by itself.
    service.fault({ path: paths.deleteFeed, delayMs: 200 });
    const deletion = dispatch(deleteFeed('vop-1'));
    await dispatch(loadPosts({ refreshed: true }));
    expect(list()?.feeds.has('vop-1')).toBe(false);
    // Waits so that the deletion doesn't finish during a later case.
    await deletion;
  });
});

describe('a page without new posts', () => {
  const replyPage = (id: string, nextToken: string | null, fields?: object) =>
    reply({ payload: { feeds: [{ id, ...fields }], nextToken } });

  it('is followed by the next one until the end', async () => {
    // A post with such an attachment isn't listed, so its page counts as one without news although
    // its id is new.
    const local = { attachments: [{ url: 'data:image/png;base64,' }] };
    const asked = service.record(paths.getPostList) as { nextToken?: string }[];
    replyPage('a', '1');
    replyPage('b', '2', local);
    replyPage('a', '3');
    replyPage('c', '4');
    replyPage('a', null);
    await dispatch(loadPosts());
    await dispatch(loadNextPosts());
    // One call goes through the tokens 1, 2 and 3: b is dropped, a is already there, and c is the
    // first news. The search stops with token 4 left for the next call.
    expect(asked.map(({ nextToken }) => nextToken)).toEqual([undefined, '1', '2', '3']);
    expect(list()?.nextToken).toBe('4');
    await dispatch(loadNextPosts());
    expect(list()).toMatchObject({ nextToken: null, feeds: { size: 2 } });
  });

  it('ends the list when the service repeats its page tokens', async () => {
    // The tokens alternate between 0 and 1, and there are more replies than the search may use.
    for (let pages = 0; pages < 20; pages += 1) replyPage('a', `${pages % 2}`);
    const asked = service.record(paths.getPostList);
    await dispatch(loadPosts());
    await dispatch(loadNextPosts());
    expect(list()).toMatchObject({ loading: false, nextToken: null });
    // One request for the first page and five for the search, which then gives up and ends the
    // list.
    expect(asked).toHaveLength(6);
  });

  it('ends the list if it is empty or fails to load', async () => {
    replyPage('a', '1');
    fail();
    await dispatch(loadPosts());
    await dispatch(loadNextPosts());
    expect(list()).toMatchObject({ loading: false, nextToken: null });

    fail();
    await dispatch(loadPosts({ pageId: 'lan' }));
    // A failed first page leaves the token undefined instead of null, so the list can tell a
    // failure from its end.
    expect(list('lan')).toMatchObject({ loading: false, nextToken: undefined });
    reply({ payload: { feeds: [], nextToken: '1' } });
    await dispatch(loadPosts({ refreshed: true }));
    // The empty page ends the list in spite of its token, and the post loaded before stays.
    expect(list()).toMatchObject({ nextToken: null, feeds: { size: 1 } });
  });
});

it('shows only posts of white-listed people, whatever the ids of the others', async () => {
  setFeedWhiteList({ minh: 'minh' });
  // Every plain object inherits a "constructor" property, so a simple lookup of that id in the
  // white list would find something and let the post through.
  reply({ payload: { feeds: ['minh', 'constructor', 'lan'].map((id) => ({ id, owner: { id } })) } });
  await dispatch(loadPosts());
  expect(list()?.feeds.toArray()).toEqual(['minh']);
  // The white list is global and would filter the posts of later cases.
  setFeedWhiteList();
  expect(configs.feedWhiteList).toBeUndefined();
});

it('leaves out only the unreadable fields of topics', async () => {
  // The null entry is dropped as a whole, while topics with a wrong name or wrong reactions keep
  // their place in the list.
  const topics = [null, { id: 'a', name: 5 }, { id: 'b', name: 'Ăn vặt', reactions: null }, { id: 'c', reactions: 'LIKE' }];
  service.fault({ path: paths.getFeedTopicList, body: { payload: { topics } } });
  await dispatch(getTopicList({ userId: 'minh', refresh: true }));
  expect(getState().pageState.pages.get('minh')?.topicIdSet.toArray()).toEqual(['a', 'b', 'c']);
});

it("loads the topics of a user's posts", async () => {
  await dispatch(getTopicList({ userId: 'lan' }));
  expect(list('lan')?.topicIdSet.toArray().sort()).toEqual(['an-vat', 'mot-minh']);
  // A precision of -5 allows a difference of up to 50 seconds, for the time that has passed since
  // the test data was made.
  expect(getState().pageState.topics.get('an-vat')?.lastUsedTime).toBeCloseTo(Date.now() - 24 * 60 * TIME_MIN, -5);
});
