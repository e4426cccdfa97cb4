/**
 * Creates the background pictures for short posts from the drawings in this folder: `node
 * scripts/backgrounds/make.mjs`. Text in a single colour can cover the whole picture, so the colours within a picture
 * are similar.
 */
import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { chromium } from 'playwright-core';
import { installChromium } from '../install.mjs';

const here = import.meta.dirname;
const target = path.join(here, '../../common-components/res/bg');

mkdirSync(target, { recursive: true });
const browser = await chromium.launch({ executablePath: installChromium() });
const page = await browser.newPage({ viewport: { width: 360, height: 360 }, deviceScaleFactor: 2 });
for (const file of readdirSync(here).filter((name) => name.endsWith('.svg'))) {
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${readFileSync(path.join(here, file), 'utf8')}`);
  const { name } = path.parse(file);
  const picture = await page.screenshot({ path: path.join(target, `${name}.png`) });
  console.log(`${name}.png: ${picture.length} bytes`);
}
await browser.close();
