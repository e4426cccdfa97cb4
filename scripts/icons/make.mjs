/**
 * Creates the icon fonts: `node scripts/icons/make.mjs`.
 *
 * To add an icon of our own, add a drawing in `app/` and an entry in `appGlyphMap.json`. To add one of a published set,
 * add its name in `iconSets.json`.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { draw, makeFont, subsetIconSet } from './fonts.mjs';

const here = import.meta.dirname;
const target = path.join(here, '../../common-components/icons/fonts');

const read = (name) => JSON.parse(readFileSync(path.join(here, `${name}.json`), 'utf8'));
const write = (folder, name, value) => writeFileSync(path.join(folder, `${name}.json`), `${JSON.stringify(value, null, 2)}\n`);

function ship(name, { font, table }) {
  writeFileSync(path.join(target, `${name}.woff2`), font);
  write(target, name, table);
  console.log(`${name.padEnd(24)}${Object.keys(table.glyphs).length} glyphs, ${font.length} bytes`);
}

for (const name of ['app', 'logo', 'reminders']) {
  const map = draw(read(`${name}GlyphMap`), path.join(here, name));
  write(here, `${name}GlyphMap`, map);
  ship(name, await makeFont(map));
}
for (const [family, wanted] of Object.entries(read('iconSets'))) ship(family, await subsetIconSet(family, wanted));
