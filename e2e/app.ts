import type { BrowserContext, Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import type { Service } from 'service/service';
import { afterEach, expect, inject } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { allowErrors, FAILED_CALL, failOnErrors, newPhone } from './phone';
import { buildFor } from './service';

const phones = new Set<BrowserContext>();

afterEach(async () => {
  // requests may still be on their way
  await Promise.all(Array.from(phones, (phone) => phone.unrouteAll({ behavior: 'ignoreErrors' })));
  await Promise.all(Array.from(phones, (phone) => phone.close()));
  phones.clear();
});

interface AppOptions {
  /** A new phone by default. */
  phone?: BrowserContext;
  /** Set this if the test makes calls fail, since the browser logs an error for each. */
  callsFail?: boolean;
  /** The production build by default. */
  address?: string;
}

/** Opens the production build with this service. The test fails if a page reports any error. */
export async function openApp(service: Service, { phone, callsFail, address }: AppOptions = {}): Promise<Page> {
  const page = await (phone ?? (await newPhone())).newPage();
  phones.add(page.context());
  // shorter than the timeout of the test, so that the error shows what was missing
  page.setDefaultTimeout(30_000);
  failOnErrors(page);
  if (callsFail) allowErrors(FAILED_CALL);
  await page.addInitScript((switches) => Object.assign(globalThis, { phoneTest: switches }), { build: buildFor(service) });
  await page.goto(address ?? inject('appUrl'));
  return page;
}

/** Ignores screens below the front one, which are still in the page. */
export const inFront = (page: Page) => page.locator(':not([inert] *)').filter({ visible: true });

export const TABS = ['Vek', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'] as const;

type TabName = (typeof TABS)[number];

/** Searches the bar at the bottom, since screens may contain tabs with the same name. */
const findTab = (page: Page, name: string, options: { selected?: boolean } = {}) =>
  page
    .getByRole('tablist')
    .last()
    .getByRole('tab', { name, ...options });

export const tabOf = (page: Page, name: TabName, options?: { selected?: boolean }) => findTab(page, name, options);

/** After this, the previous tab may still be visible for a moment. */
export async function openTab(page: Page, name: string): Promise<void> {
  await findTab(page, name).tap();
  await findTab(page, name, { selected: true }).waitFor();
}

/** The text of a tab's badge. The tabs have no other text, only icons, which are characters of icon fonts. */
export const badgeOf = async (page: Page, name: TabName) => (await tabOf(page, name).textContent())?.replace(/\p{Co}/gu, '');

export const pullDown = (page: Page) => swipe(page, { from: { x: 190, y: 150 }, by: { y: 300 }, time: 300, rest: 80 });

/** Accepts the terms at the first start, in Vietnamese. */
export async function agree(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Đồng ý' }).tap();
  await page.getByRole('tablist').waitFor();
}

/** Enters a phone number in the sign-in form, unless it already contains one, and then the code. */
export async function verifyNumber(page: Page, nationalNumber = ''): Promise<void> {
  const form = page.getByRole('dialog');
  await form.getByRole('textbox', { name: 'Số điện thoại' }).waitFor();
  await page.keyboard.type(nationalNumber);
  await form.getByRole('button', { name: 'Tiếp tục' }).tap();
  await form.getByRole('textbox', { name: 'Mã' }).waitFor();
  await page.keyboard.type('123456');
  await form.waitFor({ state: 'detached' });
}

export const LAN = { number: '900000001', name: 'Nguyễn Thị Lan' };
export const MINH = { number: '900000002', name: 'Trần Minh' };

/** Signs in from the menu, which then shows the user's name. */
export async function signIn(page: Page, { number, name }: typeof LAN): Promise<void> {
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  await verifyNumber(page, number);
  await page.getByText(name).filter({ visible: true }).waitFor();
}

/** Waits until the service knows the phone, and sends it what others do. Call this before it signs in or reconnects. */
export const waitForPushes = (page: Page) =>
  page.waitForResponse((reply) => reply.url().endsWith(paths.addNotificationToken) && reply.ok());

/** Opens the app and signs somebody in. The menu tab is open afterwards. */
export async function openAs(person: typeof LAN, service: Service, options?: AppOptions): Promise<Page> {
  const page = await openApp(service, options);
  await agree(page);
  await Promise.all([waitForPushes(page), signIn(page, person)]);
  return page;
}

export const openAsLan = (service: Service, options?: AppOptions): Promise<Page> => openAs(LAN, service, options);

/** Signs both in at the same time, which is faster than one after the other. */
export const openAsLanAndMinh = (service: Service): Promise<[Page, Page]> =>
  Promise.all([openAsLan(service), openAs(MINH, service)]);

/** All controls that a screen reader finds, as "role: name". */
export async function listControls(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send('Accessibility.getFullAXTree');
  await session.detach();
  const controls = nodes.filter(
    ({ ignored, properties = [] }) => !ignored && properties.some(({ name, value }) => name === 'focusable' && value.value),
  );
  return controls.map(({ role, name }) => `${role?.value}: ${name?.value}`);
}

/** Headless Chromium treats all pages as visible, so this simulates the change. */
export function changeVisibility(state: DocumentVisibilityState): void {
  Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
  document.dispatchEvent(new Event('visibilitychange'));
}

/** Simulates leaving the app for a time, given as "minutes:seconds". Meanwhile, the page's timers don't run. */
export async function leaveFor(page: Page, time: string): Promise<void> {
  await page.evaluate(changeVisibility, 'hidden' as const);
  await page.clock.fastForward(time);
  await page.evaluate(changeVisibility, 'visible' as const);
}

/** Everything that the app has stored on the phone, as JSON. */
function readStored(): Promise<string> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('primary');
    opening.onerror = reject;
    opening.onsuccess = () => {
      const records = opening.result.transaction('slices').objectStore('slices');
      const reading = { keys: records.getAllKeys(), texts: records.getAll() };
      records.transaction.onabort = reject;
      records.transaction.oncomplete = () => {
        opening.result.close();
        const fields = reading.keys.result.map((key) => String(key).split('/').at(-1));
        resolve(reading.texts.result.map((text, place) => `"${fields[place]}":${text}`).join());
      };
    };
  });
}

/** Waits until the phone has stored this text, which takes up to three seconds. */
export const whenStored = (page: Page, text: string) =>
  expect.poll(async () => (await page.evaluate(readStored)).includes(text), { message: text }).toBe(true);

/**
 * Waits for the end of the tutorial, which shows new readers how to swipe and moves the cards. On a slow machine, it may
 * have ended while the test signed in.
 */
export const watchGuide = (page: Page) => whenStored(page, '"TUT_SWIPE_CARD":true');

/** Ends a page without notice, as a phone does when it needs memory. */
export async function kill(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const isDead = page.waitForEvent('crash');
  void session.send('Page.crash').catch(() => undefined);
  await isDead;
  await page.close();
}

/**
 * Records every text that the page draws from its next load on, even for a single frame or in a hidden tab. Call the
 * returned function for the texts when the page has finished loading.
 */
export async function recordTexts(page: Page): Promise<() => Promise<string[]>> {
  await page.addInitScript(() => {
    const texts = new Set<string>();
    const record = () => texts.add(document.body?.textContent ?? '');
    new MutationObserver(record).observe(document, { subtree: true, childList: true, characterData: true });
    Object.assign(globalThis, { recordedTexts: texts });
  });
  return () => page.evaluate(() => [...(globalThis as unknown as { recordedTexts: Set<string> }).recordedTexts]);
}
