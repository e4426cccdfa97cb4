import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core';
import { afterAll, inject } from 'vitest';

/** The phone that everything is drawn for. */
const PHONE: BrowserContextOptions = {
  viewport: { width: 393, height: 851 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'vi-VN',
  timezoneId: 'Asia/Ho_Chi_Minh',
  serviceWorkers: 'allow',
};

let browser: Promise<Browser> | undefined;

function getBrowser(): Promise<Browser> {
  browser ??= chromium.launch({
    executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      // as phones do
      '--autoplay-policy=user-gesture-required',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
    ],
  });
  return browser;
}

afterAll(async () => {
  await (await browser)?.close();
  browser = undefined;
});

/** A phone of its own: no storage or login is shared with another one. */
export async function newPhone(options: BrowserContextOptions = {}): Promise<BrowserContext> {
  return (await getBrowser()).newContext({ ...PHONE, ...options });
}

/** Shows one module of the source tree in a page of its own; `switches` become the page's `phoneTest`. */
export async function openFixture(module: string, switches: object = {}, phone?: BrowserContext): Promise<Page> {
  const page = await (phone ?? (await newPhone())).newPage();
  await page.addInitScript((given) => Object.assign(globalThis, { phoneTest: given }), switches);
  await page.goto(inject('fixtureUrl') + module);
  return page;
}
