/*
 * Covers the start of the app and its restarts: the terms, what is loaded and when, slow or
 * missing files, a frame on another site and a screen that fails. Many tests change the network by
 * routes, and block service workers where a stored file would bypass them. Where a restart is
 * expected, the wait for `load` is set up before the tap that causes it, or the event could be
 * missed.
 */
import { gzipSync } from 'node:zlib';
import type { Response } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { agree, kill, openApp, openTab, recordTexts, tabOf, TABS } from './app';
import { allowErrors, newPhone } from './phone';
import { newService } from './service';

const service = await newService();

test.each([
  { button: 'Đồng ý', tabs: ['Vek', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'], login: 'Đăng nhập' },
  { button: 'Agree', tabs: ['Vek', 'Messages', 'Chat rooms', 'Notifications', 'Menu'], login: 'Login' },
])('shows the terms first; then $button permanently opens the five tabs to a guest', async ({ button, tabs, login }) => {
  const phone = await newPhone();
  // Set up before the app opens, because the answer can arrive while `openApp` is still running.
  const guest = phone.waitForEvent('response', (response) => response.url() === `${service.url}/auth`);
  const page = await openApp(service, { phone });
  await page.frameLocator('iframe').getByRole('heading', { name: 'Điều khoản sử dụng Vek' }).waitFor();
  // No tabs may exist until the terms are accepted.
  expect(await page.getByRole('tab').count()).toBe(0);
  expect((await guest).status()).toBe(200);

  await page.getByRole('button', { name: button }).tap();
  await page.getByRole('tablist').waitFor();
  await page.locator('#splash').waitFor({ state: 'detached' });
  const names = await page.getByRole('tab').evaluateAll((all) => all.map((tab) => tab.getAttribute('aria-label')));
  expect(names).toEqual(tabs);
  await openTab(page, tabs[3]!);
  await page.getByRole('button', { name: login }).last().waitFor();

  // Records from before the reload, so that even a brief return of the terms would be noticed.
  const texts = await recordTexts(page);
  await page.reload();
  await openTab(page, tabs[4]!);
  await page.getByRole('button', { name: login }).waitFor();
  // After `Agree`, Vietnamese names must not show up, and after `Đồng ý`, English ones must not.
  const otherLanguage = button === 'Agree' ? /Tin nhắn|Thông báo/ : /Messages|Notifications/;
  expect((await texts()).filter((text) => /Đồng ý|Agree/.test(text) || otherLanguage.test(text))).toEqual([]);
});

test('remembers the accepted terms even if the page is killed immediately', async () => {
  const phone = await newPhone();
  const page = await openApp(service, { phone });
  await agree(page);
  // Leaves the page no time after `agree`; the next page has to find the acceptance already
  // stored.
  await kill(page);
  const next = await openApp(service, { phone });
  await next.getByRole('tablist').waitFor();
});

test('loads little at the first start, and the other scripts after the tabs are shown', async () => {
  const phone = await newPhone();
  const sizes: Promise<number>[] = [];
  // Collects promises instead of waiting, since an event listener can't hold up the page; they are
  // awaited together below. Each body is compressed first, so the sum is close to what a
  // compressed transfer needs.
  const weigh = (response: Response) => {
    if (['script', 'font'].includes(response.request().resourceType())) {
      sizes.push(response.body().then((body) => gzipSync(body).length));
    }
  };
  phone.on('response', weigh);
  const page = await openApp(service, { phone });
  await page.getByRole('button', { name: 'Agree' }).waitFor();
  await page.waitForLoadState('networkidle');
  // Stops weighing before the terms are accepted, so that scripts loaded afterwards don't count.
  phone.off('response', weigh);
  const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
  // The lower limit guards the measurement itself: if no response were weighed, the sum would be 0
  // and pass the upper limit.
  expect(total).toBeGreaterThan(100_000);
  expect(total).toBeLessThan(300_000);
  await agree(page);
  // the worker becomes active after it has stored all files
  await page.waitForFunction(() => navigator.serviceWorker.controller);
});

test('opens on a slow connection before its icons are loaded, and shows them as soon as they are', async () => {
  // Without a service worker, requests for fonts go through the route below, which could not hold
  // back a stored file.
  const phone = await newPhone({ serviceWorkers: 'block' });
  // A placeholder for the type checker; the promise below replaces it at once with its own
  // `resolve`.
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  await phone.route(/\.woff2$/, (route) => arrival.then(() => route.continue()));
  const page = await openApp(service, { phone });
  // Passes while the fonts are still held back, which proves that the app can be used without
  // them.
  await agree(page);
  arrive();
  await page.waitForFunction(() => Array.from(document.fonts).every(({ status }) => status === 'loaded'));
  // `\p{Co}` matches private use characters, where icon fonts place their glyphs, so each tab must
  // now contain an icon.
  for (const name of TABS) expect(await tabOf(page, name).textContent()).toMatch(/\p{Co}/u);
});

test('after a memory warning, restarts at the next tap on the home tab', async () => {
  const page = await openApp(service);
  await agree(page);
  await page.evaluate(() => globalThis.phoneTest!.warnOfMemory!());
  // Leaves the home tab first, so that the tap below is a return to it.
  await tabOf(page, 'Thông báo').tap();
  const restarted = page.waitForEvent('load');
  await tabOf(page, 'Vek').tap();
  await restarted;
  await page.getByRole('tab', { name: 'Vek', selected: true }).waitFor();
});

test('restarts a page if a script is missing because the server has a new build', async () => {
  // the worker would have stored the script
  const phone = await newPhone({ serviceWorkers: 'block' });
  await phone.route('**/openSignInForm*.js', (route) => route.fulfill({ status: 404 }));
  const page = await openApp(service, { phone, callsFail: true });
  await agree(page);
  await openTab(page, 'Chức năng');
  const login = page.getByRole('button', { name: 'Đăng nhập' });

  // if only the script is missing, the page stays and reports that signing in has failed
  await login.tap();
  // The message is closed and the page stays, as the server still names the same scripts as the
  // open page.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Đóng' }).tap();

  // From here on the server seems to have a new build. Only requests for the page made by scripts
  // get the changed text; navigations pass unchanged, so the restarted app finds scripts that
  // exist.
  await page.route(inject('appUrl'), async (route) => {
    if (route.request().isNavigationRequest()) return route.continue();
    const response = await route.fetch();
    // Turns `src="/assets/index-abc.js"` into `src="/assets/index-abc-newer.js"`.
    const html = (await response.text()).replace(/(src="\/assets\/[\w-]+)\.js/g, '$1-newer.js');
    return route.fulfill({ response, body: html });
  });
  const restarted = page.waitForEvent('load');
  await login.tap();
  await restarted;
  await page.getByRole('tab', { name: 'Vek', selected: true }).waitFor();
});

test('shows only a link in a frame of another site, even after the phone has stored the app', async () => {
  const phone = await newPhone();
  // Opens a page of the service, which has another origin than the app, and puts the app into a
  // frame there.
  const expectLink = async () => {
    const site = await openApp(service, { phone, address: `${service.url}/pages/terms` });
    const frame = site.frameLocator('iframe');
    await site.evaluate(
      (src) => document.body.append(Object.assign(document.createElement('iframe'), { src })),
      inject('appUrl'),
    );
    await frame.getByRole('link', { name: 'Vek' }).waitFor();
    await site.waitForLoadState('networkidle');
    // Compares the whole body, so nothing else of the app may be in the frame.
    expect(await frame.locator('body').innerHTML()).toBe('<a href="/" target="_blank">Vek</a>');
  };
  await expectLink();
  const page = await openApp(service, { phone });
  await agree(page);
  // A controller means that the worker has taken over, so the second check meets an app that is
  // already stored.
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await expectLink();
});

test('shows a message in place of a screen that fails, and restarts the app from there', async () => {
  const phone = await newPhone({ serviceWorkers: 'block' });
  const page = await openApp(service, { phone });
  allowErrors('No such record');
  await page.route('**/MorePage*.js', async (route) => {
    const response = await route.fetch();
    // Changes only the first `render(){`, as `replace` does with a string. If the built script had
    // no such text, nothing would fail and the wait for the error message would time out.
    const body = (await response.text()).replace(
      'render(){',
      'render(){if(!sessionStorage.mended)throw Error("No such record");',
    );
    await route.fulfill({ response, body });
  });
  await agree(page);
  await openTab(page, 'Chức năng');
  await page.getByText('Lỗi! Không thể hiển thị nội dung').waitFor();
  // The other tabs must remain usable while this screen has failed.
  await openTab(page, 'Thông báo');
  await openTab(page, 'Chức năng');
  // Session storage outlives a reload of the same page, so the changed `render` stops throwing
  // after the restart.
  await page.evaluate(() => (sessionStorage.mended = true));
  const restarted = page.waitForEvent('load');
  // The button has to restart the whole app, which the `load` event proves; drawing the screen
  // again would not cause one.
  await page.getByRole('button', { name: 'Thử lại' }).tap();
  await restarted;
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).waitFor();
});
