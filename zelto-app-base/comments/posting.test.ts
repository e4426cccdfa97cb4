import 'fake-indexeddb/auto';
import { alert } from 'platform/dialogs';
import { overtake, repeat, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { clearForm } from 'zelto-app-base/forms/state';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import * as client from 'zelto-app-base/service-client/posts';
import { openSession } from 'zelto-app-base/session/state';
import { restoreStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { type CommentForm, postCommentOfForm, takeBackComments } from './drafts';
import { postComment } from './posting';
import { loadComments } from './threads/operations';

vi.mock('platform/dialogs');
// it runs some seconds later, possibly after the tests have ended
vi.mock('zelto-app-base/settings/policies', () => ({ offerCommentPolicy: () => () => undefined }));

// each user finds their own texts again
await restoreStore();
const service = await startServiceForLan();
const { dispatch, getState } = store;
const POST = 'mua-an-gi';
const FORM = getCommentFormId(POST)!;
const form = () => getForm(FORM, getState);

beforeEach(async () => {
  dispatch(clearForm(FORM));
  await dispatch(getPostInfos([POST]));
  await dispatch(loadComments({ threadId: POST, size: 40 }));
  await dispatch(loadComments({ threadId: `${POST}-2`, size: 40 }));
});

it('adds a comment to its thread; a reply to a reply goes into the same thread and mentions its author', async () => {
  const sent = service.record(paths.postComment);
  const comment = await dispatch(postComment(POST, { message: 'Bún bò đi!', cid: 'one' }));
  expect(getState().threadState.threads.get(POST)?.commentIds.has(comment!.id)).toBe(true);
  // browsers repeat a request when its answer was lost
  expect(await repeat(service, paths.postComment, sent[0])).toMatchObject({ id: comment!.id });

  const replies = [...getState().threadState.threads.get(`${POST}-2`)!.commentIds];
  const { id, owner } = replies
    .map((reply) => getState().commentInfoState.commentInfos.get(reply)!)
    .find((reply) => reply.owner?.id !== 'lan')!;
  await dispatch(postComment(id, { message: 'Đúng rồi' }));
  expect(sent.at(-1)).toMatchObject({ threadId: `${POST}-2`, message: `${encodePeopleTag(owner)} Đúng rồi` });
});

it.each([
  ['Xem https://a.vn/x và https://b.vn', 'Xem  và https://b.vn', [{ type: 'web', url: 'https://a.vn/x' }]],
  ['Tệp ở ftp://a.vn/b.zip', 'Tệp ở ftp://a.vn/b.zip', undefined],
  ['ftp://a.vn/b.zip https://a.vn/x', 'ftp://a.vn/b.zip', [{ type: 'web', url: 'https://a.vn/x' }]],
  ['Hay! https://www.youtube.com/watch?v=abcdefghijk', 'Hay! https://www.youtube.com/watch?v=abcdefghijk', undefined],
])('%s: keeps in the text what is not shown below it', async (message, text, attachments) => {
  const sent = service.record(paths.postComment);
  await dispatch(postComment(POST, { message }));
  expect(sent).toMatchObject([{ message: text, ...(attachments && { attachments }) }]);
  expect('attachments' in (sent[0] as object)).toBe(Boolean(attachments));
});

it('restores a failed comment with its attachment and target, before newer text', async () => {
  service.fault({ path: paths.postComment, drop: true });
  const media = { type: 'sticker', url: 'https://a.vn/s.png' } as const;
  const sending = dispatch(postCommentOfForm(FORM, POST, { threadId: `${POST}-2`, message: 'Một', media }));
  expect(form()).toMatchObject({ message: null, media: null });
  expect(dispatch(takeBackComments(FORM))).toBe(false);
  await sending;
  expect(dispatch(takeBackComments(FORM, 'Hai'))).toBe(true);
  expect(form()).toMatchObject({ threadId: `${POST}-2`, message: 'Một\nHai', media, sent: [] });

  vi.restoreAllMocks();
  await dispatch(postCommentOfForm(FORM, POST, { message: 'Ba' }));
  expect(dispatch(takeBackComments(FORM))).toBe(false);
});

describe('a comment without an answer', () => {
  const ownComments = async () => {
    const { comments } = (await client.getCommentList('lan.test', { threadId: POST, size: 100 }))!;
    return comments!.filter(({ owner, ageInMs }) => owner?.id === 'lan' && ageInMs! < TIME_MIN).map(({ message }) => message);
  };
  const sendAgain = (written?: string) => {
    dispatch(takeBackComments(FORM, written));
    return dispatch(postCommentOfForm(FORM, POST, form() as CommentForm));
  };

  it.each([
    ['unchanged', undefined, undefined, ['Phở!']],
    ['while the list fails to load', { path: paths.getCommentList, status: 500 }, undefined, ['Phở!']],
    ['with more text', undefined, 'Ngon', ['Phở!\nNgon']],
  ])('is posted only once when it is sent again %s', async (_, fault, written, expected) => {
    service.fault({ path: paths.postComment, dropReply: true });
    await dispatch(postCommentOfForm(FORM, POST, { message: 'Phở!' }));
    if (fault) service.fault(fault);
    await sendAgain(written);
    expect(form()).toMatchObject({ sent: [], cid: null, sentTime: null });
    expect(await ownComments()).toEqual(expected);
  });

  it('returns to the form before other failed comments, which stay separate', async () => {
    service.fault({ path: paths.postComment, dropReply: true, times: 2 });
    for (const message of ['Phở!', 'Ngon']) await dispatch(postCommentOfForm(FORM, POST, { message }));
    const waiting = [];
    for (let turn = 0; turn < 2; turn += 1) {
      dispatch(takeBackComments(FORM));
      const { message, sent } = form() as CommentForm;
      waiting.push([message, ...sent!.map((draft) => draft.message)]);
      await sendAgain();
    }
    expect(waiting).toEqual([['Phở!', 'Ngon'], ['Ngon']]);
    expect(await ownComments()).toEqual(['Ngon', 'Phở!']);
  });

  it('is posted twice when the user writes the same text again', async () => {
    for (let comments = 0; comments < 2; comments += 1) await dispatch(postCommentOfForm(FORM, POST, { message: 'Phở!' }));
    expect(await ownComments()).toEqual(['Phở!', 'Phở!']);
  });
});

it('keeps a comment when the answer is empty or its post was deleted meanwhile, and no longer shows that post', async () => {
  vi.mocked(alert).mockClear();
  service.fault({ path: paths.postComment, body: { id: 'c', payload: {} } });
  await dispatch(postCommentOfForm(FORM, POST, { message: 'Một' }));
  expect(alert).toHaveBeenCalledOnce();
  const { owner } = getState().postInfoState.postInfos.get(POST)!;
  await client.deleteFeed(`${owner?.id}.test`, { id: POST });
  await dispatch(postCommentOfForm(FORM, POST, { message: 'Hai' }));
  dispatch(takeBackComments(FORM));
  expect(form()).toMatchObject({ message: 'Một', sent: [{ message: 'Hai' }] });
  await vi.waitFor(() => expect(getState().postInfoState.postInfos.get(POST)?.error).toBe(true));
});

it('sends a comment again even if another user has posted the same text since', async () => {
  service.fault({ path: paths.postComment, drop: true });
  await dispatch(postCommentOfForm(FORM, POST, { message: 'Chúc mừng!' }));
  await client.postComment('minh.test', { threadId: POST, message: 'Chúc mừng!' });
  dispatch(takeBackComments(FORM));
  const { message, sentTime } = form() as CommentForm;
  const sent = service.record(paths.postComment);
  await dispatch(postCommentOfForm(FORM, POST, { message, sentTime }));
  expect(sent).toMatchObject([{ message }]);
});

it('never posts a comment as another user who signs in meanwhile', async () => {
  const asMinh = () => dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  const sent = service.record(paths.postComment);
  const sending = dispatch(postCommentOfForm(FORM, POST, { message: 'Của Lan' }));
  asMinh();
  await sending;
  expect(sent).toEqual([]);

  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  expect(dispatch(takeBackComments(FORM))).toBe(true);
  const retry = () => dispatch(postCommentOfForm(FORM, POST, form() as CommentForm));
  await overtake(service, paths.getCommentList, retry, async () => void asMinh());
  expect(sent).toEqual([]);
});

it('restores a failed comment for its author only, not for another user who has signed in since', async () => {
  service.fault({ path: paths.postComment, delayMs: 50, status: 500 });
  const sending = dispatch(postCommentOfForm(FORM, POST, { message: 'Của Lan' }));
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  await sending;
  expect(dispatch(takeBackComments(FORM))).toBe(false);
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  expect(dispatch(takeBackComments(FORM))).toBe(true);
  expect(form()).toMatchObject({ message: 'Của Lan' });
});
