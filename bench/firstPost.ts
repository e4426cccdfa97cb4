import type { BrowserContext } from 'playwright-core';
import { startService } from 'service/service';
import { type Bench, type Figure, medianOf, SERVICE_PORT } from './tools/bench';

const MOST = 1.5;
const MOST_UNTIL_TOUCHED = 1000;
const STARTS = 7;

/** When a text appeared, in ms since the start of loading. */
interface Shown {
  /** Possibly drawn before the scripts were loaded, when it couldn't be touched yet. */
  seen: number;
  touchable: number;
}

declare global {
  var shown: Partial<Shown>;
}

function watchFor(text: string) {
  globalThis.shown = {};
  // the content shown before the scripts run is in a separate shadow root
  let early: ShadowRoot | undefined;
  const attach = Element.prototype.attachShadow;
  Element.prototype.attachShadow = function attachShown(init) {
    return (early = attach.call(this, init));
  };
  const note = (name: keyof Shown) =>
    requestAnimationFrame(() => setTimeout(() => (shown[name] ??= performance.now())));
  const look = () => {
    const isTouchable = document.body?.textContent?.includes(text);
    if (isTouchable || early?.textContent?.includes(text)) note('seen');
    if (isTouchable) note('touchable');
    else requestAnimationFrame(look);
  };
  look();
}

/** Opens a new tab for each start, since a reloaded page first has to finish its old work. */
async function timeStarts(bench: Bench, phone: BrowserContext, address: string, text: string): Promise<Shown> {
  const starts: Shown[] = [];
  while (starts.length < STARTS) {
    const page = await phone.newPage();
    await page.addInitScript(watchFor, text);
    await bench.slowDown(page);
    await page.goto(address, { waitUntil: 'commit' });
    await page.waitForFunction(() => shown.seen && shown.touchable, undefined, { timeout: 60_000 });
    starts.push((await page.evaluate(() => shown)) as Shown);
    await page.close();
  }
  return { seen: medianOf(starts.map(({ seen }) => seen)), touchable: medianOf(starts.map(({ touchable }) => touchable)) };
}

export default {
  title: 'First post from stored state',
  async measure(bench) {
    const service = await startService({ port: SERVICE_PORT });
    try {
      const page = await bench.open(bench.appUrl);
      await page.getByRole('button', { name: 'Đồng ý' }).tap();
      const post = 'Nguyễn Hữu Cảnh';
      await page.getByText(post).first().waitFor();
      // it is stored within a few seconds
      await page.waitForTimeout(5000);
      const phone = page.context();
      await page.close();
      const { seen, touchable } = await timeStarts(bench, phone, bench.appUrl, post);
      await phone.close();

      const bare = await bench.open(bench.pageUrl('bare'));
      const words = (await bare.textContent('#root'))!.slice(0, 12);
      const yardstick = (await timeStarts(bench, bare.context(), bare.url(), words)).touchable;
      await bare.context().close();
      return [
        {
          name: 'from the start to the post, ms',
          value: seen.toFixed(0),
          yardstick: yardstick.toFixed(0),
          budget: `${MOST} times`,
          isWithin: seen <= MOST * yardstick,
        },
        {
          name: 'until it can be touched, ms',
          value: touchable.toFixed(0),
          yardstick: yardstick.toFixed(0),
          budget: String(MOST_UNTIL_TOUCHED),
          isWithin: touchable <= MOST_UNTIL_TOUCHED,
        },
      ];
    } finally {
      await service.close();
    }
  },
} satisfies Figure;
