import { alert } from 'platform/dialogs';
import { overtake, repeat, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { withUnpublished } from 'zelto-app-base/feed/selectors';
import { HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { addUploadedMedias } from 'zelto-app-base/media/state';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { setConfigs } from 'zelto-app-base/model/configs';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { sortFeeds } from 'zelto-app-base/model/sorting';
import { deleteFeed, getPostInfos } from 'zelto-app-base/posts/operations';
import { selectPostInfos, selectUnpublished } from 'zelto-app-base/posts/selectors';
import { paths } from 'zelto-app-base/service-client/paths';
import * as client from 'zelto-app-base/service-client/posts';
import { ApiError, setApiConfig } from 'zelto-app-base/service-client/request';
import { selectToken } from 'zelto-app-base/session/selectors';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { createFeedTopic, loadPostIntoEditor } from './operations';
import { discardFailedFeed, postFeed, retryPublish } from './publishing';
import { addFeedTopics, changeBody, changeTitle, changeTopic, changeWebLink, clear, putMedias } from './state';

vi.mock('platform/dialogs');
vi.mock('zelto-app-base/media/upload', async (load) => {
  const { uploadMultiple: upload } = await load<typeof import('zelto-app-base/media/upload')>();
  return { uploadMultiple: vi.fn(upload) };
});
// it runs some seconds later, possibly after the tests have ended
vi.mock('zelto-app-base/settings/policies', () => ({ offerPostPolicy: () => () => undefined }));

const service = await startServiceForLan();
const { dispatch, getState } = store;
const feed = () => {
  const listed = getState().pageState.pages.get(HOME_PAGE_ID)?.feeds;
  return sortFeeds(withUnpublished(listed, selectUnpublished(getState())), selectPostInfos(getState()));
};
const signIn = (userId: string) => dispatch(openSession({ token: `${userId}.phone`, userId }, false));
const draft = () => feed().find(({ id }) => id.startsWith('draft-'));

beforeEach(() => {
  dispatch(clear());
  for (const { id } of feed()) void dispatch(discardFailedFeed(id));
});

it('shows a post at once, and replaces it by the service’s copy', async () => {
  const sent = service.record(paths.postFeed);
  dispatch(changeTitle(' Cà phê '));
  dispatch(changeBody('Ngon: https://a.vn và https://b.vn'));
  dispatch(changeWebLink('https://a.vn'));
  const publishing = dispatch(postFeed());
  expect(draft()).toMatchObject({ title: 'Cà phê', description: 'Ngon:  và https://b.vn', progress: 0 });
  expect(getState().feedEditorState.title).toBeUndefined();
  await publishing;
  expect(draft()).toBeUndefined();
  expect(feed().find(({ title }) => title === 'Cà phê')).toMatchObject({ owner: { id: 'lan' } });
  expect(getState().postInfoState.unpublished.size).toBe(0);
  expect(sent).toMatchObject([{ payload: { title: 'Cà phê', attachments: [{ type: 'web', url: 'https://a.vn' }] } }]);
  expect(sent[0]).not.toHaveProperty('id', expect.anything());
});

it('keeps a failed post, and publishes it unchanged while another one is being written', async () => {
  service.fault({ path: paths.postFeed, status: 500 });
  dispatch(changeTitle('Mưa'));
  dispatch(changeWebLink('https://a.vn/mua'));
  dispatch(addFeedTopics({ topics: [{ id: 'mua' }, { id: 'nang' }] }));
  dispatch(changeTopic('mua'));
  await dispatch(postFeed());
  expect(draft()).toMatchObject({ title: 'Mưa', publishError: true });
  expect(draft()?.progress).toBeUndefined();

  dispatch(changeTitle('Nắng'));
  dispatch(changeTopic('nang'));
  const sent = service.record(paths.postFeed);
  await dispatch(retryPublish(draft()!.id));
  const attachments = [{ url: 'https://a.vn/mua' }];
  expect(sent).toMatchObject([{ payload: { topicId: 'mua', title: 'Mưa', attachments } }]);
  expect(getState().feedEditorState.title).toBe('Nắng');
  expect(draft()).toBeUndefined();
});

describe('editing a post', () => {
  const id = 'mua-an-gi';
  const shown = () => feed().find((post) => post.id === id);

  /** Tries to change the title of a post and fails. Returns the old title. */
  async function failToChange(): Promise<string> {
    await dispatch(loadPosts());
    const title = shown()!.title!;
    dispatch(loadPostIntoEditor(id));
    dispatch(changeTitle('Đổi món'));
    service.fault({ path: paths.postFeed, status: 500 });
    await dispatch(postFeed());
    expect(shown()).toMatchObject({ title: 'Đổi món', publishError: true });
    return title;
  }

  it('keeps a failed change through reloads, and sends it on a retry', async () => {
    await failToChange();
    await dispatch(loadPosts({ refreshed: true }));
    await dispatch(getPostInfos([id]));
    expect(shown()).toMatchObject({ title: 'Đổi món', publishError: true });
    const sent = service.record(paths.postFeed);
    await dispatch(retryPublish(id));
    expect(sent).toMatchObject([{ id, payload: { title: 'Đổi món' } }]);
    expect(shown()).toMatchObject({ title: 'Đổi món', justPostTime: expect.any(Number) });
    expect(shown()).not.toHaveProperty('publishError');
  });

  it('restores the post when the failed change is discarded', async () => {
    const title = await failToChange();
    service.fault({ path: paths.getPostInfos, status: 500 });
    await dispatch(discardFailedFeed(id));
    expect(shown()).toMatchObject({ title });
    expect(shown()).not.toHaveProperty('publishError');
  });

  it('disappears when the failed change of a deleted post is discarded', async () => {
    await failToChange();
    await client.deleteFeed(`${shown()!.owner!.id}.test`, { id });
    await dispatch(discardFailedFeed(id));
    expect(shown()).toBeUndefined();
  });

  it('is deleted together with a failed change', async () => {
    await failToChange();
    service.fault({ path: paths.deleteFeed, status: 400 });
    await dispatch(deleteFeed(id));
    expect(shown()).toMatchObject({ title: 'Đổi món', publishError: true });
    await dispatch(deleteFeed(id));
    expect(shown()).toBeUndefined();
  });

  it('publishes a new post if the old one was deleted meanwhile', async () => {
    const title = await failToChange();
    await client.deleteFeed(`${shown()!.owner!.id}.test`, { id });
    await dispatch(getPostInfos([id]));
    expect(isValidFeedInfo(selectPostInfos(getState())!.get(id))).toBe(true);
    await dispatch(retryPublish(id));
    expect(feed().filter((post) => [title, 'Đổi món'].includes(post.title ?? ''))).toMatchObject([
      { id: expect.not.stringMatching(id), owner: { id: 'lan' } },
    ]);
    expect(getState().postInfoState.unpublished.size).toBe(0);
  });

  it('is not undone by older responses', async () => {
    await dispatch(loadPosts());
    const change = (title: string) => {
      dispatch(loadPostIntoEditor(id));
      dispatch(changeTitle(title));
      return dispatch(postFeed());
    };
    await overtake(
      service,
      paths.getPostInfos,
      () => dispatch(getPostInfos([id])),
      () => change('Một'),
    );
    expect(shown()).toMatchObject({ title: 'Một' });
    service.fault({ path: paths.postFeed, lateMs: 100 });
    await Promise.all([change('Hai'), change('Ba')]);
    expect(shown()).toMatchObject({ title: 'Ba' });
    expect(getState().postInfoState.unpublished.size).toBe(0);
  });

  it('doesn’t send a change that was replaced while its photo was uploading', async () => {
    await dispatch(loadPosts());
    setConfigs({ mediaBaseUrl: service.url });
    dispatch(addUploadedMedias([{ filePath: 'blob:pho', mediaCode: 'pho' }]));
    const change = (title: string, url: string) => {
      dispatch(loadPostIntoEditor(id));
      dispatch(changeTitle(title));
      dispatch(putMedias([{ type: 'image', url }], true));
      return dispatch(postFeed());
    };
    await overtake(
      service,
      '/media/infos',
      () => change('Một', 'blob:pho'),
      () => change('Hai', 'https://a.vn/a.jpg'),
    );
    await dispatch(getPostInfos([id]));
    expect(shown()).toMatchObject({ title: 'Hai' });
  });
});

it.each([{ payload: {} }, { id: 'p', payload: {} }, { id: 'p', payload: null }, {}])(
  'treats the answer %j as a failure',
  async (body) => {
    service.fault({ path: paths.postFeed, body });
    dispatch(changeTitle('Mưa'));
    await dispatch(postFeed());
    expect(draft()).toMatchObject({ title: 'Mưa', publishError: true });
  },
);

it('keeps the topic of the draft after signing out and in again', async () => {
  dispatch(addFeedTopics({ topics: [{ id: 'mua' }, { id: 'nang' }] }));
  dispatch(changeTopic('mua'));
  dispatch(changeTitle('Mưa'));
  dispatch(resetGlobal());
  signIn('lan');
  const sent = service.record(paths.postFeed);
  await dispatch(postFeed());
  expect(sent).toMatchObject([{ payload: { topicId: 'mua' } }]);
});

it('does not publish a post twice when the connection was lost after the service had accepted it', async () => {
  service.fault({ path: paths.postFeed, drop: true });
  dispatch(changeTitle('Một lần thôi'));
  const video = { type: 'video', provider: 'youtube', url: 'https://www.youtube.com/watch?v=dQw4w9WgXcQ' } as const;
  dispatch(putMedias([{ ...video, mediaCode: 'dQw4w9WgXcQ' }]));
  await dispatch(postFeed());
  await client.postFeed(selectToken(getState())!, { title: 'Một lần thôi', attachments: [video] });
  const sent = service.record(paths.postFeed);
  await dispatch(retryPublish(draft()!.id));
  expect([draft(), sent.length]).toEqual([undefined, 0]);
  expect(feed().filter(({ title }) => title === 'Một lần thôi')).toHaveLength(1);
});

it('does not publish a failed post again while the phone can’t find out whether it was published', async () => {
  service.fault({ path: paths.postFeed, drop: true });
  dispatch(changeTitle('Mưa'));
  await dispatch(postFeed());
  service.fault({ path: paths.getPostList, status: 500 });
  const sent = service.record(paths.postFeed);
  await dispatch(retryPublish(draft()!.id));
  expect([draft(), sent.length]).toMatchObject([{ title: 'Mưa', publishError: true }, 0]);
});

it('stores a post once when the browser repeats the request, and twice when the user writes it again', async () => {
  const sent = service.record(paths.postFeed);
  const write = async () => {
    dispatch(changeTitle('Mưa rồi'));
    await dispatch(postFeed());
  };
  await write();
  const [{ id }] = feed().filter(({ title }) => title === 'Mưa rồi') as [PostInfo];
  expect(await repeat(service, paths.postFeed, sent[0])).toMatchObject({ id });
  await write();
  expect(feed().filter(({ title }) => title === 'Mưa rồi')).toHaveLength(2);
});

it.each(['uploading', 'posting'])(
  'shows no error if the session ended while %s, since the user has to sign in again',
  async (step) => {
    setApiConfig({ onTokenInvalid: () => void dispatch(resetGlobal()) });
    onTestFinished(() => setApiConfig({ onTokenInvalid: undefined }));
    service.fault({ userId: 'lan', status: 401, times: Infinity });
    vi.mocked(alert).mockClear();
    dispatch(changeTitle('Mưa to'));
    if (step === 'uploading') {
      dispatch(putMedias([{ url: 'file:///mua.jpg' }]));
      vi.mocked(uploadMultiple).mockImplementationOnce((_medias, options) => async () => {
        options?.onError?.(new ApiError({ status: 401 }));
        return undefined;
      });
    }
    await dispatch(postFeed());
    await vi.waitFor(() => expect(selectToken(getState())).toBeFalsy());
    expect(alert).not.toHaveBeenCalled();
    service.reset();
    signIn('lan');
    expect(draft()).toMatchObject({ title: 'Mưa to', publishError: true });
  },
);

it('hides a failed post from the next user, and keeps it for its author', async () => {
  service.fault({ path: paths.postFeed, status: 500 });
  dispatch(changeTitle('Của Lan'));
  const publishing = dispatch(postFeed());
  dispatch(resetGlobal());
  signIn('minh');
  vi.mocked(alert).mockClear();
  await publishing;
  expect([feed(), vi.mocked(alert).mock.calls]).toEqual([[], []]);
  signIn('lan');
  expect(draft()).toMatchObject({ title: 'Của Lan', publishError: true });
});

it('publishes nothing from an empty editor', async () => {
  const sent = service.record(paths.postFeed);
  dispatch(changeBody('  '));
  await dispatch(postFeed());
  expect([draft(), sent.length]).toEqual([undefined, 0]);
});

it('keeps an unpublished post until its author signs in again, and hides it from others', async () => {
  service.fault({ path: paths.postFeed, status: 500 });
  dispatch(changeTitle('Mưa'));
  await dispatch(postFeed());
  dispatch(resetGlobal());
  signIn('minh');
  expect(feed()).toEqual([]);
  dispatch(resetGlobal());
  signIn('lan');
  expect(draft()).toMatchObject({ title: 'Mưa', publishError: true });
});

it('creates a topic only once when the answer was lost, and none from an empty answer', async () => {
  const make = () => dispatch(createFeedTopic({ name: 'Mưa' }));
  service.fault({ path: paths.createFeedTopic, dropReply: true });
  service.fault({ path: paths.createFeedTopic, body: { payload: {} } });
  expect([await make(), await make(), await make()]).toEqual([undefined, undefined, expect.objectContaining({ name: 'Mưa' })]);
  const { topics } = (await client.getFeedTopicList('lan.test', { size: 100 }))!;
  expect(topics!.filter(({ name }) => name === 'Mưa')).toHaveLength(1);
});
