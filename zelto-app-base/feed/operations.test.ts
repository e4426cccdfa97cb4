import { startService } from 'service/service';
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { getCommentList } from 'zelto-app-base/comments/threads/operations';
import { configs, setConfigs, setFeedWhiteList } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { deleteFeed, getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import * as posts from 'zelto-app-base/service-client/posts';
import { ApiError } from 'zelto-app-base/service-client/request';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { getPostList, getTopicList, loadNextPosts, loadPosts } from './operations';
import { addPosts } from './state';

vi.mock('zelto-app-base/service-client/posts', { spy: true });

const service = await startService({ port: 0 });
afterAll(() => service.close());

const { dispatch, getState } = store;
const list = (pageId = '~') => getState().pageState.pages.get(pageId);
const onSuccess = vi.fn();
const onFailure = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  service.reset();
  setConfigs({ serviceUrl: service.url });
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
});

it('reports a page of posts, a reply without one and a failure', async () => {
  const failure = new ApiError({ status: 500 });
  const getList = vi.mocked(posts.getPostList).mockResolvedValueOnce({ feeds: [], nextToken: '', prevToken: 'back' });
  getList.mockResolvedValueOnce(undefined).mockRejectedValueOnce(failure);
  for (let call = 1; call <= 3; call += 1) await dispatch(getPostList({}, onSuccess, onFailure));
  expect(onSuccess.mock.calls).toEqual([[{ feeds: [], nextToken: null, prevToken: 'back' }]]);
  expect(onFailure.mock.calls).toEqual([[undefined], [failure]]);
});

it.each([
  ['posts', posts.getPostList, getPostList({}, onSuccess, onFailure)],
  ['single posts', posts.getPostInfos, getPostInfos(['p'], onSuccess, onFailure)],
  ['comments', posts.getCommentList, getCommentList({ threadId: 'p' }, onSuccess, onFailure)],
])('gives %s to the user who asked, not to the next one', async (_name, load, operation) => {
  vi.mocked(load as () => Promise<unknown>).mockImplementation(async () => {
    dispatch(openSession({ token: 'you.secret', userId: 'you' }, false));
    return [];
  });
  await dispatch(operation);
  expect(onSuccess).not.toHaveBeenCalled();
  expect(onFailure).toHaveBeenCalledOnce();
});

it('pages through the home feed to its end, and no further', async () => {
  await dispatch(loadNextPosts());
  expect(posts.getPostList).not.toHaveBeenCalled();

  const loading = dispatch(loadPosts({ refreshed: true }, onSuccess));
  expect(list()?.loading).toBe(true);
  await loading;
  expect(list()).toMatchObject({ loading: false, nextToken: expect.any(String), feeds: { size: 20 } });
  expect(getState().contactState.contacts.get('minh')?.name).toBe('Trần Minh');
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ feeds: expect.any(Array) }));

  for (let page = 2; page <= 4; page += 1) await dispatch(loadNextPosts());
  expect(list()).toMatchObject({ loading: false, nextToken: null, feeds: { size: 45 } });
  expect(posts.getPostList).toHaveBeenCalledTimes(3);
});

it.each([
  [{}, '~', { sort: 'newsfeed' }],
  [{ pageId: 'hotest' }, 'hotest', { sort: 'hotest' }],
  [{ pageId: 'lan', sort: 'mentioned' }, 'lan/mentioned', { sort: 'mentioned', target: 'lan', targetType: 'user' }],
  [{ pageId: 'an-vat', targetType: 'topic' }, 'an-vat', { sort: 'latest', target: 'an-vat', targetType: 'topic' }],
] as const)('asks for the list %j, which is called %s, by %j', async (query, pageId, request) => {
  await dispatch(loadPosts(query));
  expect(vi.mocked(posts.getPostList).mock.calls[0]?.[1]).toEqual({ categories: ['~'], ...request });
  expect(list(pageId)?.feeds.size).toBeGreaterThan(0);
});

describe('a refresh', () => {
  const own = (id: string, fields: Partial<PostInfo>): PostInfo => ({ id, owner: { id: 'lan' }, ...fields });

  it("takes the place of the list, but for the user's posts that it can't know yet", async () => {
    const now = Date.now();
    const written = [
      own('uploading', { progress: 0 }),
      own('failed', { publishError: true }),
      own('published', { justPostTime: now - 3 * TIME_MIN + 5000 }),
      own('known', { justPostTime: now - 3 * TIME_MIN }),
      own('old', {}),
    ];
    dispatch(addPosts({ feeds: written }));
    await dispatch(loadPosts({ refreshed: true }));
    expect(written.map(({ id }) => list()?.feeds.has(id))).toEqual([true, true, true, false, false]);
    expect(list()?.feeds.size).toBe(23);
  });

  it('that a page was overtaken by decides where the list goes on', async () => {
    await dispatch(loadPosts());
    const first = list()?.nextToken;
    service.fault({ path: paths.getPostList, delayMs: 200 });
    const next = dispatch(loadNextPosts());
    await dispatch(deleteFeed('vop-1'));
    await dispatch(loadPosts({ refreshed: true }));
    const refreshed = list()?.nextToken;
    expect(refreshed).not.toBe(first);
    await next;
    expect(list()?.nextToken).toBe(refreshed);
  });

  it('does not bring back what was deleted while it was on its way', async () => {
    await dispatch(loadPosts());
    service.fault({ path: paths.deleteFeed, delayMs: 200 });
    const deletion = dispatch(deleteFeed('vop-1'));
    await dispatch(loadPosts({ refreshed: true }));
    expect(list()?.feeds.has('vop-1')).toBe(false);
    await deletion;
  });
});

describe('a page that brings nothing to see', () => {
  const page = (id: string, nextToken: string | null, fields?: object) => ({ feeds: [{ id, ...fields }], nextToken });

  it('is followed by the next one, until there is none', async () => {
    const local = { attachments: [{ url: 'data:image/png;base64,' }] };
    const getList = vi.mocked(posts.getPostList).mockResolvedValueOnce(page('a', '1'));
    getList.mockResolvedValueOnce(page('b', '2', local)).mockResolvedValueOnce(page('a', '3'));
    getList.mockResolvedValueOnce(page('c', '4')).mockResolvedValueOnce(page('a', null));
    await dispatch(loadPosts());
    await dispatch(loadNextPosts({}, onSuccess));
    expect(getList.mock.calls.map(([, { nextToken }]) => nextToken)).toEqual([undefined, '1', '2', '3']);
    expect(onSuccess).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ nextToken: '4' }));
    await dispatch(loadNextPosts({}, onSuccess));
    expect(onSuccess).toHaveBeenCalledTimes(2);
    expect(list()).toMatchObject({ nextToken: null, feeds: { size: 2 } });
  });

  it('or is empty ends the list, and so does one that fails', async () => {
    const getList = vi.mocked(posts.getPostList).mockResolvedValueOnce(page('a', '1'));
    getList.mockRejectedValueOnce(new ApiError({ status: 500 }));
    await dispatch(loadPosts({}, undefined, onFailure));
    await dispatch(loadNextPosts({}, onSuccess, onFailure));
    expect(onFailure).toHaveBeenCalledOnce();
    expect(list()).toMatchObject({ loading: false, nextToken: null });

    getList.mockRejectedValueOnce(new ApiError({ status: 500 }));
    await dispatch(loadPosts({ pageId: 'lan' }));
    expect(list('lan')).toMatchObject({ loading: false, nextToken: undefined });
    getList.mockResolvedValueOnce({ feeds: [], nextToken: '1' });
    await dispatch(loadPosts({ refreshed: true }));
    expect(list()).toMatchObject({ nextToken: null, feeds: { size: 1 } });
  });
});

it('shows the posts of chosen people only, whatever the others are called', async () => {
  setFeedWhiteList({ minh: 'minh' });
  const getList = vi.mocked(posts.getPostList);
  getList.mockResolvedValueOnce({ feeds: ['minh', 'constructor', 'lan'].map((id) => ({ id, owner: { id } })) });
  await dispatch(loadPosts());
  expect(list()?.feeds.toArray()).toEqual(['minh']);
  setFeedWhiteList();
  expect(configs.feedWhiteList).toBeUndefined();
});

it("loads the topics of a user's posts", async () => {
  await dispatch(getTopicList({ userId: 'lan' }));
  expect(list('lan')?.topicIdSet.toArray().sort()).toEqual(['an-vat', 'mot-minh']);
  expect(getState().pageState.topics.get('an-vat')?.lastUsedTime).toBeCloseTo(Date.now() - 24 * 60 * TIME_MIN, -5);
});
