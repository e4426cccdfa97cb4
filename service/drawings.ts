/**
 * Draws pictures as SVG text, without files or stored state: default avatars and backgrounds,
 * video stills, and animals or fruits with faces. The defaults take their colour from the bytes of
 * an id, so the same id gives the same picture each time. Portraits are put together from small
 * string pieces on a canvas of 120 by 120, where a shape, a mood and an optional motion can be
 * combined freely. Later pieces are painted over earlier ones, so the order in which strings are
 * joined matters.
 */
const COLORS = ['#0E8C7B', '#D9632F', '#5B6BC0', '#B5487D', '#3D8B4F', '#A5742A', '#2F7FB5', '#8A5BB0', '#C24A4A'];

/** Always the same colour for the same id. */
const colorOf = (id: string) => COLORS[Buffer.from(id).reduce((sum, byte) => sum + byte, 0) % COLORS.length]!;

/** `units` is the width in the units of the content. */
export const svg = (width: number, height: number, content: string, units = width) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
    viewBox="0 0 ${units} ${(units * height) / width}">${content}</svg>`;

/** The default picture: the initials of family and given name, or a simple head without a name. */
export function initials(id: string, name = ''): string {
  // Filtering drops the empty strings that split returns for spaces at either end, and for an
  // empty name.
  const words = name.split(/\s+/).filter(Boolean);
  // The set merges equal first and last words, so a single name gives one letter. Code points keep
  // characters outside the basic plane whole, where charAt would cut them in half.
  const letters = [...new Set([words[0], words.at(-1)])].map((word) => word?.codePointAt(0));
  // Letters are written as numeric references: Ada Maria Lovelace becomes &#65;&#76;, and a name
  // starting with < shows that sign instead of opening an element. Without a name the text stays
  // empty, which selects the head below.
  const text = letters.map((letter) => (letter ? `&#${letter};` : '')).join('');
  const inside = text
    ? `<text x="100" y="103" fill="#fff" font-family="Roboto, system-ui, sans-serif" font-size="80" font-weight="500"
        text-anchor="middle" dominant-baseline="central" style="text-transform: uppercase">${text}</text>`
    : '<g fill="#fff" opacity=".85"><circle cx="100" cy="80" r="36"/><path d="M28 200a72 72 0 0 1 144 0z"/></g>';
  // The colour index is the sum of the id's bytes modulo nine. For the id ab that is 97 + 98 =
  // 195, and 195 % 9 = 6, the seventh colour.
  return svg(200, 200, `<rect width="200" height="200" fill="${colorOf(id)}"/>${inside}`);
}

/** The default background of a conversation: pale hills. */
export const hills = (id: string) =>
  svg(
    360,
    640,
    `<rect width="360" height="640" fill="#F4F7F6"/>
    <g fill="${colorOf(id)}">
      <circle cx="270" cy="150" r="46" opacity=".1"/>
      <path opacity=".08" d="M0 430q70-90 150-50t210-70v330H0z"/>
      <path opacity=".1" d="M0 520q110-100 200-40t160-30v190H0z"/>
    </g>`,
  );

/** The preview picture of a video: hills in the evening. */
export function videoStill(id: string, ratio = 16 / 9): string {
  // The width is fixed and the height follows from the ratio: 16:9 gives 640 by 360, and 9:16
  // gives 640 by 1138 after rounding.
  const [width, height] = [640, Math.round(640 / ratio)];
  // The inner drawing has its own view box and is sliced, so it fills any ratio without
  // distortion. It is aligned to the bottom, which keeps the hills at the lower edge, and a tall
  // still loses the sides.
  return svg(
    width,
    height,
    `<rect width="100%" height="100%" fill="${colorOf(id)}"/>
    <svg viewBox="0 0 360 200" preserveAspectRatio="xMidYMax slice">
      <circle cx="206" cy="74" r="18" fill="#fff" opacity=".5"/>
      <path opacity=".25" d="M0 130q90-60 170-20t190-50v140H0z"/>
      <path opacity=".35" d="M0 180q110-60 200-24t160-18v62H0z"/>
    </svg>`,
  );
}

const INK = '#3B3230';

const line = (path: string, width = 4) =>
  `<path d="${path}" fill="none" stroke="${INK}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const dot = (x: number, y: number, radius: number, color = INK) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}"/>`;
/**
 * Adds a mirror image, with x becoming 120 - x. An eye at 43 gets its partner at 77, so pieces
 * meant for this are drawn for the left half only.
 */
const twice = (half: string) => `${half}<g transform="matrix(-1 0 0 1 120 0)">${half}</g>`;

/**
 * The white highlight comes second, otherwise the pupil would cover it.
 */
const OPEN_EYE = dot(43, 62, 6) + dot(45, 60, 2, '#fff');
const CLOSED_EYE = line('M36 64q7-9 14 0');
/**
 * Runs from 51 to 69 and is thus already centred on 60, the axis of the face. It must not be
 * mirrored.
 */
const SMILE = line('M51 77q9 9 18 0');
const HEART = '<path d="M43 71q-13-9-9-15t9 1q5-7 9-1t-9 15z" fill="#E0475B"/>';
const LAUGH = `<path d="M48 75h24q-2 16-12 16t-12-16z" fill="${INK}"/><path d="M53 87q7-6 14 0-7 7-14 0z" fill="#F28B8B"/>`;

/** Eyes and mouths for a face of 120 by 120. */
export const MOODS = {
  happy: twice(OPEN_EYE) + SMILE,
  laughing: twice(CLOSED_EYE) + LAUGH,
  loving: twice(HEART) + SMILE,
  winking: `${OPEN_EYE}${line('M70 62h13')}${SMILE}<path d="M59 82h9v5a4.5 4.5 0 0 1-9 0z" fill="#F28B8B"/>`,
  surprised: twice(dot(43, 60, 7) + dot(45, 57, 2.5, '#fff')) + dot(60, 82, 6),
  sleepy: `${twice(line('M36 62q7 6 14 0'))}${dot(60, 80, 3)}<text x="88" y="36" font-size="20" font-weight="700" fill="#5B6BC0">z</text>`,
  sad: `${twice(OPEN_EYE)}${line('M51 84q9-9 18 0')}<path d="M82 70q8 12 0 13t0-13z" fill="#5FB4E5"/>`,
  angry: twice(OPEN_EYE + line('M35 51l13 5')) + line('M52 82h16'),
};
export type Mood = keyof typeof MOODS;

/**
 * The common head. It reaches from 28 to 108 in height, so ears and leaves have to extend above
 * that to be seen.
 */
const round = (color: string) => `<ellipse cx="60" cy="68" rx="44" ry="40" fill="${color}"/>`;
const LEAF = '<path d="M60 30q4-18 24-16-4 18-24 16z" fill="#4E9F50"/><path d="M60 34v-12" stroke="#7A5230" stroke-width="4"/>';

/**
 * Ears are joined before the head, which covers their lower ends. Each shape has to leave room for
 * the cheeks and the face, whose positions are the same for all of them.
 */
const SHAPES = {
  cat: twice('<path d="M20 58l2-42 28 18z" fill="#F2A65A"/><path d="M26 44l1-17 13 9z" fill="#F9D0B0"/>') + round('#F2A65A'),
  bear: twice(dot(26, 34, 15, '#B98258') + dot(26, 34, 8, '#E3BE98')) + round('#B98258'),
  rabbit:
    twice('<ellipse cx="42" cy="26" rx="11" ry="25" fill="#EDE6F2"/><ellipse cx="42" cy="26" rx="5" ry="17" fill="#F6B9C8"/>') +
    round('#EDE6F2'),
  pig: `${twice('<path d="M22 52l4-30 24 12z" fill="#EE9DB0"/>')}${round('#F7B7C5')}`,
  frog: twice(dot(38, 36, 15, '#7CC36A')) + round('#7CC36A'),
  chick: `<path d="M52 32q-2-18 8-18 1 8 2 12 6-8 10-4-4 8-8 12z" fill="#F0B429"/>${round('#FFD95A')}`,
  mango: `${LEAF}<path d="M60 28c34-4 48 24 42 48s-30 36-56 30-34-34-24-54 22-22 38-24z" fill="#FFC043"/>`,
  lime: `${LEAF}${round('#A6D854')}`,
  coconut: `${LEAF}${round('#C79A6B')}<path d="M22 50q38-34 76 0-38-14-76 0z" fill="#A87B4F"/>`,
  plum: `${LEAF}${round('#B58AD6')}`,
  peach: `${LEAF}${round('#FFB199')}`,
  melon: `${LEAF}${round('#6CC08B')}<path d="M34 36q-12 32 0 64M86 36q12 32 0 64" fill="none" stroke="#3F9A63" stroke-width="5"/>`,
};
export type Shape = keyof typeof SHAPES;

/**
 * Each entry holds the transform type, its key values and the duration in seconds. First and last
 * values are equal, so that the endless loop doesn't jump. The rotations turn around 60 110, just
 * below the head, which makes it tilt from its base.
 */
const MOTIONS = {
  hop: ['translate', '0 0;0 -12;0 0', 0.7],
  sway: ['rotate', '-8 60 110;8 60 110;-8 60 110', 1.6],
  breathe: ['scale', '1;.92;1', 1.2],
  shake: ['translate', '-4 0;4 0;-4 0', 0.3],
  nod: ['rotate', '0 60 110;6 60 110;0 60 110', 0.9],
} as const;
export type Motion = keyof typeof MOTIONS;

/** An animal or fruit with a face, 120 by 120, with an optional endless animation. */
export function portrait(shape: Shape, mood: Mood, motion?: Motion): string {
  // Without a motion, the empty array leaves all three undefined, and no animation element is
  // written.
  const [type, values, seconds] = motion ? MOTIONS[motion] : [];
  const animation = type
    ? `<animateTransform attributeName="transform" type="${type}" values="${values}" dur="${seconds}s" repeatCount="indefinite"/>`
    : '';
  // The animation is a child of the group and so moves shape, cheeks and face together. The result
  // is only a fragment: it needs an enclosing svg element with 120 units.
  return `<g>${animation}${SHAPES[shape]}${twice(dot(30, 76, 6, '#F0808066'))}${MOODS[mood]}</g>`;
}
