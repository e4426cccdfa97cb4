import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../e2e/phone';

const MODULE = 'platform/storage.fixture.ts';

async function openDrafts(phone: Awaited<ReturnType<typeof newPhone>>): Promise<Page> {
  const page = await openFixture(MODULE, {}, phone);
  await page.waitForFunction(() => globalThis.drafts);
  return page;
}

test('a change outlives a page that is killed as soon as it has been hidden', async () => {
  const phone = await newPhone();
  const page = await openDrafts(phone);
  const killer = await phone.newCDPSession(page);
  await page.evaluate(() => {
    globalThis.drafts.change({ post: 'Chào cả nhà', comment: 'x'.repeat(2_000_000) });
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
    // From here on no script of the page runs any more, as in a page that the phone has frozen.
    setTimeout(() => {
      for (;;);
    });
  });
  const crashed = page.waitForEvent('crash');
  void killer.send('Page.crash').catch(() => undefined);
  await crashed;

  const next = await openDrafts(phone);
  const { post, comment } = await next.evaluate(() => globalThis.drafts.get());
  expect([post, String(comment).length]).toEqual(['Chào cả nhà', 2_000_000]);
});

test('a change outlives a tab that is closed right after it', async () => {
  const phone = await newPhone();
  const page = await openDrafts(phone);
  await page.evaluate(() => globalThis.drafts.change({ post: 'Chào cả nhà' }));
  await page.close();
  const next = await openDrafts(phone);
  expect(await next.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Chào cả nhà' });
});

test('a change outlives a restart also on phones that store nothing for a page on its way out', async () => {
  const phone = await newPhone();
  await phone.addInitScript(() => {
    addEventListener('pagehide', (event) => event.stopImmediatePropagation(), true);
  });
  const page = await openDrafts(phone);
  const restarted = page.waitForEvent('load');
  await page.evaluate(() => {
    globalThis.drafts.change({ post: 'Chào cả nhà' });
    globalThis.drafts.restart();
  });
  await restarted;
  await page.waitForFunction(() => globalThis.drafts);
  expect(await page.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Chào cả nhà' });
});

test('a change outlives a reload right after it on phones that drop what a page at its end writes to a database', async () => {
  const phone = await newPhone();
  await phone.addInitScript(() => {
    addEventListener('pagehide', () => (IDBDatabase.prototype.transaction = () => new Promise(() => {}) as never), true);
  });
  const page = await openDrafts(phone);
  await page.evaluate(() => globalThis.drafts.change({ post: 'Chào cả nhà' }));
  await page.reload();
  await page.waitForFunction(() => globalThis.drafts);
  expect(await page.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Chào cả nhà' });
});

const write = (page: Page, drafts: Record<string, unknown>) =>
  page.evaluate((written) => globalThis.drafts.change(written), drafts);
/** As when the user goes to another window, and comes back from there. */
const leave = (page: Page) => page.evaluate(() => dispatchEvent(new Event('blur')));
const comeBack = (page: Page) => page.evaluate(() => void setTimeout(() => dispatchEvent(new Event('focus'))));

test('of two pages, the one that the user comes back to goes on with what the other has stored', async () => {
  const phone = await newPhone();
  const first = await openDrafts(phone);
  await write(first, { post: 'Mai đi' });
  await leave(first);
  const second = await openDrafts(phone);
  await write(second, { post: 'Mai đi Đà Lạt' });
  await leave(second);
  // a page behind the other one stores nothing
  await write(first, { post: 'Ở nhà' });
  await leave(first);

  const startsAnew = first.waitForEvent('load');
  await comeBack(first);
  await startsAnew;
  await first.waitForFunction(() => globalThis.drafts);
  expect(await first.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Mai đi Đà Lạt' });
});

test('a page with an upload under way goes on when the user comes back, and leaves what the other has stored', async () => {
  const phone = await newPhone();
  const first = await openDrafts(phone);
  await write(first, { post: { lan: 'Mưa' }, comment: 'Hay' });
  await first.evaluate(() => void globalThis.drafts.hold());
  await leave(first);
  const second = await openDrafts(phone);
  await write(second, { post: { lan: 'Mưa', minh: 'Nắng' }, comment: 'Hay quá' });
  await leave(second);
  // what ends while the other page is in front
  await write(first, { post: {} });
  await leave(first);
  // each page is a process of its own
  await second.waitForFunction(() => localStorage.getItem('stored-behind'));
  await write(second, { post: { lan: 'Mưa', minh: 'Nắng', hoa: 'Gió' } });
  await leave(second);

  await comeBack(first);
  await write(first, { post: { tam: 'Trăng' } });
  await first.reload();
  await first.waitForFunction(() => globalThis.drafts);
  expect(await first.evaluate(() => globalThis.drafts.get())).toEqual({
    post: { minh: 'Nắng', hoa: 'Gió', tam: 'Trăng' },
    comment: 'Hay quá',
  });
});

test('a restart does not wait for a storage that never answers', async () => {
  const page = await openDrafts(await newPhone());
  const restarted = page.waitForEvent('load');
  await page.evaluate(() => {
    Object.defineProperty(IDBTransaction.prototype, 'oncomplete', { set() {} });
    globalThis.drafts.change({ post: 'Chào cả nhà' });
    globalThis.drafts.restart();
  });
  await restarted;
});
