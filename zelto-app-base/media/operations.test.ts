/*
 * Runs the media operations on the real store and checks what ends up in the media map and which
 * player is active. Calls to getMediaInfos are counted but still reach a local service unless a
 * test queues a reply, while the file cache is replaced altogether. Store and service are shared
 * by the tests, so the hook sets the clock back, opens a new session and empties the media map
 * each time. Without a session token getMediaInfo returns at once.
 */
import { downloadToCache, getCachedFile } from 'common-components/media/fileCache';
import { startService } from 'service/service';
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addPosts } from 'zelto-app-base/feed/state';
import type { NetworkType } from 'zelto-app-base/model/appConstants';
import { setConfigs } from 'zelto-app-base/model/configs';
import { TIME_HOUR, type MediaType } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { getMediaInfos, type MediaPayload } from 'zelto-app-base/service-client/media';
import { openSession } from 'zelto-app-base/session/state';
import { changeNetworkType } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import { autoPlay, getMediaInfo, setActivePlayer } from './operations';
import { selectActivePlayerId } from './selectors';
import { deleteMedia, setEnded, updateMediaInfo } from './state';

vi.mock('zelto-app-base/service-client/media', { spy: true });
vi.mock('common-components/media/fileCache', () => ({ downloadToCache: vi.fn(), getCachedFile: vi.fn() }));

/**
 * Port 0 lets the system pick a free port, which is why links are built from service.url.
 */
const service = await startService({ port: 0 });
afterAll(() => service.close());

const { dispatch, getState } = store;
const asked = vi.mocked(getMediaInfos);
const linkTo = (code: string) => `${service.url}/media/get/${code}`;
const known = (key: string) => getState().mediaState.mediaMap.get(key);
const NOW = Date.now();

beforeEach(() => {
  // Only the date and timeouts are faked, so real requests to the local service can still finish.
  vi.useFakeTimers({ now: NOW, toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  setConfigs({ serviceUrl: service.url, mediaBaseUrl: service.url });
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  for (const code of getState().mediaState.mediaMap.keys()) dispatch(deleteMedia(code));
  // Drops counted calls and unused replies, which some cases below leave in the queue.
  asked.mockReset();
});
afterEach(() => void vi.useRealTimers());

describe('a medium of this app’s own service', () => {
  it('is loaded again after four hours, and until then a copy is stored on Wi-Fi', async () => {
    dispatch(changeNetworkType('wifi', true));
    // Returns the total number of requests so far, so an unchanged number means that the stored
    // info was used.
    const ask = async (time: number) => {
      vi.setSystemTime(time);
      await dispatch(getMediaInfo({ link: linkTo('thuyen'), type: 'video' }));
      return asked.mock.calls.length;
    };
    expect(await ask(NOW)).toBe(1);
    expect(known('thuyen')).toMatchObject({
      provider: 'zelto',
      type: 'video',
      error: 0,
      lastFetchTime: NOW,
      formats: [{ url: linkTo('thuyen'), mimeType: 'video/mp4', encoding: 'mp4' }],
    });
    // The first request only loads the info. A copy is made when a later request finds that info
    // still fresh.
    expect(downloadToCache).not.toHaveBeenCalled();
    // One millisecond before four hours the info is still fresh; at exactly four hours it no
    // longer is.
    expect(await ask(NOW + 4 * TIME_HOUR - 1)).toBe(1);
    const copied = { url: linkTo('thuyen'), type: 'video', mimeType: 'mp4' };
    // The file cache is imported on demand and getMediaInfo doesn't wait for it, so the test has
    // to.
    await vi.dynamicImportSettled();
    expect(downloadToCache).toHaveBeenCalledExactlyOnceWith(copied);
    expect(await ask(NOW + 4 * TIME_HOUR)).toBe(2);
  });

  it('stays playable and is loaded again after a lost request', async () => {
    const ask = () => dispatch(getMediaInfo({ link: linkTo('thuyen'), type: 'video' }));
    await ask();
    vi.setSystemTime(NOW + 5 * TIME_HOUR);
    // Five hours make the stored info stale, so this request is really sent, and fails.
    asked.mockRejectedValueOnce(new Error());
    await ask();
    expect(known('thuyen')).toMatchObject({ error: 0, formats: [{}] });
    // The failure left the old fetch time in place, so the info is still stale and is requested a
    // third time.
    await ask();
    expect(asked).toHaveBeenCalledTimes(3);
  });

  const reply = (payload?: MediaPayload) => asked.mockResolvedValueOnce([{ id: 'new', payload }]);

  // The interval depends on the type that was asked for, not on one in the reply: 5 s for a video
  // and 1 s for an image. A video with an error, another status or a missing type gives 0, and no
  // timer is started.
  it.each<[MediaType | undefined, MediaPayload, number]>([
    ['video', { status: 'processing' }, 5000],
    ['image', { status: 'processing' }, 1000],
    ['video', { status: 'processing', error: 1 }, 0],
    ['video', { status: 'processed_error' }, 0],
    [undefined, { status: 'processing' }, 0],
  ])('with status %s %j is loaded again after %i ms', async (type, payload, interval) => {
    // Two replies say "processing" and the third has a format, so polling must end after exactly
    // three requests.
    reply(payload);
    reply(payload);
    reply({ formats: [{ url: 'done' }] });
    const ask = () => dispatch(getMediaInfo({ link: linkTo('new'), type }));
    void ask();
    // The first call has already set the fetching mark before it waits for the reply, so this one
    // sends nothing.
    void ask();
    // Advancing by 0 ms doesn't reach the next poll, but lets the pending promises settle.
    await vi.advanceTimersByTimeAsync(0);
    expect(known('new')).toMatchObject({ ...payload, formats: null });
    expect(asked).toHaveBeenCalledTimes(1);
    if (!interval) {
      await vi.advanceTimersByTimeAsync(10_000);
      expect(asked).toHaveBeenCalledTimes(1);
      return;
    }
    // other views keep asking for it, but must not cause more requests
    await vi.advanceTimersByTimeAsync(interval - 1);
    // The mark stays set between two polls, so only the timer may ask again, one millisecond
    // later.
    await ask();
    expect(asked).toHaveBeenCalledTimes(1);
    await vi.advanceTimersByTimeAsync(1);
    await ask();
    expect(asked).toHaveBeenCalledTimes(2);
    await vi.advanceTimersByTimeAsync(10 * interval);
    expect(asked).toHaveBeenCalledTimes(3);
    // The reply has no mimeType, so the encoding falls back to "mp4".
    expect(known('new')?.formats).toEqual([{ url: 'done', encoding: 'mp4' }]);
  });

  it('uses only valid addresses', async () => {
    const formats = [null, { url: 5 }, { url: 'clip', mimeType: {} }];
    // The fault is set in the service rather than in the mock, so that the bad values pass through
    // the real getMediaInfos. Only the third format has a usable address, and it loses its invalid
    // mimeType.
    service.fault({ path: '/media/infos', body: { payloads: [{ id: 'new', payload: { coverUrl: {}, formats } }] } });
    await dispatch(getMediaInfo({ link: linkTo('new'), type: 'video' }));
    expect(known('new')).toMatchObject({ coverUrl: undefined, formats: [{ url: 'clip', encoding: 'mp4' }] });
  });

  it('that fails to load is marked as not found, and loaded again on the next request', async () => {
    const ask = () => dispatch(getMediaInfo({ link: linkTo('new') }));
    // Nothing playable is stored yet, so unlike a lost request for a known video this one is
    // recorded as an error. The record has no formats and therefore never counts as fresh.
    asked.mockRejectedValueOnce(new Error('offline'));
    await ask();
    expect(known('new')).toMatchObject({ error: 2, provider: 'zelto' });
    // An answer without a payload is treated like a failed request.
    reply();
    await ask();
    expect(known('new')).toMatchObject({ error: 2 });
    reply({ formats: [{ url: 'there' }] });
    await ask();
    expect(known('new')?.error).toBe(0);
  });
});

// A YouTube video is stored under its code, and a plain video under its id or, without one, under
// its link. An image from an unknown site gets no entry. The ratio 16 / 9 shows that the YouTube
// details were found, because the fallback would store 1.
it.each<[Parameters<typeof getMediaInfo>[0], string, object | undefined]>([
  [
    { link: 'https://youtu.be/dQw4w9WgXcQ' },
    'dQw4w9WgXcQ',
    { type: 'video', provider: 'youtube', formats: [], coverUrl: expect.stringContaining('/hqdefault.'), ratio: 16 / 9 },
  ],
  [
    { id: 'clip', link: 'file:///clip.mp4', type: 'video' },
    'clip',
    { provider: 'local', formats: [{ url: 'file:///clip.mp4' }] },
  ],
  [{ link: 'https://a.test/b.mp4', type: 'video' }, 'https://a.test/b.mp4', { formats: [{ url: 'https://a.test/b.mp4' }] }],
  [{ link: 'https://a.test/b.jpg', type: 'image' }, 'https://a.test/b.jpg', undefined],
])('finds %j without asking the service: %s', async (medium, key, info) => {
  await dispatch(getMediaInfo(medium));
  expect(asked).not.toHaveBeenCalled();
  if (info) expect(known(key)).toMatchObject(info);
  else expect(known(key)).toBeUndefined();
});

describe('the active player', () => {
  const active = () => selectActivePlayerId(getState());
  const choose = (...choice: Parameters<typeof setActivePlayer>) => dispatch(setActivePlayer(...choice));

  it('is the last one chosen, even if an earlier choice was delayed', () => {
    choose('pressed');
    choose('first', true);
    vi.advanceTimersByTime(999);
    choose('second', true);
    // The timer of "first" has fired by now, but the choice of "second" made it outdated. "second"
    // itself has waited only 999 ms.
    vi.advanceTimersByTime(999);
    expect(active()).toBe('pressed');
    vi.advanceTimersByTime(1);
    expect(active()).toBe('second');

    choose('third', true);
    // Choosing no player takes effect at once despite the delay, and it also cancels the waiting
    // "third".
    choose(undefined, true);
    expect(active()).toBeNull();
    vi.advanceTimersByTime(1000);
    expect(active()).toBeNull();
  });

  it('is the one of the visible post on Wi-Fi; on other networks only if its video is stored on the phone', async () => {
    const video = { type: 'video', url: linkTo('thuyen'), mimeType: 'video/mp4' } as const;
    dispatch(addPosts({ feeds: [{ id: 'post', attachments: [video] }] }));
    // Marked as ended so that the test can see autoPlay clear the mark.
    dispatch(setEnded('thuyen'));
    // The rest holds the third argument, which autoPlay ignores, and the player id, which defaults
    // to the item id.
    const play = async (networkType: NetworkType, ...rest: [unknown?, string?]) => {
      dispatch(changeNetworkType(networkType, true));
      await dispatch(autoPlay('post', 'wifi', ...rest));
      // autoPlay chooses the player with a delay of one second, so the result shows only after
      // this step.
      vi.advanceTimersByTime(1000);
      return active();
    };
    expect(await play('wifi')).toBe('post');
    expect(known('thuyen')?.ended).toBe(false);
    // The second medium request comes later; this one was sent without autoPlay waiting for its
    // answer.
    expect(asked).toHaveBeenCalledOnce();
    expect(await play('wifi', undefined, 'player')).toBe('player');
    // Wi-Fi is the preferred network, so on 3g a stored copy is needed, and none has been found.
    expect(await play('3g')).toBeNull();

    // Set by hand, because autoPlay doesn't wait for the service, and without a format address it
    // wouldn't look for a copy.
    dispatch(updateMediaInfo('thuyen', { formats: [{ url: video.url }] }));
    vi.mocked(getCachedFile).mockResolvedValue('/copy.mp4');
    expect(await play('3g')).toBe('post');
    expect(getCachedFile).toHaveBeenLastCalledWith(video);
    // another video is chosen while the app looks for the copy
    const looking = play('3g');
    // This raises the shared counter while autoPlay waits for the file cache. autoPlay then finds
    // its own choice outdated and leaves the player alone.
    choose('pressed');
    expect(await looking).toBe('pressed');
  });
});
