/*
 * Tests the player without a real video or real controls. Both are replaced by functions that
 * record their props, so a test acts as the phone by calling `onLoad`, `onProgress` or `onError`,
 * and as the user by calling the callbacks of the controls. It then checks the newest props and
 * the recorded seeks. Seconds go to and from the video, while the player's own props are in
 * milliseconds.
 */
import { act, useImperativeHandle } from 'react';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import type { VideoProps } from 'platform/video';
import * as fileCache from './fileCache';
import type { VideoControlsProps } from './VideoControls';
import { VideoPlayer, type VideoPlayerProps } from './VideoPlayer';

/**
 * Vitest moves `vi.mock` above the imports, so the functions used in there have to be created by
 * `vi.hoisted` to exist in time.
 */
const { seek, video, controls } = vi.hoisted(() => ({
  seek: vi.fn<(seconds: number) => void>(),
  video: vi.fn<(props: VideoProps) => void>(),
  controls: vi.fn<(props: VideoControlsProps) => null>(() => null),
}));
vi.mock('platform/video', () => ({
  Video(props: VideoProps) {
    video(props);
    // Gives the player a ref whose only method is the recorded `seek`.
    useImperativeHandle(props.ref, () => ({ seek }));
    return null;
  },
}));
// There is always a spare moment here, so the controls are drawn for a stopped video too.
vi.mock('platform/idle', async (load) => ({ ...(await load<object>()), useSpareMoment: () => true }));
// Only the component is replaced; the constants that the player imports from there stay real.
vi.mock('./VideoControls', async (load) => ({ ...(await load<object>()), VideoControls: controls }));

const WEB = 'https://a.test/boat.mp4';
const COPY = '/caches/zelto/videos/boat.mp4';

/**
 * Looks at the latest drawing, so it has to be called again after a change instead of keeping its
 * result.
 */
const playing = () => video.mock.lastCall![0];
const shown = () => controls.mock.lastCall![0];

beforeEach(() => {
  video.mockClear();
  seek.mockClear();
  vi.spyOn(fileCache, 'getPlayableFile').mockResolvedValue(null);
  // Frames run as microtasks, so an awaited `act` gets through them without a screen. The returned
  // function is run by Vitest after each test and takes the replacements away.
  vi.stubGlobal('requestAnimationFrame', queueMicrotask);
  vi.stubGlobal('cancelAnimationFrame', () => undefined);
  return () => vi.unstubAllGlobals();
});

async function drawPlayer(props: Partial<VideoPlayerProps> = {}) {
  const drawing = newDrawing();
  // `changed` counts for one drawing only: the next `draw` starts again from the first props.
  const draw = (changed: Partial<VideoPlayerProps> = {}) =>
    act(async () => drawing.draw(<VideoPlayer stopped={false} streamUri={WEB} {...props} {...changed} />));
  await draw();
  return { ...drawing, draw };
}

// 58 s of 60 goes back to 55 s, so that a little is left to watch. A video left at 3 s or at its
// end starts from the beginning, without a seek. So does one whose duration wasn't kept.
it.each([
  { progress: 30_000, playableDuration: 60_000, from: 30 },
  { progress: 58_000, playableDuration: 60_000, from: 55 },
  { progress: 3000, playableDuration: 60_000, from: undefined },
  { progress: 60_000, playableDuration: 60_000, from: undefined },
  { progress: 30_000, playableDuration: undefined, from: undefined },
])('a one-minute video stopped at $progress of $playableDuration ms continues from $from s', async ({ from, ...kept }) => {
  const onChangePlayableDuration = vi.fn();
  await drawPlayer({ ...kept, onChangePlayableDuration });
  await act(async () => playing().onLoad!({ duration: 60 }));
  expect(seek.mock.calls.flat()).toEqual(from ? [from] : []);
  // The loaded 60 s are reported as 60000 ms, but only if the owner had no duration yet.
  expect(onChangePlayableDuration.mock.calls.flat()).toEqual(kept.playableDuration ? [] : [60_000]);
});

test('skipping stops at both ends of the video, and does nothing before it plays', async () => {
  const onProgress = vi.fn();
  await drawPlayer({ onProgress });
  // Nothing is loaded yet, so this call must not add a seek to the list checked below.
  shown().onForward!();
  act(() => playing().onLoad!({ duration: 20 }));
  for (const [currentTime, skip] of [
    [3, 'onBackward'],
    [10, 'onBackward'],
    [18, 'onForward'],
  ] as const) {
    act(() => playing().onProgress!({ currentTime, playableDuration: 20 }));
    act(() => shown()[skip]!());
  }
  // 3 − 5 is raised to 0, 10 − 5 gives 5, and 18 + 5 = 23 is cut to the duration of 20.
  expect(seek.mock.calls.flat()).toEqual([0, 5, 20]);
  expect(shown().progress).toBe(20_000);
});

it.each(['resolved', 'rejected'])(
  'deletes a broken copy and continues from the web address, even if deleting is %s',
  async (outcome) => {
    vi.mocked(fileCache.getPlayableFile).mockResolvedValue(COPY);
    const clear = vi.spyOn(fileCache, 'clearCache');
    if (outcome === 'rejected') clear.mockRejectedValue(new Error('No access'));
    else clear.mockResolvedValue(false);
    await drawPlayer({ progress: 0, playableDuration: 60_000 });
    expect([playing().source.uri, shown().speedType]).toEqual([`file://${COPY}`, 'free']);

    // The copy has reached 20 s when it breaks. The web address has to continue from there, not
    // from the `progress` of 0 in the props.
    act(() => playing().onProgress!({ currentTime: 20, playableDuration: 60 }));
    await act(async () => playing().onError!({ error: { code: -11828 } }));
    expect(clear).toHaveBeenCalledExactlyOnceWith(`file://${COPY}`);
    expect([playing().source.uri, shown().speedType]).toEqual([WEB, '3g']);
    // The seek is expected only after the new source has loaded.
    await act(async () => playing().onLoad!({ duration: 60 }));
    expect(seek).toHaveBeenCalledExactlyOnceWith(20);
  },
);

// `kind` is the value that the owner's `onError` gets, and `says` tells whether the failure text
// replaces the video.
it.each([
  { what: 'a deleted file on the phone', streamUri: COPY, code: -1100, kind: 2, says: true },
  { what: 'a video that can’t be reached', streamUri: WEB, code: -1100, kind: 2, says: false },
  { what: 'a video in an unknown format', streamUri: WEB, code: -11828, kind: 4, says: true },
])('$what is not deleted; shows an error: $says', async ({ streamUri, code, kind, says }) => {
  const clear = vi.spyOn(fileCache, 'clearCache');
  const onError = vi.fn();
  const { container, draw } = await drawPlayer({ streamUri, onError, videoLoadingFailString: 'It fails' });
  await act(async () => playing().onError!({ error: { code } }));
  expect(onError).toHaveBeenCalledExactlyOnceWith(kind);
  expect(clear).not.toHaveBeenCalled();
  expect(container.textContent.includes('It fails')).toBe(says);
  // Stopping the video clears the failure, so the text must be gone.
  await draw({ stopped: true });
  expect(container.textContent).not.toContain('It fails');
});

test('a local video without a cover shows its first frame', async () => {
  // A cover with the same address as the stream counts as no cover. The file on the phone is then
  // drawn muted and paused, but for a web address no video is created.
  await drawPlayer({ streamUri: COPY, coverUrl: COPY, stopped: true });
  expect(playing()).toMatchObject({ source: { uri: `file://${COPY}` }, muted: true, paused: true });
  video.mockClear();
  await drawPlayer({ coverUrl: WEB, stopped: true });
  expect(video).not.toHaveBeenCalled();
});

test('a late result for the previous video is not used for the next one', async () => {
  let answer!: (copy: string) => void;
  // Keeps the first lookup open until the player has moved on to another video.
  vi.mocked(fileCache.getPlayableFile).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { draw } = await drawPlayer();
  await draw({ stopped: true });
  const next = 'https://a.test/train.mp4';
  // `stopped` is false again in this drawing, so the next video is already active when the old
  // answer arrives.
  await draw({ streamUri: next });
  await act(async () => answer(COPY));
  expect(playing().source.uri).toBe(next);
});

test('a video that the phone does not start automatically waits for a touch', async () => {
  const onResume = vi.fn();
  await drawPlayer({ onResume });
  // The phone refuses to start, so video and controls both have to show a pause although the owner
  // never asked for one.
  act(() => playing().onHalt!());
  expect([playing().paused, shown().paused]).toEqual([true, true]);
  act(() => shown().onResume!());
  expect(playing().paused).toBe(false);
  expect(onResume).toHaveBeenCalledTimes(1);
});
