import type { Browser, BrowserContext, Page } from 'playwright-core';

/**
 * One line of the result. `yardstick` is the baseline: the same measurement of a plain react-native-web page, taken in
 * the same run.
 */
export interface Reading {
  name: string;
  value: string;
  yardstick?: string;
  budget?: string;
  isWithin?: boolean;
}

/** The exports of each file in `bench/`: a title and a function that takes the measurements. */
export interface Figure {
  title: string;
  measure(bench: Bench): Promise<Reading[]>;
}

/** The port at which a build without settings expects its service. */
export const SERVICE_PORT = 4200;

/** The phone for which everything is measured is this many times slower. */
export const SLOWED = 4;

/**
 * Uses one pixel per point, since a machine without a graphics chip would mostly measure the painting of more pixels.
 */
export const PHONE = { viewport: { width: 393, height: 851 }, deviceScaleFactor: 1, isMobile: true, hasTouch: true };

export const medianOf = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1]!;

/** Tools for the benchmarks. Each page is opened on a new phone. */
export class Bench {
  constructor(
    private readonly browser: Browser,
    readonly executablePath: string,
    /** URL of the production build. */
    readonly appUrl: string,
    private readonly pagesUrl: string,
  ) {}

  /** A phone that keeps everything in the folder `profile`. */
  openPhone(profile: string): Promise<BrowserContext> {
    return this.browser.browserType().launchPersistentContext(profile, { executablePath: this.executablePath, ...PHONE });
  }

  async open(address: string): Promise<Page> {
    const phone = await this.browser.newContext(PHONE);
    const page = await phone.newPage();
    page.on('pageerror', (error) => console.error(`${address}: ${error.message}`));
    await page.goto(address);
    return page;
  }

  /** URL of a page in `bench/pages/`. */
  pageUrl(name: string, query: Record<string, string | number> = {}): string {
    const settings = Object.entries(query).map(([key, value]) => [key, String(value)]);
    return `${this.pagesUrl}?${new URLSearchParams([['page', name], ...settings])}`;
  }

  async slowDown(page: Page): Promise<void> {
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  }

  /** Memory used by the page's scripts after garbage collection, in bytes. */
  async heapOf(page: Page): Promise<number> {
    const session = await page.context().newCDPSession(page);
    await session.send('HeapProfiler.collectGarbage');
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    await session.detach();
    return usedSize;
  }
}
