/*
 * Checks with fake timers that the microphone and speaker modes follow the livestreams in the
 * store, and that several refreshes lead to a single native call. Each case gives the streams and
 * the expected input and output mode.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { setNativeContext } from 'common-components/registries';
import { store } from 'zelto-app-base/store/store';
import { refreshAudioRouting } from './audioRouting';
import './slices';
import { reset, type StreamChange, updateChatCamStreamInfo } from './state';

const { dispatch } = store;
const useMicAndSpeakerMode = vi.fn(async (..._modes: unknown[]) => undefined);

beforeEach(() => {
  vi.useFakeTimers();
  setNativeContext({ useMicAndSpeakerMode });
  dispatch(reset());
  return () => vi.useRealTimers();
});

const streaming = { status: 'CHAT_CAM_STATUS_STREAMING', streamMode: 'livestream' } as const;
const own: StreamChange = { ...streaming, streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS' };
/**
 * Without sound it still counts as listening, so an output mode is expected.
 */
const watched: StreamChange = { ...streaming, streamerId: 'hoa', audioEnable: false };

it.each<[string, StreamChange[], unknown[]]>([
  ['no stream', [], [undefined, undefined]],
  ['the user’s own livestream', [own], ['music', undefined]],
  ['a watched stream without sound', [watched], [undefined, 'music']],
  ['both', [own, watched], ['voice', 'voice']],
  [
    'a chatcam and a stream that has ended',
    [
      { ...own, streamMode: 'chatcam' },
      { ...watched, alive: false },
    ],
    [undefined, undefined],
  ],
])('sets up microphone and speaker once for %s', (_, streams, modes) => {
  // This refresh is due at 800 ms, but the second one at 799 ms restarts the wait, so the call
  // comes at 1599 ms. The streams are added after the first refresh, which works because the state
  // is read only when the wait ends.
  dispatch(refreshAudioRouting());
  vi.advanceTimersByTime(799);
  for (const stream of streams) dispatch(updateChatCamStreamInfo(stream));
  dispatch(refreshAudioRouting());
  vi.advanceTimersByTime(799);
  expect(useMicAndSpeakerMode).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(useMicAndSpeakerMode.mock.calls).toEqual([modes]);
  useMicAndSpeakerMode.mockClear();
});
