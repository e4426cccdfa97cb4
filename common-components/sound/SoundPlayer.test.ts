/*
 * Tests voice messages and touch sounds against a fake audio platform. Each fake player writes
 * what it is told to do into a shared log, and so do the listeners, so a test can compare the
 * exact order of both. Nothing loads or ends by itself: a test calls `loaded`, `ended` or
 * `interrupted` on the entry in `players`, which are numbered in the order of their creation.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { SoundPlayer } from './SoundPlayer';

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses has to be hoisted too.
 */
const { log, players } = vi.hoisted(() => ({
  log: [] as string[],
  players: [] as { loaded(error?: Error): void; ended?(isWhole: boolean): void; interrupted?(): void }[],
}));

vi.mock('platform/audio', () => ({
  setSoundFolder: () => undefined,
  APP_SOUNDS: 'app',
  SystemSoundModule: undefined,
  createPlayer(url: string, _base: string | undefined, loaded: (error?: Error) => void) {
    const tell = (event: string) => () => void log.push(`${event} ${url}`);
    const player: (typeof players)[number] = { loaded };
    players.push(player);
    return {
      play(ended: (isWhole: boolean) => void, interrupted: () => void) {
        // Playing again replaces the callbacks, so a test reaches those of the latest start.
        Object.assign(player, { ended, interrupted });
        log.push(`sound ${url}`);
      },
      pause: tell('silence'),
      stop: tell('stop'),
      release: tell('release'),
      setVolume: () => undefined,
      // Answers at once with 1.25 seconds, which listeners get as 1250 ms.
      getCurrentTime: (report: (seconds: number) => void) => report(1.25),
    };
  },
}));

const listener = (name: string) => ({
  onLoad: () => void log.push(`${name} loads`),
  onPlay: () => void log.push(`${name} plays`),
  onProgress: (positionInMs: number) => void log.push(`${name} is at ${positionInMs}`),
  onPause: () => void log.push(`${name} pauses`),
  onEnd: () => void log.push(`${name} ends`),
  onError: () => void log.push(`${name} fails`),
});

const play = (url: string, name = url) => SoundPlayer.playVoice({ url, ...listener(name) });
/**
 * Returns the log and empties it, so each expectation covers only what happened since the last
 * one.
 */
const heard = () => log.splice(0);

// The returned function runs after each test. The player module keeps its current voice message
// between tests, so both URLs are released. The timer count then proves that no progress interval
// is left, and has to be read before the real timers return.
beforeEach(() => {
  vi.useFakeTimers();
  return () => {
    SoundPlayer.releaseVoice({ url: 'a' });
    SoundPlayer.releaseVoice({ url: 'b' });
    expect(vi.getTimerCount()).toBe(0);
    vi.useRealTimers();
    players.length = 0;
    heard();
  };
});

it('plays a voice message, keeps its position while paused, and reopens it after the end', () => {
  play('a');
  players[0]!.loaded();
  vi.advanceTimersByTime(100);
  // Pausing a message that isn't the current one has no effect.
  SoundPlayer.pauseVoice({ url: 'b' });
  expect(heard()).toEqual(['a loads', 'sound a', 'a plays', 'a is at 1250']);
  SoundPlayer.pauseVoice({ url: 'a' });
  vi.advanceTimersByTime(1000);
  expect(heard()).toEqual(['silence a', 'a pauses']);
  play('a');
  players[0]!.ended!(true);
  play('a');
  expect(heard()).toEqual(['sound a', 'a plays', 'stop a', 'release a', 'a ends', 'a loads']);
});

it('can be resumed after the phone has paused a voice message, for example for a call', () => {
  play('a');
  players[0]!.loaded();
  heard();
  players[0]!.interrupted!();
  vi.advanceTimersByTime(1000);
  play('a');
  expect(heard()).toEqual(['silence a', 'a pauses', 'sound a', 'a plays']);
});

it('stops a voice message when another one starts, and ignores its late reports', () => {
  play('a');
  players[0]!.loaded();
  play('b');
  expect(heard()).toEqual(['a loads', 'sound a', 'a plays', 'a pauses', 'stop a', 'release a', 'b loads']);
  // The player of "a" has been released by now, so its end must not be reported as a failure. The
  // same goes for the loading of "b" below.
  players[0]!.ended!(false);
  play('a');
  players[1]!.loaded();
  expect(heard()).toEqual(['b pauses', 'release b', 'a loads']);
});

it('doesn’t start a voice message that was paused while loading', () => {
  play('a');
  SoundPlayer.pauseVoice({ url: 'a' });
  players[0]!.loaded();
  expect(heard()).toEqual(['a loads']);
  play('a');
  expect(heard()).toEqual(['sound a', 'a plays']);
});

it('stays silent if a voice message that was pressed again while loading is broken', () => {
  play('a');
  // The second press starts the player without waiting for `loaded`, which is why "a plays" comes
  // before the failure.
  play('a');
  players[0]!.loaded(new Error('gone'));
  vi.advanceTimersByTime(1000);
  expect(heard()).toEqual(['a loads', 'sound a', 'a plays', 'release a', 'a fails']);
  play('a');
  expect(heard()).toEqual(['a loads']);
});

it('lets the bar that was pressed last show and pause a voice message that is already playing', () => {
  play('a', 'old bar');
  players[0]!.loaded();
  heard();
  play('a', 'new bar');
  vi.advanceTimersByTime(100);
  SoundPlayer.pauseVoice({ url: 'a' });
  expect(heard()).toEqual(['old bar pauses', 'new bar plays', 'new bar is at 1250', 'silence a', 'new bar pauses']);
});

it('plays touch sounds with the phone’s own player if the sound module is missing, and loads each sound once', () => {
  SoundPlayer.playButtonClick();
  // A failed player is forgotten, so the next click creates a second one, which the third click
  // reuses. `postOk` has no fallback and adds nothing to the log.
  players[0]!.loaded(new Error('gone'));
  SoundPlayer.playButtonClick();
  players[1]!.loaded();
  SoundPlayer.playButtonClick();
  SoundPlayer.postOk();
  expect(heard()).toEqual(['sound button_click.mp3', 'sound button_click.mp3']);
});
