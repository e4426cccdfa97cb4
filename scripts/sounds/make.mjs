/**
 * Creates the sounds of the app: `node scripts/sounds/make.mjs`. Needs the encoder `lame` from the system's packages.
 *
 * All tunes use only the notes D, E, F#, A and B, so that overlapping sounds are in harmony.
 */
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { air, master, mix, pitch, room, SAMPLE_RATE, tone } from './instruments.mjs';

const target = path.join(import.meta.dirname, '../../common-components/res/sounds');

/**
 * `at` and `decay` are in seconds. For example, glass('A6', 0.055, 0.22, 0.35) is silent for 55
 * ms, then rings at 1760 Hz and fades by 60 dB in about 220 ms. `gain` only balances the parts of
 * one sound, since `master` rescales the mixed peak.
 */
const glass = (note, at, decay, gain = 1) => tone({ at, from: pitch(note), decay, gain, body: 'glass' });
/**
 * The attack is half of the default 3 ms, which makes the start a harder knock.
 */
const wood = (note, at, decay, gain = 1) => tone({ at, from: pitch(note), decay, gain, body: 'wood', attack: 0.0015 });
/** A bursting bubble: a quick upward slide. */
const pop = (note, at, gain = 1) =>
  tone({ at, from: pitch(note) / 2, to: pitch(note), slide: 0.045, attack: 0.004, decay: 0.13, gain });

/** Name, peak level in dB, and sound. Frequent sounds are quiet and short, and calls are loud. */
const SOUNDS = [
  ['react_vop', -11, mix(pop('D6', 0), glass('A6', 0.055, 0.22, 0.35))],
  ['post_ok', -10, room(mix(glass('D5', 0, 0.4, 0.8), glass('F#5', 0.09, 0.4, 0.8), glass('A5', 0.18, 0.6)))],
  ['button_click', -18, mix(wood('B6', 0, 0.03), air({ from: 3500, to: 2500, length: 0.012, gain: 0.5 }))],
  ['message_sent', -13, mix(air({ from: 700, to: 3200, length: 0.16, gain: 0.5 }), pop('E6', 0.07, 0.8))],
  ['message_light', -14, mix(pop('A5', 0), pop('D6', 0.075, 0.6))],
  ['message_hard', -5, room(mix(glass('A5', 0, 0.45), glass('F#5', 0.12, 0.4, 0.9), glass('D6', 0.24, 0.65)))],
  [
    'message_knock',
    -5,
    room(mix(wood('D5', 0, 0.12), wood('D5', 0.14, 0.14), glass('A5', 0.32, 0.35, 0.7), glass('D6', 0.41, 0.55, 0.8))),
  ],
  ['message_seen', -13, room(mix(glass('A5', 0, 0.3, 0.7), glass('E6', 0.08, 0.45, 0.8)), 0.2)],
  ['ptt_start', -12, mix(tone({ from: pitch('A5'), decay: 0.12 }), tone({ at: 0.07, from: pitch('D6'), decay: 0.16 }))],
  ['ptt_stop', -12, mix(tone({ from: pitch('D6'), decay: 0.12 }), tone({ at: 0.07, from: pitch('A5'), decay: 0.18 }))],
  [
    'ptt_cancel',
    -12,
    mix(
      tone({ from: pitch('A5'), to: pitch('D5'), slide: 0.14, decay: 0.24 }),
      air({ from: 2200, to: 500, length: 0.18, gain: 0.35 }),
    ),
  ],
  [
    'dating_love_effect',
    -10,
    room(mix(...['D5', 'A5', 'B5', 'F#6', 'A6'].flatMap((note, i) => [pop(note, i * 0.1, 0.5), glass(note, i * 0.1, 0.5, 0.5)]))),
  ],
  [
    'dating_matched',
    -7,
    room(
      mix(
        ...['D5', 'F#5', 'A5', 'D6'].map((note, i) => glass(note, i * 0.085, 0.9, 0.7)),
        ...['A5', 'D6', 'F#6'].map((note) => glass(note, 0.45, 1.2, 0.5)),
      ),
    ),
  ],
  ['sound_pull_down', -17, tone({ from: pitch('D5'), to: pitch('A5'), slide: 0.12, attack: 0.03, decay: 0.2 })],
  ['sound_refresh', -15, mix(pop('A5', 0, 0.8), glass('D6', 0.05, 0.25, 0.5))],
];

// Encodes one sound after another. A failure ends the run, and the files written before it stay.
for (const [name, level, sound] of SOUNDS) {
  // Converts to 16-bit samples. A level of -11 dB gives a peak of about 0.282, or 9235 of 32767.
  // Levels must not exceed 0, because Int16Array wraps larger values around instead of clipping
  // them.
  const samples = Int16Array.from(master(sound, level), (value) => Math.round(value * 32_767));
  // Raw input has no header, so the rate (in kHz, here 44.1), the single channel and the sample
  // width must be given and must match `samples`.
  const options = ['-r', '-s', `${SAMPLE_RATE / 1000}`, '-m', 'm', '--bitwidth', '16', '-V', '4', '-q', '0', '--quiet'];
  // The lone '-' makes lame read standard input. The buffer is built from `samples.buffer` to pass
  // on the bytes; built from `samples` itself, it would cut each sample to one byte.
  const { status, error, stderr } = spawnSync('lame', [...options, '-', path.join(target, `${name}.mp3`)], {
    input: Buffer.from(samples.buffer),
  });
  // If lame can't be started, `status` is null and `error` holds the cause. If it ran and failed,
  // its own message is in `stderr`.
  if (status !== 0) throw error ?? new Error(`lame could not encode ${name}: ${stderr}`);
}
