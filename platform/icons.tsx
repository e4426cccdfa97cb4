import { memo, type ComponentType, type ReactElement } from 'react';
import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';
import { whenConnected } from './network';
import { madeOnce } from './styles';

/** An icon font in the format of a font editor. Only names and code points are used. */
export interface IconGlyphMap {
  name: string;
  css_prefix_text?: string;
  css_use_suffix?: boolean;
  hinting?: boolean;
  units_per_em: number;
  ascent: number;
  glyphs: readonly {
    uid?: string;
    css: string;
    code: number;
    src?: string;
    selected: boolean;
    svg: { path: string; width: number };
    search?: readonly string[];
  }[];
}

export interface ImageSource {
  uri: string;
  width?: number;
  height?: number;
  /** Draws the same icon as text, in its own colour or in the given one. That is much faster than a picture. */
  asText?(color?: string): ReactElement;
}

interface IconProps<Name extends string> {
  name: Name;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
}

export type IconComponent<Name extends string> = ComponentType<IconProps<Name>> & {
  /** The icon as a picture, or an empty picture if it is missing or the font can't be loaded. Never rejects. */
  getImageSource(name: Name, size: number, color: string): Promise<ImageSource>;
};

/** The names of the glyphs in an icon set, as in `IconName<typeof AppIcon>`. */
export type IconName<Icons> = Icons extends IconComponent<infer Name> ? Name : never;

/** How long a picture waits for its font, in ms. The app's launch waits for these pictures. */
const FONT_TIME_LIMIT = 1000;
const EMPTY_PICTURE = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
const emptyPicture = (size: number): ImageSource => ({ uri: EMPTY_PICTURE, width: size, height: size });

/** How long to wait before loading a font again, in ms. */
const RETRY_PAUSE = 5000;

let unnamedFonts = 0;

/** URLs of all requested fonts, by font family. */
export const iconFonts = new Map<string, string>();

/** Loads a web font and returns whether it can be used. */
async function loadFont(family: string, address: string): Promise<boolean> {
  if (typeof FontFace === 'undefined') return false;
  iconFonts.set(family, address);
  const face = new FontFace(family, `url(${JSON.stringify(address)})`, { display: 'block' });
  document.fonts.add(face);
  try {
    await face.load();
    return true;
  } catch {
    // a failed font never retries by itself
    document.fonts.delete(face);
    setTimeout(() => void whenConnected().then(() => loadFont(family, address)), RETRY_PAUSE);
    return false;
  }
}

/** Resolves to whether the font was loaded, or to false if it takes too long. */
function inTime(loading: Promise<boolean>): Promise<boolean> {
  return new Promise((resolve) => {
    const limit = setTimeout(resolve, FONT_TIME_LIMIT, false);
    void loading.then((isLoaded) => {
      clearTimeout(limit);
      resolve(isLoaded);
    });
  });
}

function drawGlyph(character: string, family: string, size: number, color: string): ImageSource {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) return emptyPicture(size);
  const scale = Math.max(1, devicePixelRatio);
  const font = `${size * scale}px "${family}"`;
  context.font = font;
  const { width, fontBoundingBoxAscent: ascent, fontBoundingBoxDescent: descent } = context.measureText(character);
  canvas.width = Math.max(1, Math.ceil(width));
  canvas.height = Math.max(1, Math.round(size * scale));
  // resizing the canvas has reset the context
  context.font = font;
  context.fillStyle = color;
  context.fillText(character, 0, (canvas.height + ascent - descent) / 2);
  return { uri: canvas.toDataURL(), width: canvas.width / scale, height: canvas.height / scale };
}

/** Draws a picture only when it is first used. The app asks for all icons of its bars at the start. */
function drawWhenUsed(draw: () => ImageSource): ImageSource {
  let drawn: ImageSource | undefined;
  const picture = () => (drawn ??= draw());
  return {
    get uri() {
      return picture().uri;
    },
    get width() {
      return picture().width;
    },
    get height() {
      return picture().height;
    },
  };
}

/** Creates a component that draws a font's icons by name. The font is loaded when the first icon is drawn. */
export function iconSet<Name extends string = string>(
  map: IconGlyphMap | { family: string; glyphs: Readonly<Record<Name, number>> },
  font: string,
): IconComponent<Name> {
  const named = 'family' in map;
  const family = (named ? map.family : map.name) || `icons-${++unnamedFonts}`;
  const codes = new Map(named ? Object.entries<number>(map.glyphs) : map.glyphs.map(({ css, code }) => [css, code]));
  let loading: Promise<boolean> | undefined;
  const load = () => (loading ??= loadFont(family, font));
  const characterOf = (name: string) => {
    const code = codes.get(name);
    return code === undefined ? undefined : String.fromCodePoint(code);
  };

  function Icon({ name, size = 24, color = 'black', style }: IconProps<Name>) {
    void load();
    const character = characterOf(name);
    const glyph = madeOnce({ fontFamily: family, fontSize: size, lineHeight: size, color });
    return (
      <Text aria-hidden style={[styles.glyph, glyph, !character && { width: size, height: size }, style]}>
        {character}
      </Text>
    );
  }

  async function getImageSource(name: Name, size: number, color: string): Promise<ImageSource> {
    const character = characterOf(name);
    if (character === undefined) return emptyPicture(size);
    const isLoaded = await inTime(load());
    const picture = isLoaded ? drawWhenUsed(() => drawGlyph(character, family, size, color)) : emptyPicture(size);
    // the text appears as soon as its font is loaded, even if that takes longer
    return Object.assign(picture, { asText: (own = color) => <Icon name={name} size={size} color={own} /> });
  }

  return Object.assign(memo(Icon), { getImageSource }) as unknown as IconComponent<Name>;
}

const styles = StyleSheet.create({
  glyph: {
    fontWeight: 'normal',
    fontStyle: 'normal',
    userSelect: 'none',
    // keeps the icon size if the user has enlarged texts, since there is no more room
    WebkitTextSizeAdjust: 'none',
    textSizeAdjust: 'none',
  },
});
