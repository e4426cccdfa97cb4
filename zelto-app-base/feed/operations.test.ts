import { beforeEach, expect, it, vi } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { ApiError } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/posts';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { deleteComment, getCommentList, getPostInfos, getPostList, postComment } from './operations';

vi.mock('zelto-app-base/service-client/posts', { spy: true });

const { dispatch, getState } = store;
const onSuccess = vi.fn();
const onFailure = vi.fn();

beforeEach(() => {
  vi.resetAllMocks();
  dispatch(openSession({ token: 'me.secret', userId: 'me' }, true));
});

it('reports a page of posts, a reply without one and a failure', async () => {
  const failure = new ApiError({ status: 500 });
  const getList = vi.mocked(service.getPostList).mockResolvedValueOnce({ feeds: [], nextToken: '', prevToken: 'back' });
  getList.mockResolvedValueOnce(undefined).mockRejectedValueOnce(failure);
  for (let call = 1; call <= 3; call += 1) await dispatch(getPostList({}, onSuccess, onFailure));
  expect(onSuccess.mock.calls).toEqual([[{ feeds: [], nextToken: null, prevToken: 'back' }]]);
  expect(onFailure.mock.calls).toEqual([[undefined], [failure]]);
});

it('makes contacts of those who comment, and does nothing without a session', async () => {
  const page = { comments: [{ id: 'c', owner: { id: 'an', name: 'An' } }, { id: 'd' }] };
  vi.mocked(service.getCommentList).mockResolvedValue(page);
  await dispatch(getCommentList({ threadId: 'p' }, onSuccess, onFailure));
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith(page);
  expect(getState().contactState.contacts.get('an')?.name).toBe('An');
  dispatch(resetGlobal());
  await dispatch(getCommentList({ threadId: 'p' }, onSuccess, onFailure));
  expect(service.getCommentList).toHaveBeenCalledExactlyOnceWith('me.secret', { threadId: 'p', size: 30 });
  expect(onFailure).not.toHaveBeenCalled();
});

it.each([
  ['posts', service.getPostList, getPostList({}, onSuccess, onFailure)],
  ['single posts', service.getPostInfos, getPostInfos(['p'], onSuccess, onFailure)],
  ['comments', service.getCommentList, getCommentList({ threadId: 'p' }, onSuccess, onFailure)],
])('gives %s to the user who asked, not to the next one', async (_name, load, operation) => {
  vi.mocked(load as () => Promise<unknown>).mockImplementation(async () => {
    dispatch(openSession({ token: 'you.secret', userId: 'you' }, false));
    return [];
  });
  await dispatch(operation);
  expect(onSuccess).not.toHaveBeenCalled();
  expect(onFailure).toHaveBeenCalledOnce();
});

it('sends a comment that says or shows something', async () => {
  vi.mocked(service.postComment).mockResolvedValue({ id: 'c' });
  await dispatch(postComment('p', { message: '  ' }, onSuccess, onFailure));
  expect(onFailure).toHaveBeenCalledExactlyOnceWith();
  await dispatch(postComment('p', { message: '  ', attachments: [{}] }, onSuccess, onFailure));
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith({ id: 'c' });
  expect(service.postComment).toHaveBeenCalledOnce();
});

it('calls a comment deleted only when the service has deleted it', async () => {
  vi.mocked(service.deleteComment).mockRejectedValueOnce(new ApiError({})).mockResolvedValueOnce(undefined);
  await dispatch(deleteComment('c', onSuccess));
  expect(onSuccess).not.toHaveBeenCalled();
  await dispatch(deleteComment('c', onSuccess));
  expect(onSuccess).toHaveBeenCalledOnce();
});
