/*
 * Turns texts and colours into display colours. A text is hashed to pick an entry from a fixed
 * table, so the same title gets the same colour without storing it. A colour is parsed into red,
 * green and blue, from which a readable counterpart is chosen or an inverted one computed.
 */
import { lookUp } from './lookUp';
import { hashStringToNumber } from './text';

/** Eight palettes, each from dark to light. */
export const COLOR_PALLET = [
  ['#20303C', '#43515C', '#66737C', '#858F96', '#A3ABB0', '#C2C7CB', '#E0E3E5', '#F2F4F5'],
  ['#00AAAF', '#32BABC', '#3CC7C5', '#64D4D2', '#8BDFDD', '#B1E9E9', '#D8F4F4', '#EBF9F9'],
  ['#00A65F', '#32B76C', '#65C888', '#84D3A0', '#A3DEB8', '#C1E9CF', '#E8F7EF', '#F3FBF7'],
  ['#E2902B', '#FAA030', '#FAAD4D', '#FBBD71', '#FCCE94', '#FDDEB8', '#FEEFDB', '#FEF7ED'],
  ['#D9644A', '#E66A4E', '#F27052', '#F37E63', '#F7A997', '#FAC6BA', '#FCE2DC', '#FEF0ED'],
  ['#CF262F', '#EE2C38', '#F2564D', '#F57871', '#F79A94', '#FABBB8', '#FCDDDB', '#FEEEED'],
  ['#8B1079', '#A0138E', '#B13DAC', '#C164BD', '#D08BCD', '#E0B1DE', '#EFD8EE', '#F7EBF7'],
  ['#48217B', '#542790', '#733CA6', '#8F63B8', '#AB8ACA', '#C7B1DB', '#E3D8ED', '#F1EBF6'],
] as const;

/** Pairs of a strong and a pale colour. */
export const GRADIENT_COLOR = [
  ['#20303C', '#F2F4F5'],
  ['#3182C8', '#ecf5fd'],
  ['#00AAAF', '#EBF9F9'],
  ['#00A65F', '#F3FBF7'],
  ['#E2902B', '#FEF7ED'],
  ['#D9644A', '#FEF0ED'],
  ['#CF262F', '#FEEEED'],
  ['#8B1079', '#F7EBF7'],
  ['#48217B', '#F1EBF6'],
] as const;

function choose<Item>(items: readonly Item[], text: string | null | undefined): Item {
  // The remainder keeps the sign of the hash, so Math.abs comes after it: with 8 items, -13 gives
  // -5 and then index 5. Adding, removing or moving items changes the colours of existing texts.
  return items[Math.abs(hashStringToNumber(text) % items.length)]!;
}

/** The default colour of a topic. */
export function getTopicColor(title: string | null | undefined): string {
  // Index 5 is one of the pale shades, such as #C2C7CB in the first palette.
  return choose(COLOR_PALLET, title)[5];
}

export function getGradientOfString(text: string | null | undefined): readonly [strong: string, pale: string] {
  return choose(GRADIENT_COLOR, text);
}

/**
 * Transparent is treated as a white background.
 */
const HEX_BY_NAME: Partial<Record<string, string>> = { transparent: 'ffffff', white: 'ffffff', black: '000000' };

function componentsOf(color: string): [red: number, green: number, blue: number] | undefined {
  // Doubles the digits of the short form, so #1af becomes 11aaff.
  const hex = lookUp(HEX_BY_NAME, color) ?? color.replace(/^#/, '').replace(/^(.)(.)(.)$/, '$1$1$2$2$3$3');
  // Other notations, such as rgb() or eight digits with alpha, end here and lead to the caller's
  // fallback.
  if (!/^[\da-f]{6}$/i.test(hex)) return undefined;
  const component = (index: number) => Number.parseInt(hex.slice(index, index + 2), 16);
  return [component(0), component(2), component(4)];
}

/** Chooses the value that is readable on the colour. Without both values, returns the inverted colour. */
export function getOpositeColor(
  color: string | null | undefined,
  onDark?: string,
  onLight?: string,
  fallback = '#FFFFFF',
): string {
  const components = color && componentsOf(color);
  if (!components) return fallback;
  if (!onDark || !onLight) {
    // #20303C becomes #dfcfc3. The padding keeps two digits per component when the inverted value
    // is below 16.
    return `#${components.map((component) => (255 - component).toString(16).padStart(2, '0')).join('')}`;
  }
  const [red, green, blue] = components;
  // Weighted brightness, in which green counts most. #FAA030 gives about 174 and gets onLight,
  // while #E2902B gives about 157 and gets onDark.
  return 0.299 * red + 0.587 * green + 0.114 * blue > 160 ? onLight : onDark;
}

export function getBlackOrWhiteColor(color: string | null | undefined, fallback?: string): string {
  return getOpositeColor(color, '#ffffff', '#000000', fallback);
}
