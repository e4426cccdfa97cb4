import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { startService } from 'service/service';
import { type Figure, medianOf, PHONE, SERVICE_PORT, SLOWED } from './tools/bench';
import { PlainBrowser } from './tools/PlainBrowser';

const MOST = 1.5;
const MOST_UNTIL_TOUCHED = 1000;
const STARTS = 7;
/** The browser keeps compiled code from the second start on, and uses it from the third. */
const STARTS_BEFORE = 3;
/** How long a page stays open after its content is there, in ms. Meanwhile it stores its state. */
const SETTLING = 3000;
/** After the user has left it, the app saves its screen for the next start; in ms. */
const LEAVING = 2000;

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
    requestAnimationFrame(() => {
      // whichever comes first shows that the frame is done
      const end = () => (shown[name] ??= performance.now());
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = end;
      port2.postMessage(undefined);
      requestAnimationFrame(end);
    });
  const look = () => {
    const isTouchable = document.body?.textContent?.includes(text);
    if (isTouchable || early?.textContent?.includes(text)) note('seen');
    if (isTouchable) note('touchable');
    else requestAnimationFrame(look);
  };
  look();
}

/** Opens a new tab for each start, since a reloaded page first has to finish its old work. */
async function timeStart(browser: PlainBrowser, url: string, text: string): Promise<Shown> {
  const tab = await browser.openTab();
  const { viewport, deviceScaleFactor, isMobile } = PHONE;
  await tab.send('Emulation.setDeviceMetricsOverride', { ...viewport, deviceScaleFactor, mobile: isMobile });
  await tab.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  await tab.send('Page.enable');
  await tab.send('Page.addScriptToEvaluateOnNewDocument', { source: `(${watchFor})(${JSON.stringify(text)})` });
  await tab.send('Page.navigate', { url });
  let times: Partial<Shown> = {};
  while (!times.seen || !times.touchable) {
    await wait(500);
    const { result } = await tab.send('Runtime.evaluate', { expression: 'globalThis.shown', returnByValue: true });
    times = (result as { value?: Partial<Shown> }).value ?? {};
  }
  await wait(SETTLING);
  await tab.send('Page.navigate', { url: 'about:blank' });
  await wait(LEAVING);
  await tab.close();
  return times as Shown;
}

async function timeStarts(browser: PlainBrowser, url: string, text: string): Promise<Shown> {
  const starts: Shown[] = [];
  for (let start = -STARTS_BEFORE; start < STARTS; start += 1) {
    const times = await timeStart(browser, url, text);
    if (start >= 0) starts.push(times);
  }
  return { seen: medianOf(starts.map(({ seen }) => seen)), touchable: medianOf(starts.map(({ touchable }) => touchable)) };
}

export default {
  title: 'First post from stored state',
  async measure(bench) {
    const service = await startService({ port: SERVICE_PORT });
    const profile = mkdtempSync(path.join(tmpdir(), 'bench-'));
    try {
      const phone = await bench.openPhone(profile);
      const page = phone.pages()[0]!;
      await page.goto(bench.appUrl);
      await page.getByRole('button', { name: 'Đồng ý' }).tap();
      const post = 'Nguyễn Hữu Cảnh';
      await page.getByText(post).first().waitFor();
      await page.waitForTimeout(SETTLING);
      await page.goto(bench.pageUrl('bare'));
      const words = (await page.textContent('#root'))!.slice(0, 12);
      await phone.close();

      const browser = new PlainBrowser(bench.executablePath, profile);
      const { seen, touchable } = await timeStarts(browser, bench.appUrl, post);
      const yardstick = (await timeStarts(browser, bench.pageUrl('bare'), words)).touchable;
      await browser.close();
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
      rmSync(profile, { recursive: true, force: true });
      await service.close();
    }
  },
} satisfies Figure;
