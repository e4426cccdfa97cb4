import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core';
import { afterAll, afterEach, expect, inject } from 'vitest';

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
      // three cameras, for the pictures of the second never arrive
      '--use-fake-device-for-media-stream=device-count=3',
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

/** What went wrong in the pages of a test, whether anybody saw it or not. */
const troubles: string[] = [];
/** What the errors say that the test causes on purpose. */
const allowed: string[] = [];

afterEach(() => {
  const texts = allowed.splice(0);
  expect(troubles.splice(0).filter((trouble) => !texts.some((text) => trouble.includes(text)))).toEqual([]);
});

/** The browser's own note about a call that failed, not the page's. */
export const FAILED_CALL = 'Failed to load resource';

/** For a test that makes its pages report errors: names a text of each. */
export function allowErrors(...texts: string[]): void {
  allowed.push(...texts);
}

/** What a browser says that was too busy to let the page answer a touch. */
const BUSY = 'Ignored attempt to cancel a touch';

/** Lets the test fail for any error that the page reports. */
export function failOnErrors(page: Page): void {
  page.on('pageerror', (error) => troubles.push(error.stack ?? error.message));
  page.on('console', (message) => {
    const isError = message.type() === 'error' && !message.text().startsWith(BUSY);
    if (isError) troubles.push(`${message.text()} ${message.location().url}`);
  });
}

/** Shows one module of the source tree in a page of its own; `switches` become the page's `phoneTest`. */
export async function openFixture(module: string, switches: object = {}, phone?: BrowserContext): Promise<Page> {
  const page = await (phone ?? (await newPhone())).newPage();
  failOnErrors(page);
  await page.addInitScript((given) => Object.assign(globalThis, { phoneTest: given }), switches);
  // its modules are compiled on demand, hundreds of them; to ask the page would count as a touch
  const isOpen = page.waitForEvent('console', (message) => message.text() === 'fixture: open');
  await Promise.all([page.goto(inject('fixtureUrl') + module), isOpen]);
  return page;
}

/** How far the letters of a phone's font reach above the line and below it, in percent of their size. */
export const FONTS = { low: [90, 21], high: [116, 29] };

/** Has a page draw its texts as on a phone with such a font. The letters themselves come from what the machine has. */
export async function setFont(page: Page, font: keyof typeof FONTS): Promise<void> {
  await page.evaluate(async ([ascent, descent]) => {
    const letters = ['Liberation Sans', 'DejaVu Sans', 'Noto Sans', 'Arial'].map((name) => `local("${name}")`).join();
    const metrics = { ascentOverride: `${ascent}%`, descentOverride: `${descent}%`, lineGapOverride: '0%' };
    document.fonts.clear();
    // the first of the families that all texts name and no machine without Windows has
    document.fonts.add(await new FontFace('Segoe UI', letters, metrics).load());
  }, FONTS[font]);
}
