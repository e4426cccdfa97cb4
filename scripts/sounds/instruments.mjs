export const SAMPLE_RATE = 44_100;

/** The frequency of a note such as "F#5", in Hz. */
export function pitch(note) {
  const [, name, octave] = /^([A-G]#?)(\d)$/.exec(note);
  const step = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'].indexOf(name);
  return 440 * 2 ** ((step - 9) / 12 + Number(octave) - 4);
}

const samplesOf = (seconds) => Math.round(seconds * SAMPLE_RATE);

/** Starts smoothly, so that there is no click. */
const rise = (time, attack) => (time >= attack ? 1 : 0.5 - 0.5 * Math.cos((Math.PI * time) / attack));

/** Overtones as [multiple of the frequency, volume, how much faster they fade]. */
const BODIES = {
  wood: [
    [1, 1, 1],
    [3.93, 0.22, 3.5],
    [9.6, 0.06, 7],
  ],
  glass: [
    [1, 1, 1],
    [2, 0.16, 1.6],
    [2.76, 0.12, 2.4],
    [5.4, 0.05, 5],
  ],
  round: [
    [1, 1, 1],
    [2, 0.12, 1.5],
  ],
};

/**
 * A struck or blown tone. `decay` is the time in which it fades by 60 dB, and `to` is the frequency to which it slides.
 */
export function tone({ at = 0, from, to = from, slide = 0.05, attack = 0.003, decay = 0.3, gain = 1, body = 'round' }) {
  const sound = new Float64Array(samplesOf(at + attack + decay));
  for (const [times, loudness, fading] of BODIES[body]) {
    let phase = 0;
    for (let i = samplesOf(at), time = 0; i < sound.length; i++, time += 1 / SAMPLE_RATE) {
      const bend = Math.min(1, time / slide);
      phase += (2 * Math.PI * times * from * (to / from) ** bend) / SAMPLE_RATE;
      sound[i] += gain * loudness * rise(time, attack) * 10 ** ((-3 * fading * time) / decay) * Math.sin(phase);
    }
  }
  return sound;
}

/** The sound of breath that slides from one frequency to another: noise through a resonant filter. */
export function air({ at = 0, from, to = from, length = 0.15, gain = 1, focus = 0.25 }) {
  const sound = new Float64Array(samplesOf(at + length));
  const start = samplesOf(at);
  let seed = 1;
  let low = 0;
  let band = 0;
  for (let i = start; i < sound.length; i++) {
    const done = (i - start) / (sound.length - start);
    seed = (seed * 48_271) % 2_147_483_647;
    const strength = 2 * Math.sin((Math.PI * from * (to / from) ** done) / SAMPLE_RATE);
    low += strength * band;
    band += strength * (seed / 1_073_741_823.5 - 1 - low - focus * band);
    sound[i] = gain * Math.sin(Math.PI * done) ** 2 * band;
  }
  return sound;
}

/** Combines sounds that play at the same time. */
export function mix(...sounds) {
  const sum = new Float64Array(Math.max(...sounds.map(({ length }) => length)));
  for (const sound of sounds) sound.forEach((value, i) => (sum[i] += value));
  return sum;
}

/** Adds the echo of a small room: a few soft, dull reflections. */
export function room(sound, wet = 0.25) {
  const reflections = [
    [0.031, 0.9],
    [0.047, 0.7],
    [0.071, 0.55],
    [0.103, 0.35],
    [0.149, 0.2],
  ];
  const sum = new Float64Array(sound.length + samplesOf(0.15));
  sum.set(sound);
  for (const [delay, gain] of reflections) {
    let dull = 0;
    sound.forEach((value, i) => {
      dull += 0.25 * (value - dull);
      sum[i + samplesOf(delay)] += wet * gain * dull;
    });
  }
  return sum;
}

/** Sets the peak to a level in dB below full scale, and fades out the end. */
export function master(sound, level) {
  const peak = sound.reduce((highest, value) => Math.max(highest, Math.abs(value)), 0);
  const fade = samplesOf(0.012);
  return sound.map((value, i) => (value / peak) * 10 ** (level / 20) * Math.min(1, (sound.length - 1 - i) / fade));
}
