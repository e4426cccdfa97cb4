import type { Page } from 'playwright-core';
import { startService } from 'service/service';
import { type Bench, type Figure, medianOf } from './tools/bench';

/** Where a build without settings looks for its service. */
const SERVICE_PORT = 4200;
const MOST = 1.5;
const STARTS = 7;

/** The time from the call of the page to the frame in which the text stands, in ms. */
async function timeStart(page: Page): Promise<number> {
  await page.reload({ waitUntil: 'commit' });
  await page.waitForFunction(() => (globalThis as { firstShown?: number }).firstShown, undefined, { timeout: 60_000 });
  return page.evaluate(() => (globalThis as { firstShown?: number }).firstShown!);
}

/** `isEarly` takes what stands there before the scripts have come, which can't be touched yet. */
async function measureStarts(bench: Bench, page: Page, text: string, isEarly = false): Promise<number> {
  await page.addInitScript(
    ([wanted, takesEarly]) => {
      // it is drawn apart from the page
      let early: ShadowRoot | undefined;
      const attach = Element.prototype.attachShadow;
      Element.prototype.attachShadow = function attachShown(init) {
        const root = attach.call(this, init);
        if (takesEarly) early = root;
        return root;
      };
      const look = () => {
        if ([document.body, early].some((part) => part?.textContent?.includes(wanted))) {
          requestAnimationFrame(() => setTimeout(() => Object.assign(globalThis, { firstShown: performance.now() })));
        } else {
          requestAnimationFrame(look);
        }
      };
      look();
    },
    [text, isEarly] as const,
  );
  await bench.slowDown(page);
  const times: number[] = [];
  for (let start = 0; start < STARTS; start += 1) times.push(await timeStart(page));
  return medianOf(times);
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
      // stored within seconds
      await page.waitForTimeout(5000);
      const phone = page.context();
      const time = await measureStarts(bench, page, post, true);
      const later = await phone.newPage();
      await later.goto(bench.appUrl);
      const usableTime = await measureStarts(bench, later, post);
      const bare = await bench.open(bench.pageUrl('bare'));
      const yardstick = await measureStarts(bench, bare, (await bare.textContent('#root'))!.slice(0, 12));
      return [
        {
          name: 'from the start to the post, ms',
          value: time.toFixed(0),
          yardstick: yardstick.toFixed(0),
          budget: `${MOST} times`,
          isWithin: time <= MOST * yardstick,
        },
        { name: 'until it can be touched, ms', value: usableTime.toFixed(0), yardstick: yardstick.toFixed(0) },
      ];
    } finally {
      await service.close();
    }
  },
} satisfies Figure;
