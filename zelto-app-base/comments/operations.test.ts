/*
 * Runs the comment operations in the real store against a test service started for the user lan,
 * and compares what the store shows before and after an answer. A test starts an operation without
 * awaiting it, checks the change that is already visible, then awaits it and checks the final
 * state. service.fault prepares a disturbed answer for a path, and service.record returns a list
 * that fills with the requests sent there. With status the service refuses; with dropReply it
 * carries out the request but the answer is lost.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { alert } from 'platform/dialogs';
import { overtake, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getCommentEditFormId, getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { refreshNotificationList } from 'zelto-app-base/notifications/operations';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import * as client from 'zelto-app-base/service-client/posts';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { deleteComment, getCommentInfos, reactComment, seenComments } from './operations';
import { selectUnsentComments } from './selectors';
import { sendComment, updateComment } from './sending';
import { updateCommentInfos } from './state';
import { loadComments } from './threads/operations';

// With the dialogs mocked, alert opens nothing and its calls can be counted.
vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * Reads the state anew at each call, so the same expression gives the value before and after a
 * dispatch.
 */
const comment = (id: string) => getState().commentInfoState.commentInfos.get(id);
const post = () => getState().postInfoState.postInfos.get('mua-an-gi');
const replies = () => getState().threadState.threads.get('mua-an-gi-2')?.commentIds;

beforeEach(() => void vi.resetAllMocks());

// The first text is blank and has no attachment, so it ends without a request. The second is just
// as blank but carries an attachment, so exactly one request is recorded.
it('sends a comment that has a text or an attachment', async () => {
  service.fault({ path: paths.postComment, body: { payload: { id: 'c', owner: { id: 'lan' }, message: '' } } });
  const sent = service.record(paths.postComment);
  expect(await dispatch(sendComment('p', { message: '  ' }))).toBeUndefined();
  expect(await dispatch(sendComment('p', { message: '  ', attachments: [{}] }))).toMatchObject({ id: 'c' });
  expect(sent).toHaveLength(1);
});

it('accepts a comment with only a text, and marks a deleted one as an error', async () => {
  const words = { owner: { id: 'lan' }, message: 'Ngon!' };
  // The entry for b has an id but no payload, which is how a deleted comment arrives.
  service.fault({ path: paths.getCommentInfos, body: { payloads: [{ id: 'a', payload: words }, { id: 'b' }] } });
  await dispatch(getCommentInfos(['a', 'b']));
  expect([comment('a')?.error, comment('b')?.error]).toEqual([false, true]);
});

describe('a deleted comment', () => {
  // The counts and threads are read from the store, so the post, its comments and the replies to
  // the second comment must be loaded first. A size of 40 leaves room for all 35 direct comments.
  beforeEach(async () => {
    await dispatch(getPostInfos(['mua-an-gi']));
    await dispatch(loadComments({ threadId: 'mua-an-gi', size: 40 }));
    await dispatch(loadComments({ threadId: 'mua-an-gi-2' }));
  });
  // In this order: direct comments of the post, all its comments including replies, and replies to
  // the second comment.
  const counts = () => [post()?.numberOfReplys, post()?.totalReplys, comment('mua-an-gi-2')?.numberOfReplys];

  it('is removed from its thread and all counts at once, and the service agrees', async () => {
    expect([...counts(), replies()?.size]).toEqual([35, 48, 12, 12]);
    const refreshes = service.record(paths.getCommentInfos);
    const deletion = dispatch(deleteComment('mua-an-gi-2-5'));
    // Checked before the answer. A reply is no direct comment of the post, so 35 stays, while the
    // total falls from 48 to 47 and the parent goes from 12 to 11.
    expect([...counts(), replies()?.size]).toEqual([35, 47, 11, 11]);
    await deletion;
    // The parent is read again without deleteComment waiting for it, so the request may come after
    // the deletion has resolved.
    await vi.waitFor(() => expect(refreshes).toHaveLength(1));
    await dispatch(getPostInfos(['mua-an-gi']));
    expect(counts()).toEqual([35, 47, 11]);

    const deletionOfAll = dispatch(deleteComment('mua-an-gi-2'));
    // The comment goes together with its 11 remaining replies: 47 - 1 - 11 = 35 in total, and 35 -
    // 1 = 34 direct ones. Its thread is gone, not just empty.
    expect([counts().slice(0, 2), replies()]).toEqual([[34, 35], undefined]);
    await deletionOfAll;
    await dispatch(getPostInfos(['mua-an-gi']));
    expect(counts().slice(0, 2)).toEqual([34, 35]);
  });

  it('comes back with its replies when the service refuses', async () => {
    // Plain arrays and objects are a snapshot that later dispatches can't change, and they also
    // compare the order of the comments.
    const before = [
      counts(),
      getState()
        .threadState.threads.map(({ commentIds }) => commentIds.toJS())
        .toJS(),
    ];
    service.fault({ path: paths.deleteComment, status: 400 });
    const deletion = dispatch(deleteComment('mua-an-gi-2'));
    expect(comment('mua-an-gi-2')?.error).toBe(true);
    await deletion;
    expect([
      counts(),
      getState()
        .threadState.threads.map(({ commentIds }) => commentIds.toJS())
        .toJS(),
    ]).toEqual(before);
    // The restored comment may have false or no value at all here, depending on how it was loaded.
    expect(comment('mua-an-gi-2')?.error).toBeFalsy();
    expect(alert).toHaveBeenCalledOnce();
  });

  it('stays away if only the answer of the service was lost', async () => {
    service.fault({ path: paths.deleteComment, dropReply: true });
    const shown = new Set<boolean | undefined>();
    const deletion = dispatch(deleteComment('mua-an-gi-2-5'));
    // Collects every value of the error mark from now until the deletion ends. A set with nothing
    // but true proves that the comment didn't reappear for a moment while its removal was being
    // checked.
    const unsubscribe = store.subscribe(() => shown.add(comment('mua-an-gi-2-5')?.error));
    await deletion;
    unsubscribe();
    expect([...shown]).toEqual([true]);
    expect(alert).not.toHaveBeenCalled();
  });

  it('does not come back with a page that was loading meanwhile', async () => {
    const load = () => dispatch(loadComments({ threadId: 'mua-an-gi-2', isRefresh: true }));
    // The page is requested first but overtaken by the deletion, so it may still list the deleted
    // reply. Storing it unfiltered would give 12 instead of 11.
    await overtake(service, paths.getCommentList, load, () => dispatch(deleteComment('mua-an-gi-2-5')));
    expect(replies()?.size).toBe(11);
  });
});

describe('an edited comment', () => {
  const web = (url: string) => ({ type: 'web', url }) as const;
  const youtube = (url: string) => ({ type: 'video', provider: 'youtube', url }) as const;
  const photo = { type: 'image', mediaCode: 'pho' } as const;
  const NEWS = 'https://tin.vn/a';
  const SHOP = 'https://quan.vn/b';
  const CLIP = 'https://www.youtube.com/watch?v=dQw4w9WgXcQ';

  // The columns are the new text, the attachments before, and the text and attachments expected.
  // The first link that can be shown replaces an old link attachment and is cut out of the text,
  // leaving both spaces around it, while a photo stays beside it. A text of nothing but a link
  // becomes null. When the attachments aren't known, the text keeps its link and none are sent.
  it.each([
    ['Ngon!', [], 'Ngon!', []],
    [`Xem ${NEWS} và ${SHOP}`, [web('https://cu.vn')], `Xem  và ${SHOP}`, [web(NEWS)]],
    [`${NEWS} ${CLIP}`, [youtube('https://www.youtube.com/watch?v=aaaaaaaaaaa')], NEWS, [youtube(CLIP)]],
    [`Xem ${NEWS}`, [photo], 'Xem', [photo, web(NEWS)]],
    [NEWS, [], null, [web(NEWS)]],
    [`Xem ${NEWS}`, undefined, `Xem ${NEWS}`, undefined],
  ])('with text %j and attachments %j shows the change at once', async (text, attachments, message, attached) => {
    service.fault({ path: paths.postComment, body: {} });
    const sent = service.record(paths.postComment);
    dispatch(updateCommentInfos([{ id: 'c', father: 'b', feed: 'p', message: 'Cũ', attachments }]));
    const change = dispatch(updateComment('c', { message: text }));
    expect(comment('c')?.message).toBe(message);
    await change;
    // The thread in the request is the father b, not the post p. The round trip through JSON drops
    // attachments that are undefined, which toMatchObject would otherwise demand as a key, but
    // keeps a message that is null.
    const request = { threadId: 'b', id: 'c', message, attachments: attached };
    expect(sent[0]).toMatchObject(JSON.parse(JSON.stringify(request)));
  });

  it('is restored when the service refuses, and the new text is kept for another try', async () => {
    const id = 'mua-an-gi-2-5';
    await dispatch(getCommentInfos([id]));
    const { message } = comment(id)!;
    // The fault hits one request, so the second try below reaches the service. The edit form holds
    // the text in between and is emptied after the success.
    service.fault({ path: paths.postComment, status: 503 });
    await dispatch(updateComment(id, { message: 'Bàn lớn!' }));
    expect(comment(id)?.message).toBe(message);
    expect(getForm(getCommentEditFormId(id), getState).message).toBe('Bàn lớn!');
    await dispatch(updateComment(id, { message: 'Bàn lớn!' }));
    expect(comment(id)?.message).toBe('Bàn lớn!');
    expect(getForm(getCommentEditFormId(id), getState).message).toBeUndefined();
  });

  // The last column is the text expected among the unsent comments. With undefined nothing may
  // wait and no alert appears; with a text, the edit has become a new comment for the same thread
  // and the user is told once.
  it.each([
    ['is kept if only the answer was lost, even if others have reacted', { dropReply: true }, undefined],
    ['keeps the new text as a comment if the old one was deleted meanwhile', { status: 400 }, 'Bàn lớn!'],
  ])('%s', async (_, fault, message) => {
    const id = 'mua-an-gi-2-5';
    await dispatch(getCommentInfos([id]));
    const { father, owner } = comment(id)!;
    service.fault({ path: paths.postComment, ...fault });
    // Deletes the comment directly at the service, so the store still believes that it exists when
    // the edit begins.
    if (message) await client.deleteComment(`${owner!.id}.test`, { id });
    dispatch(openSession({ token: `${owner!.id}.test`, userId: owner!.id }, false));
    dispatch(updateCommentInfos([{ id, father, feed: 'mua-an-gi', message: 'Cũ', owner, reactions: { LIKE: 1 } }]));
    await wait(2);
    await dispatch(updateComment(id, { message: 'Bàn lớn!' }));
    await vi.waitFor(() => expect(getForm(getCommentEditFormId(id), getState).message).toBeUndefined());
    const formId = getCommentFormId('mua-an-gi')!;
    // toMatchObject compares the length of arrays, so an empty one here really means that nothing
    // is waiting.
    expect(selectUnsentComments(getState(), formId)).toMatchObject(message ? [{ message, threadId: father }] : []);
    expect(alert).toHaveBeenCalledTimes(message ? 1 : 0);
  });

  it('keeps the new text when an older response arrives late', async () => {
    await dispatch(getCommentInfos(['mua-an-gi-2-5']));
    const load = () => dispatch(getCommentInfos(['mua-an-gi-2-5']));
    const change = () => dispatch(updateComment('mua-an-gi-2-5', { message: 'Bàn lớn!' }));
    // The read starts before the edit but its answer comes after it. The second read below then
    // shows that the service holds the new text as well.
    await overtake(service, paths.getCommentInfos, load, change);
    expect(comment('mua-an-gi-2-5')).toMatchObject({ message: 'Bàn lớn!', error: false });
    await dispatch(getCommentInfos(['mua-an-gi-2-5']));
    expect(comment('mua-an-gi-2-5')?.message).toBe('Bàn lớn!');
  });
});

it('marks a comment’s replies and the notifications about them as seen with it', async () => {
  await dispatch(refreshNotificationList());
  await dispatch(loadComments({ threadId: 'mua-an-gi', size: 40 }));
  const { reversedMap } = getState().notificationState;
  const sent = service.record(paths.seenComments) as { ids: string[] }[];
  await dispatch(seenComments(['mua-an-gi-2', 'mua-an-gi-3']));
  // The last two ids weren't passed to seenComments. They are replies that the store holds for the
  // first comment.
  const seen = ['mua-an-gi-2', 'mua-an-gi-3', 'mua-an-gi-2-12', 'mua-an-gi-2-11'];
  expect(seen.every((id) => comment(id)?.seen)).toBe(true);
  await vi.waitFor(() => expect(new Set(sent[0]?.ids)).toEqual(new Set(seen)));
  const about = seen.flatMap((id) => [...(reversedMap.get(id) ?? [])]);
  // Without this line the check below would also pass for an empty list, because every is true
  // when there is nothing to test.
  expect(about.length).toBeGreaterThan(0);
  await vi.waitFor(() => {
    expect(about.every((id) => getState().notificationState.notifications.get(id)?.seen)).toBe(true);
  });
});

it('shows a reaction at once, and then the count of the service', async () => {
  // Stores nothing but the id, so the counts start from zeros and the first HAHA shows as 1.
  dispatch(updateCommentInfos([{ id: 'mua-an-gi-1' }]));
  const reacting = dispatch(reactComment('mua-an-gi-1', 'HAHA'));
  expect(comment('mua-an-gi-1')).toMatchObject({
    interact: { lastReaction: 'HAHA' },
    reactions: { LIKE: 0, LOVE: 0, HAHA: 1, WOW: 0, SORROW: 0, DISLIKE: 0, HATE: 0 },
  });
  await reacting;
  const interact = { lastReaction: 'HAHA', reactions: { HAHA: 1 } };
  // The answer replaces the shown counts instead of adding to them: LIKE goes from 0 to 2, and
  // HAHA stays 1.
  expect(comment('mua-an-gi-1')).toMatchObject({ reactions: { LIKE: 2, HAHA: 1 }, interact });
});
