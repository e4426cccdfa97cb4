// @vitest-environment node
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';
import iconSets from './iconSets.json';
import { draw, makeFont, subsetIconSet } from './fonts.mjs';

const shipped = path.join(import.meta.dirname, '../../common-components/icons/fonts');
const readJson = (file: string) => JSON.parse(readFileSync(file, 'utf8'));

/**
 * One function for each font, under the name of its shipped files. As functions, they make a font
 * only in the test that needs it.
 */
const makers = {
  ...Object.fromEntries(
    ['app', 'logo', 'reminders'].map((name) => [
      name,
      () => {
        const map = readJson(path.join(import.meta.dirname, `${name}GlyphMap.json`));
        // Reads the drawings again instead of using the outlines stored in the map, so a drawing
        // changed without a new run of make.mjs is noticed.
        return makeFont(draw(map, path.join(import.meta.dirname, name)));
      },
    ]),
  ),
  ...Object.fromEntries(Object.entries(iconSets).map(([family, wanted]) => [family, () => subsetIconSet(family, wanted)])),
};

test.each(Object.keys(makers))('the font "%s" matches its drawings or names', async (name) => {
  const { font, table } = await makers[name]!();
  expect(readJson(path.join(shipped, `${name}.json`))).toEqual(table);
  // Compares byte by byte, which works only while the same input gives the same file; this is why
  // makeFont uses a fixed date.
  expect(font.equals(readFileSync(path.join(shipped, `${name}.woff2`)))).toBe(true);
});

test('refuses a glyph that is missing in its set', async () => {
  // The message lists just the names that are not in the set.
  await expect(subsetIconSet('Feather', { glyphs: ['link', 'chainsaw'] })).rejects.toThrow('"chainsaw"');
});
