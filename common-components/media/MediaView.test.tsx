/*
 * Tests MediaView with a real store, while the video player is replaced by a mock that draws
 * nothing and records its props. A test changes the store and reads the props of the last draw, or
 * calls a recorded callback as the player would and then checks the store. Each test starts with a
 * new store and the scene "screen" in front. No video plays until its player is made active.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { drawAhead, newDrawing } from 'common-components/testing';
import { getMediaInfo, setActivePlayer } from 'zelto-app-base/media/operations';
import * as media from 'zelto-app-base/media/state';
import { getMediaUri } from 'zelto-app-base/model/mediaCodes';
import type { Attachment } from 'zelto-app-base/model/records';
import { appearScene, setPlayInPlayPlayerId } from 'zelto-app-base/navigation/state';
import { createStore } from 'zelto-app-base/store/store';
import type { AppStore, StoreAction } from 'zelto-app-base/store/types';
import { MediaView, type MediaViewProps } from './MediaView';
import type { VideoPlayerProps } from './VideoPlayer';

/**
 * vi.mock is moved above the imports, so the function it refers to must be created by vi.hoisted
 * to exist in time.
 */
const player = vi.hoisted(() => vi.fn<(props: VideoPlayerProps) => null>(() => null));
vi.mock('./VideoPlayer', () => ({ VideoPlayer: player }));

const boat: Attachment = { type: 'video', url: 'https://a.test/boat.mp4' };
/**
 * This attachment has no media code, so its address serves as its key in mediaMap.
 */
const key = boat.url!;

let store: AppStore;
/**
 * Runs all actions in a single act, so the redraws they cause are finished when it returns.
 */
const change = (...actions: StoreAction[]) => act(() => actions.forEach((action) => store.dispatch(action)));
const choose = (playerId?: string) => act(() => store.dispatch(setActivePlayer(playerId)));
/**
 * The mock is shared by all mounted views, so this gives the props of whichever was drawn last.
 */
const shown = () => player.mock.lastCall![0];
const known = () => store.getState().mediaState.mediaMap.get(key);

// The tests read the player's props right after show(), without waiting for the import of
// MediaVideo, so that part has to be loaded before the first test.
beforeAll(() =>
  drawAhead(
    <Provider store={createStore()}>
      <MediaView source={boat} />
    </Provider>,
  ),
);

beforeEach(() => {
  store = createStore();
  // MediaView calls operations by name through runOperation, so they have to be registered before
  // anything is drawn.
  setReduxContext({ ...media, getMediaInfo, setActivePlayer }, store);
  store.dispatch(appearScene({ componentId: 'screen', componentName: 'POST_PAGE' }));
});

function show(props: Partial<MediaViewProps<string>> = {}) {
  const drawing = newDrawing();
  drawing.draw(
    <Provider store={store}>
      <MediaView source={boat} routeKey="screen" playerId="post" {...props} />
    </Provider>,
  );
  return drawing;
}

it('plays the active video of the front screen, or the one in the small window', () => {
  show();
  expect(shown()).toMatchObject({ stopped: true, streamUri: key });
  choose('post');
  expect(shown().stopped).toBe(false);
  // The player stays the active one while another scene is in front. That is why it goes on after
  // the return without being chosen again.
  change(appearScene({ componentId: 'another', componentName: 'POST_PAGE' }));
  expect(shown().stopped).toBe(true);
  change(appearScene({ componentId: 'screen', componentName: 'POST_PAGE' }));
  expect(shown().stopped).toBe(false);

  change(setPlayInPlayPlayerId('post'), appearScene({ componentId: 'window', componentName: 'PLAY_IN_PLAY_PAGE' }));
  expect(shown().stopped).toBe(true);
  // Both views have the player id "post". Once that id belongs to the small window, only the view
  // whose routeKey is the window's scene plays.
  show({ routeKey: 'window' });
  expect(shown().stopped).toBe(false);
});

it('does not replay a finished video unless it is short', () => {
  show();
  choose('post');
  change(media.setVideoDuration(key, 10_001), media.setEnded(key));
  expect(shown()).toMatchObject({ stopped: true, repeat: false });
  // The video is still marked as ended. Shortening it by one millisecond to the limit is enough to
  // make it repeat and run again.
  change(media.setVideoDuration(key, 10_000));
  expect(shown()).toMatchObject({ stopped: false, repeat: true });
});

it('offers full screen and the small window only if the caller supports them', () => {
  show();
  expect(shown()).toMatchObject({ allowedFullScreen: false, pictureInPictureButtonHidden: true });
  show({ onEnterFullScreen: vi.fn(), onPlayPictureInPicture: vi.fn() });
  // Undefined rather than true or false, because the caller has set neither option and the choice
  // is left to the player.
  expect([shown().allowedFullScreen, shown().pictureInPictureButtonHidden]).toEqual([undefined, undefined]);
});

it('is redrawn only for its own video, and stores the position only when it stops', () => {
  const { clear } = show();
  choose('post');
  // Forgets the draws made so far, so that the check below sees only those caused by other videos.
  player.mockClear();
  change(media.pause('another'), media.updateMediaInfo('third', { formats: [] }));
  expect(player).not.toHaveBeenCalled();

  change(media.pause(key));
  // Comparing the state object itself shows that reporting a position changes nothing in the
  // store. The position is written when the player stops, the app goes to the background or the
  // view is removed.
  const before = store.getState();
  shown().onProgress!(4000);
  expect(store.getState()).toBe(before);
  act(() => shown().onStopPlayer!());
  expect(known()?.progress).toBe(4000);
  shown().onProgress!(5000);
  act(() => phoneTest!.changeAppState!('background'));
  act(() => phoneTest!.changeAppState!('active'));
  expect(known()?.progress).toBe(5000);
  // The 5000 of this view is already stored, so removing the view must not write it again over the
  // newer 9000. The last part shows the opposite case: 12,000 was not stored yet, so removal saves
  // it.
  change(media.updateVideoProgress(key, 9000));
  clear();
  expect(known()?.progress, 'where another view has come since').toBe(9000);

  const next = show();
  shown().onProgress!(12_000);
  next.clear();
  expect(known()?.progress).toBe(12_000);
});

it('starts from the beginning with sound when played, and keeps the sound setting when resumed', () => {
  show();
  change(media.setEnded(key), media.updateVideoProgress(key, 3000));
  // No player was chosen before, so resuming also has to make this one active. It keeps position
  // 3000 and the muted sound, while onPlay resets the position to 0 and turns the sound on.
  act(() => shown().onResume!());
  expect(shown()).toMatchObject({ stopped: false, progress: 3000, muted: true });
  act(() => shown().onPlay!());
  expect(shown()).toMatchObject({ stopped: false, progress: 0, muted: false });
});

it('keeps asking for a medium until it has an address, which then stays', async () => {
  vi.useFakeTimers();
  // Returns an action that doesn't touch the medium, so the address is still unknown after each
  // request and the view has to ask again.
  const ask = vi.fn(() => media.changePlayerMuteMode(true));
  setReduxContext({ getMediaInfo: ask as never }, store);
  const onPress = vi.fn();
  const source = { type: 'video', mediaCode: 'boat', url: 'https://moved.test/boat' } as const;
  show({ source, onPress, dataTag: 'tag' });
  // The first request comes on mount and the next after 3000 ms, so at 2999 ms there is still only
  // one.
  act(() => vi.advanceTimersByTime(2999));
  expect(ask).toHaveBeenCalledExactlyOnceWith({ link: getMediaUri('boat'), type: 'video' });
  act(() => vi.advanceTimersByTime(1));
  expect(ask).toHaveBeenCalledTimes(2);
  change(media.updateMediaInfo('boat', { formats: [{ url: 'first' }], ratio: 2 }));
  // Even with its stored info deleted, the view keeps the address "first" and the ratio 2, and
  // sends no request in the next ten seconds.
  change(media.deleteMedia('boat'));
  act(() => vi.advanceTimersByTime(10_000));
  expect(ask).toHaveBeenCalledTimes(2);
  expect(shown()).toMatchObject({ streamUri: 'first', ratio: 2 });
  shown().onPress!();
  expect(onPress).toHaveBeenCalledExactlyOnceWith({ ...source, provider: 'zelto' }, 'tag');
  vi.useRealTimers();
});

it('marks a picture that can’t be shown', () => {
  const { container } = show({ source: { type: 'image', url: 'https://a.test/damaged.jpg' }, showLoading: true });
  const sign = () => container.querySelector('[aria-label="Không thể hiển thị nội dung"]');
  expect(sign()).toBeNull();
  // The error event is sent by hand, so the test doesn't depend on a real download. The sign also
  // needs showLoading, which show() receives above.
  act(() => void container.querySelector('img')!.dispatchEvent(new Event('error')));
  expect(sign()).not.toBeNull();
});
