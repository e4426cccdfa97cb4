import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core';
import { afterAll, afterEach, expect, inject } from 'vitest';

/** The phone for which the app is designed. */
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
      // three simulated cameras, since the second one never sends any frames
      '--use-fake-device-for-media-stream=device-count=3',
      '--use-fake-ui-for-media-stream',
      // as on phones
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

/** Creates a new phone with its own storage and session. */
export async function newPhone(options: BrowserContextOptions = {}): Promise<BrowserContext> {
  return (await getBrowser()).newContext({ ...PHONE, ...options });
}

/** All errors in the pages of a test, including those that aren't visible. */
const troubles: string[] = [];
/** Texts of errors that the test causes on purpose. */
const allowed: string[] = [];

afterEach(() => {
  const texts = allowed.splice(0);
  expect(troubles.splice(0).filter((trouble) => !texts.some((text) => trouble.includes(text)))).toEqual([]);
});

/** The browser's own message about a failed call. */
export const FAILED_CALL = 'Failed to load resource';

/** For tests that cause errors in their pages: each text must be part of an error message. */
export function allowErrors(...texts: string[]): void {
  allowed.push(...texts);
}

/** The browser logs this if it is too busy to wait for the page's reaction to a touch. */
const BUSY = 'Ignored attempt to cancel a touch';

/** Fails the test if the page reports any error. */
export function failOnErrors(page: Page): void {
  page.on('pageerror', (error) => troubles.push(error.stack ?? error.message));
  page.on('console', (message) => {
    const isError = message.type() === 'error' && !message.text().startsWith(BUSY);
    if (isError) troubles.push(`${message.text()} ${message.location().url}`);
  });
}

/** Shows a module of the source tree in a page of its own. `switches` becomes the global variable `phoneTest`. */
export async function openFixture(module: string, switches: object = {}, phone?: BrowserContext): Promise<Page> {
  const page = await (phone ?? (await newPhone())).newPage();
  failOnErrors(page);
  await page.addInitScript((given) => Object.assign(globalThis, { phoneTest: given }), switches);
  // running code in the page to find out would count as a touch
  const isOpen = page.waitForEvent('console', (message) => message.text() === 'fixture: open');
  await Promise.all([page.goto(inject('fixtureUrl') + module), isOpen]);
  return page;
}

/** Ascent and descent of phones' fonts, in percent of the font size. */
export const FONTS = { low: [90, 21], high: [116, 29] };

/** Draws the page's texts with the metrics of such a font. The letters are those of an installed font. */
export async function setFont(page: Page, font: keyof typeof FONTS): Promise<void> {
  await page.evaluate(async ([ascent, descent]) => {
    const letters = ['Liberation Sans', 'DejaVu Sans', 'Noto Sans', 'Arial'].map((name) => `local("${name}")`).join();
    const metrics = { ascentOverride: `${ascent}%`, descentOverride: `${descent}%`, lineGapOverride: '0%' };
    document.fonts.clear();
    // the first font family in the styles of all texts, which exists only on Windows
    document.fonts.add(await new FontFace('Segoe UI', letters, metrics).load());
  }, FONTS[font]);
}
