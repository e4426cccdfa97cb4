/*
 * Makes WOFF2 icon fonts, each with a table from glyph names to character codes. Our own icons go
 * through draw, which puts the outlines of the SVG files into a glyph map, and then through
 * makeFont, which builds an SVG font, turns it into TrueType and compresses it. Icons of a
 * published set take the shorter way through subsetIconSet, which cuts the wanted glyphs out of
 * the set's font file.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import subsetFont from 'subset-font';
import svg2ttf from 'svg2ttf';
import svgpath from 'svgpath';
import { outline } from './outline.mjs';

/**
 * Found through Node's own lookup, so it doesn't matter in which node_modules folder the package
 * is.
 */
const VECTOR_ICONS = path.dirname(createRequire(import.meta.url).resolve('react-native-vector-icons/package.json'));

/** A real date would change the file at every run. */
const MADE_AT = 0;

function readJson(file) {
  return JSON.parse(readFileSync(file, 'utf8'));
}

/** Adds the outlines of the drawings to the glyph map, which defines the width of each glyph. */
export function draw(map, folder) {
  const glyphs = map.glyphs.map((glyph) => {
    if (!glyph.selected) return glyph;
    const { path: data, width } = outline(readFileSync(path.join(folder, `${glyph.css}.svg`), 'utf8'));
    // The map decides the width, so a drawing that differs stops the run instead of changing the
    // spacing of the icon.
    if (width !== glyph.svg.width) throw new Error(`${glyph.css}.svg is ${width} wide instead of ${glyph.svg.width}`);
    return { ...glyph, svg: { path: data, width } };
  });
  return { ...map, glyphs };
}

function tableOf(glyphs) {
  // Sorted by name, so that the table doesn't depend on the order of the glyphs in their source.
  return Object.fromEntries(glyphs.toSorted(([one], [other]) => (one < other ? -1 : 1)));
}

/** The web font of a glyph map, and its table of names. */
export async function makeFont({ name, units_per_em: em, ascent, glyphs }) {
  const drawn = glyphs.filter(({ selected }) => selected);
  const outlines = drawn.map(({ css, code, svg }) => {
    // Drawings count y downwards from the top, fonts upwards from the baseline. With an ascent of
    // 800 and an em of 1000, the top edge moves from 0 to 800 and the bottom edge from 1000 to
    // -200, which is the descent below.
    const upright = svgpath(svg.path).scale(1, -1).translate(0, ascent);
    return `<glyph glyph-name="${css}" unicode="&#${code};" horiz-adv-x="${svg.width}" d="${upright}"/>`;
  });
  const family = name || 'logo';
  const svgFont =
    `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="${family}" horiz-adv-x="${em}">` +
    `<font-face font-family="${family}" units-per-em="${em}" ascent="${ascent}" descent="${ascent - em}"/>` +
    `<missing-glyph horiz-adv-x="${em}"/>${outlines.join('')}</font></defs></svg>`;
  const sfnt = Buffer.from(svg2ttf(svgFont, { ts: MADE_AT }).buffer);
  // Names every drawn glyph, so this subsetting drops none of them and mainly converts the font to
  // WOFF2.
  const characters = drawn.map(({ code }) => String.fromCodePoint(code)).join('');
  return {
    font: await subsetFont(sfnt, characters, { targetFormat: 'woff2' }),
    table: { family: name, glyphs: tableOf(drawn.map(({ css, code }) => [css, code])) },
  };
}

/** The selected glyphs of a published icon set. An alias is another name for one of its glyphs. */
export async function subsetIconSet(family, { glyphs: names, aliases = {} }) {
  const known = readJson(path.join(VECTOR_ICONS, 'glyphmaps', `${family}.json`));
  // Pairs of the name we use and the name in the set. An alias such as { bin: 'trash' } becomes
  // ['bin', 'trash'], so the table lists "bin" with the code of "trash".
  const wanted = [...names.map((name) => [name, name]), ...Object.entries(aliases)];
  // Checked before the codes are used, since String.fromCodePoint would fail on a missing code
  // without telling which name is wrong.
  const unknown = wanted.filter(([, name]) => !(name in known));
  if (unknown.length) throw new Error(`${family} has no glyph ${unknown.map(([, name]) => `"${name}"`).join(', ')}`);
  const glyphs = wanted.map(([name, drawn]) => [name, known[drawn]]);
  const characters = glyphs.map(([, code]) => String.fromCodePoint(code)).join('');
  const whole = readFileSync(path.join(VECTOR_ICONS, 'Fonts', `${family}.ttf`));
  return {
    font: await subsetFont(whole, characters, { targetFormat: 'woff2', keepFeatures: [], noHinting: true }),
    table: { family, glyphs: tableOf(glyphs) },
  };
}
