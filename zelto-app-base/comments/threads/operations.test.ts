/*
 * Exercises the loading of comment threads through the real store and a service started for the
 * tests, signed in as one user. Tests load pages, make the service fail, answer late or return
 * prepared pages, then compare the thread in the store and the list requests that were recorded.
 * The expected sizes depend on the sample data: the main thread begins with 35 comments, its
 * second comment has 12 replies and its 22nd has one. A changed sample or page size would shift
 * most of these numbers.
 */
import { overtake, startServiceForLan } from 'service/testing';
import { describe, expect, it, vi } from 'vitest';
import { addComments } from 'zelto-app-base/comments/state';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import * as client from 'zelto-app-base/service-client/posts';
import { store } from 'zelto-app-base/store/store';
import { commentAs } from '../../../e2e/service';
import { getCommentList, loadComments, loadCommentsTo, loadNextComments } from './operations';

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * Reads the store anew on each call, so a result taken before an action can be compared with one
 * taken after it.
 */
const thread = (id = 'mua-an-gi') => getState().threadState.threads.get(id);
const refresh = () => dispatch(loadComments({ threadId: 'mua-an-gi', isRefresh: true }));

it('adds the authors of comments to the contacts, and does nothing without a session', async () => {
  // The second comment has no owner, which must not disturb adding the first one's author.
  const page = { comments: [{ id: 'c', owner: { id: 'an', name: 'An' } }, { id: 'd' }] };
  const asked = service.record(paths.getCommentList);
  service.fault({ path: paths.getCommentList, body: { payload: page } });
  expect(await dispatch(getCommentList({ threadId: 'p' }))).toEqual(page);
  expect(getState().contactState.contacts.get('an')?.name).toBe('An');
  dispatch(resetGlobal());
  await dispatch(getCommentList({ threadId: 'p' }));
  // Two calls but one recorded request: after the reset there is no session, so the second call
  // never asks the service.
  expect(asked).toEqual([{ threadId: 'p', size: 30 }]);
});

it('loads a thread page by page with the first replies, and more replies on request', async () => {
  await refresh();
  expect(thread()).toMatchObject({ commentIds: { size: 30 }, loadingNext: false, nextToken: expect.any(String) });
  await dispatch(loadNextComments('mua-an-gi'));
  // 30 from the first page and the remaining 5. A null token marks the end of the thread.
  expect(thread()).toMatchObject({ commentIds: { size: 35 }, nextToken: null });
  // The replies that come with a comment become a thread of their own, and the comment's record
  // doesn't keep a second copy.
  expect(getState().commentInfoState.commentInfos.get('mua-an-gi-2')).not.toHaveProperty('highlightReplys');

  expect(thread('mua-an-gi-2')).toMatchObject({ commentIds: { size: 2 }, nextToken: expect.any(String) });
  await dispatch(loadNextComments('mua-an-gi-2', 10));
  expect(thread('mua-an-gi-2')).toMatchObject({ commentIds: { size: 12 }, nextToken: null });
  const asked = service.record(paths.getCommentList);
  await dispatch(loadNextComments('mua-an-gi'));
  await dispatch(loadComments({ threadId: 'draft-1', isRefresh: true }));
  // Neither call asks for a list: the first thread has ended, and a thread with the id draft-1
  // isn't requested even by a refresh.
  expect(asked).toEqual([]);
});

it('can continue after a page failed', async () => {
  await refresh();
  service.fault({ path: paths.getCommentList, status: 500 });
  await dispatch(loadNextComments('mua-an-gi'));
  // If the flag stayed set, the thread would look as if it were still loading. The token has to
  // survive the failure as well, because the next call continues from it and reaches 35.
  expect(thread()?.loadingNext).toBe(false);
  await dispatch(loadNextComments('mua-an-gi'));
  expect(thread()?.commentIds.size).toBe(35);
});

it('finds a comment on any page, unless it was deleted', async () => {
  await Promise.all(Array.from({ length: 100 }, () => commentAs(service, 'minh')));
  await refresh();
  const asked = service.record(paths.getCommentList);
  await dispatch(loadCommentsTo('mua-an-gi', 'gone'));
  await dispatch(loadCommentsTo('mua-an-gi', 'mua-an-gi-2-1'));
  // Neither id may cause a search through the pages, which would otherwise run to the end of the
  // thread in vain.
  expect(asked).toEqual([]);
  // the oldest comment
  await dispatch(loadCommentsTo('mua-an-gi', 'mua-an-gi-1'));
  expect(thread()?.commentIds.has('mua-an-gi-1')).toBe(true);
  // Of 135 comments, 105 are still missing after the refresh. Two requests suffice only if the
  // search asks for larger pages than the usual 30.
  expect(asked).toHaveLength(2);
});

it.each([
  ['scrolls on', () => dispatch(loadNextComments('mua-an-gi'))],
  ['opens a comment', () => dispatch(loadCommentsTo('mua-an-gi', 'mua-an-gi-1'))],
])('ends a thread when the service repeats its page tokens and the user %s', async (_, load) => {
  await refresh();
  // The prepared pages repeat comments that are already loaded, so none brings progress. The
  // oldest comment isn't among them, so the search for it can't succeed either.
  const comments = [...thread()!.commentIds].map((id) => ({ id }));
  for (let pages = 0; pages < 20; pages += 1) {
    // The tokens alternate between 0 and 1, so each differs from the one before. Comparing a token
    // only with its predecessor wouldn't reveal the loop. Twenty pages are prepared, far more than
    // the five requests expected.
    service.fault({ path: paths.getCommentList, body: { payload: { comments, nextToken: `${pages % 2}` } } });
  }
  const asked = service.record(paths.getCommentList);
  await load();
  expect(thread()).toMatchObject({ loadingNext: false, nextToken: null });
  // A single call goes on by itself while pages bring nothing new, but gives up after five and
  // clears the token, so that later calls don't begin again.
  expect(asked).toHaveLength(5);
});

describe('a refresh', () => {
  /** Loads all comments, and all replies to the second. */
  async function readOn() {
    await refresh();
    await dispatch(loadNextComments('mua-an-gi'));
    await dispatch(loadNextComments('mua-an-gi-2', 10));
  }

  it('updates the post, adds new comments and keeps the loaded older ones', async () => {
    // Puts the post into the store first, since the check at the end reads its count there.
    await dispatch(getPostInfos(['mua-an-gi']));
    await readOn();
    await commentAs(service, 'minh');
    await refresh();
    // 35 loaded comments and one new. The token stays null because the refreshed page overlaps the
    // loaded comments, so the end of the thread is still known.
    expect(thread()).toMatchObject({ commentIds: { size: 36 }, nextToken: null });
    expect(thread('mua-an-gi-2')).toMatchObject({ commentIds: { size: 12 }, nextToken: null });
    // The refresh doesn't wait for the post's update, so the count may arrive a little later.
    await vi.waitFor(() => expect(getState().postInfoState.postInfos.get('mua-an-gi')?.numberOfReplys).toBe(36));
  });

  it('of replies updates the count on the post too', async () => {
    await dispatch(getPostInfos(['mua-an-gi']));
    await refresh();
    await client.postComment('minh.test', { threadId: 'mua-an-gi-22', message: 'Trà gì?' });
    await dispatch(loadComments({ threadId: 'mua-an-gi-22', isRefresh: true }));
    // The total includes replies: 35 comments, 12 replies to the second and now 2 to this one make
    // 49.
    await vi.waitFor(() => expect(getState().postInfoState.postInfos.get('mua-an-gi')?.totalReplys).toBe(49));
    expect(getState().commentInfoState.commentInfos.get('mua-an-gi-22')?.numberOfReplys).toBe(2);
  });

  it('keeps loaded replies even if many new ones arrived, and the ones in between can be loaded', async () => {
    await refresh();
    const threadId = 'mua-an-gi-22';
    expect(thread(threadId)).toMatchObject({ commentIds: { size: 1 }, nextToken: null });
    for (const message of ['1', '2', '3']) await client.postComment('minh.test', { threadId, message });
    await refresh();
    // The loaded reply stays and two of the three new ones come with the refreshed comment, which
    // makes 3. The token is set again, although this thread had ended before, because one reply is
    // still missing in between.
    expect(thread(threadId)).toMatchObject({ commentIds: { size: 3 }, nextToken: expect.any(String) });
    await dispatch(loadNextComments(threadId, 10));
    expect(thread(threadId)).toMatchObject({ commentIds: { size: 4 }, nextToken: null });
  });

  it('keeps comments written since the request', async () => {
    let id = '';
    // The comment is posted and added to the store while the refresh is under way. A page that
    // lacks it must not count as proof that it was deleted.
    await overtake(service, paths.getCommentList, refresh, async () => {
      const { comment } = await client.postComment('lan.test', { threadId: 'mua-an-gi', message: 'Chốt phở!' });
      dispatch(addComments('mua-an-gi', [comment!]));
      id = comment!.id;
    });
    expect(thread()?.commentIds.has(id)).toBe(true);
  });

  it('removes comments that others deleted', async () => {
    await readOn();
    const page = (await client.getCommentList('lan.test', { threadId: 'mua-an-gi', size: 30 }))!;
    // Drops one comment from a real page and leaves the rest, including the token, as the service
    // sent it. Unlike in the previous test, the missing comment was loaded before the request, so
    // its absence means it was deleted.
    service.fault({ path: paths.getCommentList, body: { payload: { ...page, comments: page.comments?.slice(1) } } });
    await refresh();
    expect(thread()?.commentIds.has(page.comments![0]!.id)).toBe(false);
    expect(thread()?.commentIds.size).toBe(34);
  });

  it('starts the thread over when there are too many new comments for one page, and leaves no gap', async () => {
    await refresh();
    // 31 new comments are one more than a page holds, so the refreshed page shares no comment with
    // the loaded ones. Keeping both would hide a gap between them.
    for (let comments = 0; comments < 31; comments += 1) await commentAs(service, 'minh');
    // Delays the request for the next page, which starts first, so that the refresh replaces the
    // thread while that request is still waiting.
    service.fault({ path: paths.getCommentList, delayMs: 300 });
    const next = dispatch(loadNextComments('mua-an-gi'));
    await refresh();
    expect(thread()?.commentIds.size).toBe(30);
    await next;
    // The delayed call has to continue below the new first page. Adding the page after the old
    // comments would leave a gap. The last page then brings 6 more: 35 + 31 = 66.
    expect(thread()?.commentIds.size).toBe(60);
    await dispatch(loadNextComments('mua-an-gi'));
    expect(thread()).toMatchObject({ commentIds: { size: 66 }, nextToken: null });
  });

  it('without changes keeps the same objects', async () => {
    await readOn();
    const { commentInfos } = getState().commentInfoState;
    const { commentIds } = thread()!;
    await refresh();
    // Same references, not just equal content, so selectors that return these objects give the
    // same result as before. The service may report greater ages the second time, yet the stored
    // creation times must not move.
    expect(getState().commentInfoState.commentInfos).toBe(commentInfos);
    expect(thread()?.commentIds).toBe(commentIds);
  });
});
