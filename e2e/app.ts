import type { BrowserContext, Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import type { Service } from 'service/service';
import { afterEach, inject } from 'vitest';
import { allowErrors, FAILED_CALL, failOnErrors, newPhone } from './phone';
import { buildFor } from './service';

const phones = new Set<BrowserContext>();

afterEach(async () => {
  await Promise.all(Array.from(phones, (phone) => phone.close()));
  phones.clear();
});

interface AppOptions {
  /** A new one when it is left out. */
  phone?: BrowserContext;
  /** The test has calls fail, which the browser then notes down. */
  callsFail?: boolean;
  /** Another one than that of the production build. */
  address?: string;
}

/** Opens the production build, pointed at this service. A test fails for any error that a page reports. */
export async function openApp(service: Service, { phone, callsFail, address }: AppOptions = {}): Promise<Page> {
  const page = await (phone ?? (await newPhone())).newPage();
  phones.add(page.context());
  // below that of the test, so that a failure names what was waited for
  page.setDefaultTimeout(30_000);
  failOnErrors(page);
  if (callsFail) allowErrors(FAILED_CALL);
  await page.addInitScript((switches) => Object.assign(globalThis, { phoneTest: switches }), { build: buildFor(service) });
  await page.goto(address ?? inject('appUrl'));
  return page;
}

export const TABS = ['Vek', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'] as const;

type TabName = (typeof TABS)[number];

/** Of the bar below all screens, which may show tabs of the same name. */
const findTab = (page: Page, name: string, options: { selected?: boolean } = {}) =>
  page.getByRole('tablist').last().getByRole('tab', { name, ...options });

export const tabOf = (page: Page, name: TabName, options?: { selected?: boolean }) => findTab(page, name, options);

/** What stands on the tab before goes on to be seen for a moment. */
export async function openTab(page: Page, name: string): Promise<void> {
  await findTab(page, name).tap();
  await findTab(page, name, { selected: true }).waitFor();
}

/** The tabs show icons only, so that all their text is the badge. */
export const badgeOf = (page: Page, name: TabName) => tabOf(page, name).textContent();

/** As one does to refresh a list. */
export const pullDown = (page: Page) => swipe(page, { from: { x: 190, y: 150 }, by: { y: 300 }, time: 300, rest: 80 });

/** Accepts the terms of a first start, in Vietnamese. */
export async function agree(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Đồng ý' }).tap();
  await page.getByRole('tablist').waitFor();
}

/** Answers the form that asks for a number, unless it shows one already, and then for the code sent to it. */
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

/** From the menu, where the own name then stands. */
export async function signIn(page: Page, { number, name }: typeof LAN): Promise<void> {
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  await verifyNumber(page, number);
  await page.getByText(name).filter({ visible: true }).waitFor();
}

/** An app in which Lan has signed in, on its menu. */
export async function openAsLan(service: Service, options?: AppOptions): Promise<Page> {
  const page = await openApp(service, options);
  await agree(page);
  await signIn(page, LAN);
  return page;
}

/** The guide shows new readers how to swipe, and takes the cards along. */
export async function watchGuide(page: Page): Promise<void> {
  const guide = page.getByText('Vuốt qua trái - phải');
  await guide.waitFor();
  await guide.waitFor({ state: 'detached' });
}

/** What a screen reader comes to on the page, as "role: name". */
export async function listControls(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send('Accessibility.getFullAXTree');
  await session.detach();
  const controls = nodes.filter(
    ({ ignored, properties = [] }) => !ignored && properties.some(({ name, value }) => name === 'focusable' && value.value),
  );
  return controls.map(({ role, name }) => `${role?.value}: ${name?.value}`);
}

/** Chromium without a window has every page in sight, so the page is told otherwise. */
export function changeVisibility(state: DocumentVisibilityState): void {
  Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
  document.dispatchEvent(new Event('visibilitychange'));
}

/** Puts the phone away for a time, given as minutes and seconds. Nothing reaches it there. */
export async function leaveFor(page: Page, time: string): Promise<void> {
  await page.evaluate(changeVisibility, 'hidden' as const);
  await page.clock.fastForward(time);
  await page.evaluate(changeVisibility, 'visible' as const);
}

/** Ends a page without a warning, as a phone does that needs the memory. */
export async function kill(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const isDead = page.waitForEvent('crash');
  void session.send('Page.crash').catch(() => undefined);
  await isDead;
  await page.close();
}

/**
 * Collects every text that a page draws from its next load on, were it for a single frame or in a tab that isn't in
 * front. To be asked for the texts once the page stands still.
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
