/*
 * Draws stickers and GIFs as SVG and lists the GIFs in pages. No picture is stored: its number
 * picks the shape, mood, motion and color from short lists that repeat, so a number leads to the
 * same choices each time. The entries from trending carry that number in their URLs, with a suffix
 * for the still version.
 */
import { type Motion, MOODS, type Mood, portrait, type Shape, svg } from './drawings';
import { OWN_ADDRESS } from './endpoint';

// Replaces the servers for stickers and GIFs. All pictures are drawn on request.

const ANIMALS: Shape[] = ['rabbit', 'cat', 'pig', 'frog', 'bear', 'chick'];
const FRUITS: Shape[] = ['mango', 'lime', 'coconut', 'plum', 'peach', 'melon'];
const MOTIONS: Motion[] = ['hop', 'sway', 'breathe', 'shake', 'nod'];

interface Album {
  size: number;
  shapes: Shape[];
  isMoving?: boolean;
}

const ALBUMS: Record<string, Album | undefined> = {
  '001': { size: 8, shapes: ['cat'], isMoving: true },
  '002': { size: 25, shapes: ['bear', 'chick', 'peach', 'frog', 'rabbit'] },
  '003': { size: 30, shapes: FRUITS },
  '007': { size: 30, shapes: ANIMALS },
  '008': { size: 30, shapes: ['frog', 'mango', 'plum', 'pig', 'peach', 'coconut'], isMoving: true },
};

/**
 * Wraps around at the end of the list, so an index from 0 up can be as large as needed, but the
 * list must not be empty.
 */
const pick = <Item>(items: readonly Item[], index: number) => items[index % items.length]!;

export function stickerPicture(name: string, number: number): string | undefined {
  const album = ALBUMS[name];
  // Stickers count from 1 up to and including the size, whereas GIFs count from 0.
  if (!album || number < 1 || number > album.size) return undefined;
  const index = number - 1;
  // Sticker 7 of album 002 has index 6: its shape is 6 % 5 = 1, the chick, and its mood is 1 + 1 =
  // 2, the third in MOODS.
  const { length } = album.shapes;
  // each shape has a different mood in every round
  const mood = pick(Object.keys(MOODS) as Mood[], Math.floor(index / length) + (index % length));
  const motion = album.isMoving ? pick(MOTIONS, index) : undefined;
  return svg(240, 240, portrait(pick(album.shapes, index), mood, motion), 120);
}

const GREETINGS: [text: string, mood: Mood, motion: Motion, color: string][] = [
  ['Xin chào!', 'happy', 'hop', '#FFE3B8'],
  ['Ha ha ha', 'laughing', 'shake', '#D7F0DC'],
  ['Thương quá', 'loving', 'breathe', '#FFD9E2'],
  ['Ngủ ngon nha', 'sleepy', 'sway', '#D5DDF7'],
  ['Cố lên!', 'winking', 'hop', '#FFF0B3'],
  ['Hết hồn', 'surprised', 'shake', '#E6DBF5'],
  ['Buồn ghê', 'sad', 'nod', '#D3E9F5'],
  ['Đi cà phê hông?', 'happy', 'sway', '#EFDCCB'],
  ['Cảm ơn nhiều', 'laughing', 'nod', '#DDF3F0'],
  ['Giận rồi đó', 'angry', 'shake', '#FBD5CC'],
];
const GIFS = 60;
const WIDTH = 200;
/**
 * Used for both the drawing and the listed size, so that they agree. Number 4 gives 4 % 3 = 1, so
 * 200.
 */
const heightOf = (number: number) => pick([150, 200, 170], number);

export function gifPicture(number: number, isMoving: boolean): string | undefined {
  if (number >= GIFS) return undefined;
  const [text, mood, motion, color] = pick(GREETINGS, number);
  const height = heightOf(number);
  // Seven shapes against ten greetings repeat a pair only after 70 numbers, which is more than
  // GIFS. With six shapes, number 30 would look just like number 0.
  const shape = pick([...ANIMALS, ...FRUITS.slice(0, 1)], number);
  // Leaves room for the text: a height of 150 gives a drawing of 100 that ends at y = 106, above
  // the text baseline at 134.
  const size = height - 50;
  return svg(
    WIDTH,
    height,
    `<rect width="100%" height="100%" fill="${color}"/>
    <svg x="${(WIDTH - size) / 2}" y="6" width="${size}" height="${size}" viewBox="0 0 120 120">
      ${portrait(shape, mood, isMoving ? motion : undefined)}
    </svg>
    <text x="100" y="${height - 16}" fill="#3B3230" font-family="Roboto, system-ui, sans-serif" font-size="20"
      font-weight="700" text-anchor="middle">${text}</text>`,
  );
}

function describe(number: number, isSticker: boolean) {
  const picture = (name: string) => ({
    url: `${OWN_ADDRESS}/gif/${name}.gif`,
    size: '2000',
    width: String(WIDTH),
    height: String(heightOf(number)),
  });
  const moving = picture(String(number));
  return {
    id: `gif-${number}`,
    type: 'gif',
    title: pick(GREETINGS, number)[0],
    is_sticker: Number(isSticker),
    images: {
      fixed_width: moving,
      fixed_width_downsampled: moving,
      fixed_width_still: picture(`${number}-still`),
    },
  };
}

/** The reply of the GIF service. Accepts any key. */
export function trending(path: string, query: URLSearchParams) {
  const [, kind] = /^\/v1\/(gifs|stickers)\/trending$/.exec(path) ?? [];
  if (!kind) return undefined;
  const offset = Number(query.get('offset'));
  // Offset 50 with limit 25 gives only 50 to 59, so count is 10. A missing parameter becomes 0, so
  // the page is empty without a limit.
  const numbers = Array.from({ length: GIFS }, (_, number) => number).slice(offset, offset + Number(query.get('limit')));
  return {
    data: numbers.map((number) => describe(number, kind === 'stickers')),
    pagination: { total_count: GIFS, count: numbers.length, offset },
  };
}
