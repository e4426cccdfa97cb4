/*
 * Tests the voice bar together with the real SoundPlayer on top of a fake audio platform. Each
 * player that is created adds an entry to `opened`, whether it is meant for playing or just for
 * finding the duration, so indexes follow the order of creation. Nothing loads by itself: a test
 * calls `open` to finish loading.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { newDrawing } from 'common-components/testing';
import { VoiceMessageBar } from './VoiceMessageBar';

interface Audio {
  url: string;
  seconds: number;
  /** The calls of the player, in order. */
  log: string[];
  /**
   * The callback that the code under test passed to createPlayer. Calling it reports the end of
   * loading.
   */
  loaded(error?: Error): void;
}

const { opened } = vi.hoisted(() => ({ opened: [] as Audio[] }));

vi.mock('platform/audio', () => ({
  setSoundFolder: () => undefined,
  createPlayer(url: string, _base: string | undefined, loaded: (error?: Error) => void) {
    const audio: Audio = { url, seconds: 0, log: [], loaded };
    const note = (what: string) => () => void audio.log.push(what);
    opened.push(audio);
    return {
      getDuration: () => audio.seconds,
      play: note('play'),
      pause: note('pause'),
      stop: note('stop'),
      release: note('release'),
      setVolume: () => undefined,
    };
  },
}));

// Draws the icon as its name, so that the text of the bar shows its state, such as "pause 00:03".
vi.mock('common-components/icons/iconSets', () => ({ MaterialIcons: ({ name }: { name: string }) => `${name} ` }));

function open(index: number, seconds: number) {
  // Set before the report, since the bar reads the duration inside the callback.
  opened[index]!.seconds = seconds;
  act(() => opened[index]!.loaded());
}

function drawBar() {
  // The list is shared by the tests, so indexes have to start at 0 again.
  opened.length = 0;
  const { container, draw } = newDrawing();
  return { container, draw, press: () => act(() => (container.firstElementChild as HTMLElement).click()) };
}

it('plays, pauses and resumes with each press', () => {
  const { container, draw, press } = drawBar();
  draw(<VoiceMessageBar url="a" playableDuration={3000} />);
  const label = () => container.firstElementChild!.getAttribute('aria-label');
  expect(label()).toBe('Phát, 00:03');
  press();
  // The duration was given, so no player was opened to find it, and the first one is already for
  // playing.
  open(0, 3);
  expect(container.textContent).toBe('pause 00:03');
  expect(label()).toBe('Tạm dừng, 00:03');
  press();
  expect(container.textContent).toBe('play-arrow 00:03');
  press();
  // One player serves all three presses: the third resumes it instead of opening another.
  expect(opened.map(({ log }) => log)).toEqual([['play', 'pause', 'play']]);
  act(() => SoundPlayer.releaseVoice({ url: 'a' }));
});

it('ignores reports of the voice message that it showed before', () => {
  const { container, draw, press } = drawBar();
  draw(<VoiceMessageBar url="a" />);
  // Does nothing, because the duration is still unknown.
  press();
  draw(<VoiceMessageBar url="b" />);
  expect(opened[0]!.log).toEqual(['release']);
  // The late 65 seconds of "a" must not show up in the bar for "b".
  open(0, 65);
  expect(container.textContent).toBe('play-arrow 00:00');
  open(1, 3);
  expect(container.textContent).toBe('play-arrow 00:03');

  press();
  draw(<VoiceMessageBar url="c" playableDuration={3_723_000} />);
  open(2, 3);
  // a bar that was removed doesn't stop its voice message
  SoundPlayer.releaseVoice({ url: 'b' });
  // "b" was opened once for its duration and once for playing, "c" not at all. Its 3,723,000 ms
  // are 3723 s, or 1:02:03.
  expect(opened.map(({ url }) => url)).toEqual(['a', 'b', 'b']);
  expect(container.textContent).toBe('play-arrow 1:02:03');
});
