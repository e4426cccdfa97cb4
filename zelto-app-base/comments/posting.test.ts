/*
 * Writes comments through the form of one post and checks both what stays unsent on the phone and
 * what the service holds. The helpers follow the cycle of a failed comment: send fills the field
 * and posts it, a failure moves it to the unsent ones, takeBack returns it to the field, and the
 * next send tries again. With drop a request never takes effect, while with dropReply the comment
 * is posted but the answer is lost, and the phone can't tell these apart. The IndexedDB
 * replacement is imported first, so that the modules loaded after it find a database.
 */
import 'fake-indexeddb/auto';
import { alert } from 'platform/dialogs';
import { overtake, repeat, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FORM_UNSENT_COMMENTS, getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { changeValues, clearForm } from 'zelto-app-base/forms/state';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import * as client from 'zelto-app-base/service-client/posts';
import { openSession } from 'zelto-app-base/session/state';
import { restoreStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { beginReply, changeComment, type CommentDraft, postWrittenComment, takeBackComment } from './drafts';
import { postComment } from './posting';
import { selectUnsentComments } from './selectors';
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
const form = () => getForm(FORM, getState) as CommentDraft;
/** The texts of all comments on the post that aren't sent yet, beginning with the one in the field. */
const unsent = () => [form().message, ...selectUnsentComments(getState(), FORM).map(({ message }) => message)];
/**
 * Adds the given values to the field and posts what it then holds. Called without a draft, it
 * sends what takeBack or changeComment has put there.
 */
const send = (draft: CommentDraft = {}) => {
  dispatch(changeValues(FORM, { ...draft }));
  return dispatch(postWrittenComment(FORM, POST));
};
/**
 * Returns the field as it is afterwards, which is an empty object when nothing came back.
 */
const takeBack = () => {
  dispatch(takeBackComment(FORM));
  return form();
};
/** The texts that the user has posted in this test, oldest first. */
const ownComments = async (threadId = POST) => {
  // Asks the service directly, so the result doesn't depend on what the store believes. The age
  // limit leaves out the older comments that the test data has for lan, and the list is reversed
  // because it arrives newest first.
  const { comments } = (await client.getCommentList('lan.test', { threadId, size: 100 }))!;
  const own = comments!.filter(({ owner, ageInMs }) => owner?.id === 'lan' && ageInMs! < TIME_MIN);
  return own.map(({ message }) => message).reverse();
};

beforeEach(async () => {
  // A comment left unsent by an earlier test would otherwise return to the field in the next one.
  for (const id of [FORM, FORM_UNSENT_COMMENTS]) dispatch(clearForm(id));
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
  // Looks for a reply by somebody else, whose author the new comment is expected to mention.
  const { id, owner } = replies
    .map((reply) => getState().commentInfoState.commentInfos.get(reply)!)
    .find((reply) => reply.owner?.id !== 'lan')!;
  await dispatch(postComment(id, { message: 'Đúng rồi' }));
  // The comment was addressed to the reply, but the request names the thread that the reply
  // belongs to.
  expect(sent.at(-1)).toMatchObject({ threadId: `${POST}-2`, message: `${encodePeopleTag(owner)} Đúng rồi` });
});

// The first web link becomes an attachment and leaves the text, and a second one stays. An ftp
// address is passed over, even when it comes first. A YouTube link stays in the text and adds no
// attachment.
it.each([
  ['Xem https://a.vn/x và https://b.vn', 'Xem  và https://b.vn', [{ type: 'web', url: 'https://a.vn/x' }]],
  ['Tệp ở ftp://a.vn/b.zip', 'Tệp ở ftp://a.vn/b.zip', undefined],
  ['ftp://a.vn/b.zip https://a.vn/x', 'ftp://a.vn/b.zip', [{ type: 'web', url: 'https://a.vn/x' }]],
  ['Hay! https://www.youtube.com/watch?v=abcdefghijk', 'Hay! https://www.youtube.com/watch?v=abcdefghijk', undefined],
])('%s: keeps in the text what is not shown below it', async (message, text, attachments) => {
  const sent = service.record(paths.postComment);
  await dispatch(postComment(POST, { message }));
  expect(sent).toMatchObject([{ message: text, ...(attachments && { attachments }) }]);
  // toMatchObject accepts extra keys, so this check is what proves that no attachments were sent
  // when none are expected.
  expect('attachments' in (sent[0] as object)).toBe(Boolean(attachments));
});

describe('a failed comment', () => {
  const media = { type: 'sticker', url: 'https://a.vn/s.png' } as const;

  it('returns with its attachment and target, but only to an empty field', async () => {
    service.fault({ path: paths.postComment, drop: true });
    const sending = send({ threadId: `${POST}-2`, message: 'Một', media });
    // While the request is still running, the field is already empty and there is nothing to take
    // back.
    expect([form(), takeBack()]).toEqual([{}, {}]);
    await sending;
    // A text, an attachment or just a target each count as something begun. The failed comment
    // must not overwrite it and stays last among the unsent ones.
    for (const begun of [{ message: 'Hai' }, { media }, { threadId: `${POST}-3` }]) {
      dispatch(changeValues(FORM, begun));
      expect(takeBack()).toMatchObject(begun);
      expect(unsent().at(-1)).toBe('Một');
      dispatch(clearForm(FORM));
    }
    expect(takeBack()).toMatchObject({ threadId: `${POST}-2`, message: 'Một', media });
    expect(selectUnsentComments(getState(), FORM)).toEqual([]);
  });

  it('waits while the user replies to somebody', async () => {
    service.fault({ path: paths.postComment, drop: true });
    await send({ message: 'Một' });
    takeBack();
    // Starting a reply while the failed text is in the field sends that text back to the unsent
    // ones. It returns after the reply is sent, and still goes to the post.
    dispatch(beginReply(FORM, `${POST}-2`));
    expect(form()).toMatchObject({ threadId: `${POST}-2` });
    await send({ message: 'Hai' });
    takeBack();
    await send();
    expect([await ownComments(), await ownComments(`${POST}-2`)]).toEqual([['Một'], [expect.stringContaining('Hai')]]);
  });

  it('returns after a restart, and only to its author', async () => {
    // The delay leaves time to change the user before the failure arrives.
    service.fault({ path: paths.postComment, delayMs: 50, status: 500 });
    const sending = send({ message: 'Của Lan' });
    dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
    // No hook clears the mocks in this file, so calls from earlier tests must be removed before
    // counting.
    vi.mocked(alert).mockClear();
    await sending;
    expect([takeBack(), vi.mocked(alert).mock.calls]).toEqual([{}, []]);
    // this restores what the phone has stored, as a restart does
    dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
    expect(takeBack()).toMatchObject({ message: 'Của Lan' });
  });
});

describe('a comment without an answer', () => {
  // The middle column is what the user types one after another, the last what the service should
  // then hold. An emptied field separates the old comment from the next text; without it, the text
  // counts as a new version of the same comment.
  it.each([
    ['is posted only once when it is sent again', ['Phở!'], ['Phở!']],
    ['is changed when more text was added', ['Phở! Ngon'], ['Phở! Ngon']],
    ['stays when the field was emptied before the next text', ['', 'Bún!'], ['Phở!', 'Bún!']],
  ])('%s', async (_, written, expected) => {
    service.fault({ path: paths.postComment, dropReply: true });
    await send({ message: 'Phở!' });
    takeBack();
    for (const message of written) dispatch(changeComment(FORM, { message }));
    await send();
    // A single undefined means that the field is empty and nothing else is waiting.
    expect([unsent(), await ownComments()]).toEqual([[undefined], expected]);
  });

  it('is not sent again as long as the phone can’t find out whether it was posted', async () => {
    service.fault({ path: paths.postComment, drop: true });
    await send({ message: 'Phở!' });
    takeBack();
    // Before sending again, the phone looks for the comment in the list of the service. When that
    // fails too, it sends nothing and keeps the text. The third try gets the list, doesn't find
    // the comment and posts it once.
    service.fault({ path: paths.getCommentList, status: 500 });
    await send();
    expect([takeBack().message, await ownComments()]).toEqual(['Phở!', []]);
    await send();
    expect(await ownComments()).toEqual(['Phở!']);
  });

  it('is changed when more text was added, even if the service doesn’t keep the ids of phones', async () => {
    service.fault({ path: paths.postComment, drop: true });
    await send({ message: 'Phở!' });
    // Posts the same text without an id from the phone, as if the first request had arrived but
    // its id hadn't been kept.
    await client.postComment('lan.test', { threadId: POST, message: 'Phở!' });
    // The first change is lost as well, so the second round must still recognise the same comment.
    // Otherwise two comments would remain at the end.
    service.fault({ path: paths.postComment, drop: true });
    for (const message of ['Phở! Ngon', 'Phở! Ngon lắm']) {
      takeBack();
      dispatch(changeComment(FORM, { message }));
      await send();
    }
    expect(await ownComments()).toEqual(['Phở! Ngon lắm']);
  });

  it('returns before other failed comments, which stay separate', async () => {
    // Both comments reach the service but lose their answers, so each has to be recognised when it
    // is sent again.
    service.fault({ path: paths.postComment, dropReply: true, times: 2 });
    for (const message of ['Phở!', 'Ngon']) await send({ message });
    const waiting = [];
    for (let turn = 0; turn < 2; turn += 1) {
      takeBack();
      // Noted after taking back, so the first text is the one in the field. The older comment
      // returns first, and the newer isn't merged into it.
      waiting.push(unsent());
      await send();
    }
    expect(waiting).toEqual([['Phở!', 'Ngon'], ['Ngon']]);
    expect(await ownComments()).toEqual(['Phở!', 'Ngon']);
  });

  it('stays where it is when it is sent again as a reply', async () => {
    service.fault({ path: paths.postComment, dropReply: true });
    await send({ message: 'Phở!' });
    takeBack();
    // Only the target changes here; the text is still in the field from takeBack.
    await send({ threadId: `${POST}-2` });
    const [id] = (await client.getCommentList('lan.test', { threadId: POST }))!.comments!.map((comment) => comment.id);
    const { threads } = getState().threadState;
    // The comment was already posted under the post, so the store must show it there and not in
    // the thread chosen later.
    expect([threads.get(POST)!.commentIds.has(id!), threads.get(`${POST}-2`)!.commentIds.has(id!)]).toEqual([true, false]);
  });

  // Both answers arrive, so the second text is a new comment and not another try of the first.
  it('is posted twice when the user writes the same text again', async () => {
    for (let comments = 0; comments < 2; comments += 1) await send({ message: 'Phở!' });
    expect(await ownComments()).toEqual(['Phở!', 'Phở!']);
  });
});

it('keeps a comment when the answer is empty or its post was deleted meanwhile, and no longer shows that post', async () => {
  vi.mocked(alert).mockClear();
  // The answer succeeds but contains no comment, so it must be treated as a failure and the text
  // kept.
  service.fault({ path: paths.postComment, body: { id: 'c', payload: {} } });
  await send({ message: 'Một' });
  expect(alert).toHaveBeenCalledOnce();
  const { owner } = getState().postInfoState.postInfos.get(POST)!;
  // Deletes the post as its owner, directly at the service, so the store still shows it when the
  // next comment is sent.
  await client.deleteFeed(`${owner?.id}.test`, { id: POST });
  await send({ message: 'Hai' });
  takeBack();
  expect(unsent()).toEqual(['Một', 'Hai']);
  // The post is marked some time after the failed comment has resolved, so the test has to wait
  // for it.
  await vi.waitFor(() => expect(getState().postInfoState.postInfos.get(POST)?.error).toBe(true));
});

it('sends a comment again even if another user has posted the same text since', async () => {
  service.fault({ path: paths.postComment, drop: true });
  await send({ message: 'Chúc mừng!' });
  // The list now contains the same text by another author. If the search compared texts alone, it
  // would take this for the lost comment and never send it.
  await client.postComment('minh.test', { threadId: POST, message: 'Chúc mừng!' });
  takeBack();
  // Recording starts after the lost request, so the one entry expected is the second try.
  const sent = service.record(paths.postComment);
  await send();
  expect(sent).toMatchObject([{ message: 'Chúc mừng!' }]);
});

it('never posts a comment as another user who signs in meanwhile', async () => {
  const asMinh = () => dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  const sent = service.record(paths.postComment);
  const sending = send({ message: 'Của Lan' });
  // The user changes after sending has begun but before a request is out, so the text must not
  // leave with the other user's token.
  asMinh();
  await sending;
  expect(sent).toEqual([]);

  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  expect(takeBack()).toMatchObject({ message: 'Của Lan' });
  // Here the user changes while the phone is still looking for the earlier comment in the list,
  // which is a second moment at which sending must stop.
  await overtake(service, paths.getCommentList, send, async () => void asMinh());
  expect(sent).toEqual([]);
});
