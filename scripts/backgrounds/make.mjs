/**
 * Makes the pictures behind short posts from the drawings beside this file: `node scripts/backgrounds/make.mjs`. Text of
 * one colour stands on each, all over it, so their own colours stay close together.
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
