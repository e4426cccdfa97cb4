import { startService } from 'service/service';
import { type Figure, type Reading, SERVICE_PORT } from './tools/bench';
import { timeWork } from './tools/frames';
import { openTab, signIn, TABS } from './tools/signIn';

const BUDGET = 2;
/** In ms: how long to wait until a screen has loaded, and how long to measure it afterwards. */
const SETTLING = 15_000;
const WATCHED = 30_000;

export default {
  title: 'At rest, with nobody touching the phone',
  async measure(bench) {
    const service = await startService({ port: SERVICE_PORT });
    const page = await bench.open(bench.appUrl);
    try {
      await signIn(page);
      await bench.slowDown(page);
      const readings: Reading[] = [];
      for (const tab of TABS) {
        await openTab(page, tab);
        await page.waitForTimeout(SETTLING);
        // otherwise the browser does it some seconds later: 80 ms that have nothing to do with the screen at rest
        await bench.heapOf(page);
        const stopWork = await timeWork(page);
        await page.waitForTimeout(WATCHED);
        // from percent to ms per second
        const work = 10 * (await stopWork());
        readings.push({ name: `${tab}, ms a second`, value: work.toFixed(1), budget: String(BUDGET), isWithin: work < BUDGET });
      }
      return readings;
    } finally {
      await page.context().close();
      await service.close();
    }
  },
} satisfies Figure;
