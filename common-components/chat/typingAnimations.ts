// Two small Lottie animations: hopping dots, and a picture with a rising arrow.

type Numbers = readonly number[];
type Key = [time: number, value: Numbers];

/**
 * The last frame. At 30 frames a second, one round takes 36 / 30 = 1.2 seconds.
 */
const END = 36;
const GREY = [0.376, 0.49, 0.545, 1];
/**
 * Tangents for the keyframes: the movement starts slowly and comes to rest slowly.
 */
const EASE = { i: { x: [0.6], y: [1] }, o: { x: [0.4], y: [0] } };

/**
 * Lottie marks a fixed property with a: 0 and its plain value, and an animated one with a: 1 and a
 * list of keyframes.
 */
const still = (k: unknown) => ({ a: 0, k });
const moving = (...keys: Key[]) => ({ a: 1, k: keys.map(([t, s]) => ({ t, s, ...EASE })) });

const fill = { ty: 'fl', c: still(GREY), o: still(100) };
const stroke = { ty: 'st', c: still(GREY), o: still(100), w: still(4), lc: 2, lj: 2 };
/**
 * An open path. Its tangents are zero for each point, so the segments are straight.
 */
const line = (...v: Numbers[]) => ({
  ty: 'sh',
  ks: still({ c: false, v, i: v.map(() => [0, 0]), o: v.map(() => [0, 0]) }),
});

/**
 * The drawing goes in with shapes first and their fill or stroke after them, since a style applies
 * to the shapes before it. The group's own transform has to come last.
 */
function layer(index: number, place: object, opacity: object, ...drawing: object[]): object {
  const ks = { o: opacity, r: still(0), p: place, a: still([0, 0, 0]), s: still([100, 100, 100]) };
  const frame = { ty: 'tr', p: still([0, 0]), a: still([0, 0]), s: still([100, 100]), r: still(0), o: still(100) };
  const shapes = [{ ty: 'gr', it: [...drawing, frame] }];
  return { ddd: 0, ind: index, ty: 4, sr: 1, ks, ao: 0, shapes, ip: 0, op: END, st: 0, bm: 0 };
}

const animation = (w: number, h: number, layers: object[]) => ({
  v: '5.4.4',
  fr: 30,
  ip: 0,
  op: END,
  w,
  h,
  ddd: 0,
  assets: [],
  layers,
});

/**
 * Each dot stands 14 further right and starts 5 frames later. For index 1, x is 24 and the hop
 * runs from frame 5 over the top at 12 to the ground at 19. The last dot lands at frame 24, so all
 * of them rest until 36.
 */
function dot(index: number): object {
  const x = 10 + 14 * index;
  const begin = 5 * index;
  const hop = moving([begin, [x, 16, 0]], [begin + 7, [x, 7, 0]], [begin + 14, [x, 16, 0]], [END, [x, 16, 0]]);
  return layer(index + 1, hop, still(100), { ty: 'el', p: still([0, 0]), s: still([9, 9]) }, fill);
}

export const TYPING_ANIMATION: object = animation(48, 24, [dot(0), dot(1), dot(2)]);

/**
 * The arrow rises from y 30 to 18. It is invisible at frames 0 and 36, so its jump back to the
 * start doesn't show when the animation repeats.
 */
export const SENDING_MEDIA_ANIMATION: object = animation(48, 48, [
  layer(
    1,
    moving([0, [24, 30, 0]], [END, [24, 18, 0]]),
    moving([0, [0]], [8, [100]], [26, [100]], [END, [0]]),
    line([0, 8], [0, -6]),
    line([-6, 0], [0, -6], [6, 0]),
    stroke,
  ),
  layer(2, still([24, 24, 0]), still(100), { ty: 'rc', p: still([0, 0]), s: still([42, 36]), r: still(6) }, stroke),
]);
