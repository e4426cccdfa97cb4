import type { Page } from 'playwright-core';
import { type Bench, type Figure, medianOf } from './tools/bench';

const LENGTH = 5000;
/** A common name, so that there are suggestions while it is being typed. */
const NAME = 'Tran Thi Minh Khai';
const ROUNDS = 5;
const MOST = 1.3;

/** Opens a slow phone with a text that ends with the beginning of a name. */
async function openText(bench: Bench, query: Record<string, string>): Promise<Page> {
  const page = await bench.open(bench.pageUrl('writing', { length: LENGTH, name: NAME, ...query }));
  await page.getByRole('textbox').focus();
  await page.keyboard.press('Control+End');
  await page.keyboard.type(' @t');
  await page.waitForTimeout(1000);
  await page.evaluate(recordKeys);
  await bench.slowDown(page);
  return page;
}

declare global {
  /** From each key press until its frame is drawn, in ms. */
  var keyTimes: number[];
}

function recordKeys() {
  globalThis.keyTimes = [];
  addEventListener('keydown', ({ timeStamp }) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => keyTimes.push(performance.now() - timeStamp);
    requestAnimationFrame(() => port2.postMessage(undefined));
  });
}

/** Types the rest of the name and deletes it. */
async function typeName(page: Page): Promise<void> {
  for (const letter of NAME.slice(1).toLowerCase()) await page.keyboard.press(letter, { delay: 50 });
  for (const _ of NAME.slice(1)) await page.keyboard.press('Backspace', { delay: 50 });
}

export default {
  title: `Typing a name after ${LENGTH.toLocaleString('en')} characters, with people suggested`,
  async measure(bench) {
    const own = await openText(bench, {});
    const { width } = (await own.getByRole('textbox').boundingBox())!;
    const plain = await openText(bench, { plain: String(width) });
    // alternating, so that other load on the machine affects both
    for (let round = 0; round < ROUNDS; round += 1) for (const page of [own, plain]) await typeName(page);
    if (!(await own.getByRole('listitem').count())) throw new Error('Nobody was suggested');
    const value = medianOf(await own.evaluate(() => keyTimes));
    const yardstick = medianOf(await plain.evaluate(() => keyTimes));
    await Promise.all([own, plain].map((page) => page.context().close()));
    return [
      {
        name: 'from a key to its frame, median in ms',
        value: value.toFixed(0),
        yardstick: yardstick.toFixed(0),
        budget: (MOST * yardstick).toFixed(0),
        isWithin: value <= MOST * yardstick,
      },
    ];
  },
} satisfies Figure;
