import type { Browser, Page } from 'playwright-core';

/** One line of the result. `yardstick` is the same reading of a bare react-native-web page, taken in the same run. */
export interface Reading {
  name: string;
  value: string;
  yardstick?: string;
  budget?: string;
  isWithin?: boolean;
}

/** What each file of `bench/` exports: a title and how to take its readings. */
export interface Figure {
  title: string;
  measure(bench: Bench): Promise<Reading[]>;
}

/** Where a build without settings looks for its service. */
export const SERVICE_PORT = 4200;

/** The processor of the phone that everything is measured for is this much slower. */
const SLOWED = 4;

/** One pixel a point: a machine without a graphics chip would mostly measure how it paints the others. */
const PHONE = { viewport: { width: 393, height: 851 }, deviceScaleFactor: 1, isMobile: true, hasTouch: true };

export const medianOf = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1]!;

/** What a figure works with. Each page is a phone of its own. */
export class Bench {
  constructor(
    private readonly browser: Browser,
    /** The production build. */
    readonly appUrl: string,
    private readonly pagesUrl: string,
  ) {}

  async open(address: string): Promise<Page> {
    const phone = await this.browser.newContext(PHONE);
    const page = await phone.newPage();
    page.on('pageerror', (error) => console.error(`${address}: ${error.message}`));
    await page.goto(address);
    return page;
  }

  /** The address of a page of `bench/pages/`. */
  pageUrl(name: string, query: Record<string, string | number> = {}): string {
    const settings = Object.entries(query).map(([key, value]) => [key, String(value)]);
    return `${this.pagesUrl}?${new URLSearchParams([['page', name], ...settings])}`;
  }

  async slowDown(page: Page): Promise<void> {
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
  }

  /** The bytes that the page's scripts still hold on to. */
  async heapOf(page: Page): Promise<number> {
    const session = await page.context().newCDPSession(page);
    await session.send('HeapProfiler.collectGarbage');
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    await session.detach();
    return usedSize;
  }
}
