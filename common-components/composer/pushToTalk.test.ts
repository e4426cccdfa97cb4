/*
 * Runs PushToTalk against a simulated recorder, sound player and dialog on a fake clock. Two
 * records are compared: `told` holds the callbacks a listener gets, and `phone.log` holds sounds,
 * alerts and recorder calls in order. The tests press, let time pass, and then release, cancel or
 * interrupt, mostly right at the limits of 500 ms and two seconds.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { PushToTalk } from './pushToTalk';

/**
 * Calls of vi.mock are moved above the imports, so their factories could not use an ordinary
 * constant of this module. vi.hoisted moves this object up with them.
 */
const phone = vi.hoisted(() => ({
  isAllowed: true,
  files: [] as string[],
  /** Everything that is played, shown and done with recordings, in order. */
  log: [] as string[],
  // Replaced in prepare by the callback for interruptions, so a test can act as the phone.
  takeMicrophone: () => undefined as void,
  // Decides how saving ends. It is looked up when a recording stops, so a test can change it
  // between two notes.
  keep: async (path: string) => `file://${path}`,
}));

vi.mock('platform/audio', () => ({
  setSoundFolder: () => undefined,
  createPlayer(url: string, _base: string | undefined, loaded: () => void) {
    // Deferred so that the caller already has the player when it hears that the sound is loaded.
    queueMicrotask(loaded);
    const note = (what: string) => () => void phone.log.push(`${what} ${url}`);
    return { play: note('play'), pause: note('pause'), setVolume: () => undefined };
  },
  SystemSoundModule: { playSound: ({ fileName }: { fileName: string }) => void phone.log.push(fileName.split('.')[0]!) },
}));
vi.mock('platform/audio/recorder', () => ({
  recorder: {
    folder: '/recordings',
    authorize: async () => phone.isAllowed,
    async prepare(path: string, _settings: unknown, onInterrupted: () => void) {
      phone.files.push(path);
      phone.takeMicrophone = onInterrupted;
      return {
        start: () => void phone.log.push('start'),
        stop: () => phone.keep(path),
        discard: () => void phone.log.push('discard'),
      };
    },
  },
}));
vi.mock('platform/dialogs', () => ({ alert: ({ title }: { title: string }) => void phone.log.push(title) }));

function listen() {
  const told: string[] = [];
  const talk = new PushToTalk();
  talk.listen({
    onStartRecordVoice: () => void told.push('started'),
    onCancelRecordVoice: () => void told.push('cancelled'),
    onRecordVoice: ({ duration }) => void told.push(`recorded ${duration}`),
    onUse: (isUsed) => void told.push(isUsed ? 'in use' : 'free'),
    onRecording: () => undefined,
    onProgress: () => undefined,
  });
  return { talk, told };
}

/**
 * The async variant also lets promise callbacks run between timers. A time of 0 just lets pending
 * ones finish.
 */
const wait = (time: number) => vi.advanceTimersByTimeAsync(time);

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(phone, { isAllowed: true, files: [], log: [] });
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

const CANCELLED = ['in use', 'started', 'cancelled', 'free'];

// Each row has a name, what happens after pressing, the expected callbacks and the expected log.
it.each<[string, (talk: PushToTalk) => unknown, string[], string[]]>([
  ['a tap that ends before the phone has answered', (talk) => talk.release(), [], []],
  [
    'a short tap',
    async (talk) => {
      // One millisecond before the timer of 500 ms, so the recorder is prepared and discarded but
      // not started.
      await wait(499);
      await talk.release();
    },
    CANCELLED,
    ['ptt_start', 'discard'],
  ],
  [
    'holding for two seconds',
    async (talk) => {
      // Recording starts at 500, so it lasts exactly 2000 ms. That still counts as too short, and
      // an alert explains how to record. One millisecond more, in the next row, makes a note.
      await wait(2500);
      await talk.release();
    },
    CANCELLED,
    ['ptt_start', 'start', 'Hướng dẫn', 'discard'],
  ],
  [
    'holding for more than two seconds',
    async (talk) => {
      await wait(2501);
      await talk.release();
    },
    ['in use', 'started', 'recorded 2001', 'free'],
    ['ptt_start', 'start', 'ptt_stop'],
  ],
  [
    'sliding the finger away before releasing',
    async (talk) => {
      await wait(5000);
      // Ends the note at once, so the release that follows finds nothing and must not call back
      // again.
      talk.cancel();
      await talk.release();
    },
    CANCELLED,
    ['ptt_start', 'start', 'ptt_cancel', 'discard'],
  ],
  [
    'a phone call that takes the microphone',
    async (talk) => {
      await wait(5000);
      phone.takeMicrophone();
      await talk.release();
    },
    CANCELLED,
    ['ptt_start', 'start', 'ptt_cancel', 'discard'],
  ],
])('%s', async (_, act, expected, log) => {
  const { talk, told } = listen();
  // Not awaited, so that the finger can be lifted before permission has been answered.
  void talk.press('lan-minh');
  await act(talk);
  // Gives a timer left behind by mistake the time to show up in the records.
  await wait(5000);
  expect(told).toEqual(expected);
  expect(phone.log).toEqual(log);
});

it('pauses a voice message that is playing, since the microphone would record it', async () => {
  SoundPlayer.playVoice({ url: 'song' });
  await wait(0);
  const { talk } = listen();
  void talk.press();
  await wait(0);
  // Recording hasn't begun yet, so the log shows the discarded recording without the sound for
  // cancelling.
  talk.cancel();
  expect(phone.log).toEqual(['play song', 'pause song', 'ptt_start', 'discard']);
});

it('records nothing without permission', async () => {
  phone.isAllowed = false;
  const { talk, told } = listen();
  void talk.press();
  await wait(5000);
  await talk.release();
  // No file name was requested, so the recorder wasn't even prepared.
  expect([told, phone.files]).toEqual([[], []]);
});

it('keeps a note that is still being saved when the next is recorded, and tells the user when saving fails', async () => {
  const { talk, told } = listen();
  let finish: (address: string) => void = () => undefined;
  phone.keep = () => new Promise((resolve) => (finish = resolve));
  void talk.press('lan-minh');
  await wait(3000);
  void talk.release();
  // The first release has already called stop, so this failure affects the second note alone.
  phone.keep = () => Promise.reject(new Error('The disk is full'));
  void talk.press('lan-minh');
  await wait(4000);
  finish('file:///recordings/first.aac');
  await wait(0);
  await talk.release();
  // The first note lasts from 500 to 3000. When it is saved, the second is still unfinished, so
  // "free" comes only after that one has failed.
  expect(told).toEqual(['in use', 'started', 'in use', 'started', 'recorded 2500', 'cancelled', 'free']);
  expect(phone.log.at(-1)).toBe('Thông báo');
  expect(new Set(phone.files).size).toBe(2);
});
