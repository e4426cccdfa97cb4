/*
 * Follows a notification tap through the real service worker, once with the app's page open and
 * once after it was closed. Pages opened in the same `phone` share its worker and storage, which
 * is how the second page learns of a tap made before it existed.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';

async function openPush(phone: BrowserContext): Promise<Page> {
  const page = await openFixture('platform/push/push.fixture.ts', {}, phone);
  await page.waitForFunction(() => globalThis.phonePush);
  return page;
}

/** Shows a notification, as the app does when it goes to the background. */
async function remind(page: Page, threadId: string): Promise<void> {
  await page.evaluate(async (id) => {
    // An own property hides the built-in getter, so the page counts as being in the background.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true });
    const { prototype } = ServiceWorkerRegistration;
    const { showNotification } = prototype;
    // Chromium drops a notification if the list is requested while it is being shown
    const isShown = new Promise((resolve) => {
      prototype.showNotification = function show(...given) {
        // Restored before the call below, which would otherwise run this replacement again.
        prototype.showNotification = showNotification;
        const showing = this.showNotification(...given);
        // Resolving with the pending promise makes `isShown` wait until the notification is really
        // displayed.
        resolve(showing);
        return showing;
      };
    });
    const data = { action: 'hot-feed', threadId: id };
    await globalThis.phonePush.schedule({ notificationId: 'reminder', title: 'Vek', data, fireDate: Date.now() + 50 });
    await isShown;
  }, threadId);
}

/** Headless browsers have no list of notifications to tap, so this sends the worker the same event as the browser. */
async function tapNotification(phone: BrowserContext): Promise<void> {
  await phone.serviceWorkers()[0]!.evaluate(`registration.getNotifications().then(([notification]) => {
    dispatchEvent(new NotificationEvent('notificationclick', { notification }));
  })`);
}

test('sends a tap on a notification once, to the open page or the one that it opens', async () => {
  const phone = await newPhone({ permissions: ['notifications'] });
  const page = await openPush(phone);
  await remind(page, 'post-1');
  // The array keeps `evaluateHandle` from waiting for the promise, so the listener is in place
  // before the tap.
  const opened = await page.evaluateHandle(() => [new Promise((resolve) => globalThis.phonePush.onOpened(resolve))]);
  await tapNotification(phone);
  const notification = { notificationId: 'reminder', data: { action: 'hot-feed', threadId: 'post-1' } };
  expect(await opened.evaluate(([first]) => first)).toEqual({ notification });
  // A tap delivered to an open page must not count as a launch as well.
  expect(await page.evaluate(() => globalThis.phonePush.launchNotification())).toBeUndefined();

  await remind(page, 'post-2');
  // With no window to message, the worker puts the tap in the cache and opens the page.
  await page.close();
  await tapNotification(phone);
  const next = await openPush(phone);
  const launches = await next.evaluate(async () => [
    await globalThis.phonePush.launchNotification(),
    await globalThis.phonePush.launchNotification(),
  ]);
  // The first call uses up the stored tap, so the second gets undefined.
  expect(launches).toEqual([{ notification: { ...notification, data: { action: 'hot-feed', threadId: 'post-2' } } }, undefined]);
});
