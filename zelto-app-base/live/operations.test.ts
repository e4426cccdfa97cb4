import { expect, it, vi } from 'vitest';
import { ApiError } from 'zelto-app-base/service-client/request';
import {
  getChatcamInfo as sendInfoRequest,
  getChatCamList as sendListRequest,
} from 'zelto-app-base/service-client/streams';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { getChatCamList, getChatcamInfo } from './operations';

vi.mock('zelto-app-base/service-client/streams', () => ({ getChatCamList: vi.fn(), getChatcamInfo: vi.fn() }));

it.each([
  ['{"ratio": 0.75, "orientation": "landscape", "streamerId": "other"}', { ratio: 0.75, orientation: 'landscape' }],
  ['{"ratio": 0, "orientation": ""}', {}],
  ['{"ratio": ', {}],
  ['null', {}],
  [undefined, {}],
])('describes the picture of a stream from %s', async (metaData, picture) => {
  vi.mocked(sendInfoRequest).mockResolvedValue({ streamerId: 'lan', metaData });
  const resolve = vi.fn();
  store.dispatch(openSession({ token: 'me.secret', userId: 'me' }, true));
  await store.dispatch(getChatcamInfo({ id: 'lan', resolve }));
  expect(resolve).toHaveBeenCalledExactlyOnceWith({ streamerId: 'lan', alive: true, ...picture });
});

it('says when there is no such stream', async () => {
  vi.mocked(sendInfoRequest).mockResolvedValue(null);
  const reject = vi.fn();
  await store.dispatch(getChatcamInfo({ id: 'lan', reject }));
  await store.dispatch(getChatcamInfo({ reject }));
  expect(reject.mock.calls).toEqual([[undefined], [undefined]]);
});

it('tells a list that failed from an empty one', async () => {
  const failure = new ApiError({ status: 500 });
  vi.mocked(sendListRequest).mockRejectedValueOnce(failure).mockResolvedValueOnce([]);
  const [resolve, reject] = [vi.fn(), vi.fn()];
  await store.dispatch(getChatCamList({ scope: 'chatlist', resolve, reject }));
  await store.dispatch(getChatCamList({ scope: 'chatlist', resolve, reject }));
  expect([reject.mock.calls, resolve.mock.calls]).toEqual([[[failure]], [[[]]]]);
});

it('gives streams to the user who asked, not to the next one', async () => {
  const signIn = (userId: string) => store.dispatch(openSession({ token: `${userId}.secret`, userId }, false));
  const [resolve, reject] = [vi.fn(), vi.fn()];
  vi.mocked(sendListRequest).mockImplementationOnce(async () => {
    signIn('lan');
    return [];
  });
  await store.dispatch(getChatCamList({ scope: 'chatlist', resolve, reject }));
  vi.mocked(sendInfoRequest).mockImplementationOnce(async () => {
    signIn('minh');
    return { streamerId: 'hoa' };
  });
  await store.dispatch(getChatcamInfo({ id: 'hoa', resolve, reject }));
  expect(resolve).not.toHaveBeenCalled();
  expect(reject.mock.calls).toEqual([[undefined], [undefined]]);
});
