/*
 * Brings texts of over a million characters into a page in two ways, by a rewritten feed reply and
 * by a chat message, and measures how long they block it. A timer in the page keeps the longest
 * gap in a global variable, which the test reads after expanding the message and again after a
 * reload. The timer and the route have to be set on the phone before the app opens.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { openAsLan, openTab } from './app';
import { newPhone } from './phone';
import { newService } from './service';

const LONG = 'Những người bạn thân thiết đã đi rồi, '.repeat(30_000);

/** Records the longest time, in ms, for which a page was blocked. */
function watchWaits(): void {
  let last = performance.now();
  // An init script runs again in each new document, so the maximum starts from 0 after the reload.
  Object.assign(globalThis, { longestWait: 0 });
  // The callback is due every 20 ms but can't run while the thread is busy, so a block of 3
  // seconds shows up as a gap of about 3000.
  setInterval(() => {
    const now = performance.now();
    Object.assign(globalThis, {
      longestWait: Math.max((globalThis as unknown as { longestWait: number }).longestWait, now - last),
    });
    last = now;
  }, 20);
}
const longestWait = (page: Page) => page.evaluate(() => (globalThis as unknown as { longestWait: number }).longestWait);

test('extremely long texts block neither the messages, nor the pages that show them, nor the next start', async () => {
  const service = await newService();
  const phone = await newPhone();
  await phone.addInitScript(watchWaits);
  // as if the service had no length limits
  await phone.route(service.url + paths.getPostList, async (route) => {
    const reply = await (await route.fetch()).json();
    Object.assign(reply.payload.feeds[0], { title: LONG, description: LONG });
    await route.fulfill({ json: reply });
  });
  const page = await openAsLan(service, { phone });
  await openTab(page, 'Tin nhắn');
  const message = { conversationId: 'lan-minh', cid: 'long', text: LONG };
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'minh.phone' };
  await fetch(service.url + paths.sendMessage, { method: 'POST', headers, body: JSON.stringify(message) });
  await page.getByText('Những người bạn thân thiết').filter({ visible: true }).first().tap();
  const more = page.getByRole('link', { name: 'Xem thêm' }).filter({ visible: true }).first();
  await more.waitFor();
  const countParts = () =>
    page.evaluate(
      () =>
        Array.from(document.querySelectorAll('div')).filter((part) => !part.children.length && part.textContent.length > 3000)
          .length,
    );
  const before = await countParts();
  await more.tap();
  // The tap must add exactly one childless div with over 3000 characters; a text revealed in
  // several such parts at once would fail.
  await expect.poll(countParts).toBe(before + 1);
  expect(await longestWait(page)).toBeLessThan(10_000);

  await page.reload();
  await more.waitFor();
  await openTab(page, 'Thông báo');
  expect(await longestWait(page)).toBeLessThan(10_000);
});
