/*
 * Runs the storage fixture in real browser pages and checks that changes survive crashes, closed
 * tabs, reloads and restarts. The tests act through the global `drafts`, and pages opened from the
 * same phone share their stored data, so a second page or a reload shows what was really kept.
 * Faults are simulated by patching browser objects, either in an init script, which runs before
 * the page's own scripts on every load, or later with `evaluate`.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../e2e/phone';

const MODULE = 'platform/storage.fixture.ts';

async function openDrafts(phone: Awaited<ReturnType<typeof newPhone>>): Promise<Page> {
  const page = await openFixture(MODULE, {}, phone);
  // The page sets `drafts` in its own time, so using it right after opening could fail.
  await page.waitForFunction(() => globalThis.drafts);
  return page;
}

test('keeps a change if the page is killed right after it was hidden', async () => {
  const phone = await newPhone();
  const page = await openDrafts(phone);
  // The crash has to come from outside, as the page will be stuck in a loop and can't run anything
  // more.
  const killer = await phone.newCDPSession(page);
  await page.evaluate(() => {
    globalThis.drafts.change({ post: 'Chào cả nhà', comment: 'x'.repeat(2_000_000) });
    // The page isn't really hidden, so both the state and its event are faked. An own property on
    // `document` takes precedence over the inherited getter.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
    // from here on, no script of the page runs, as in a page that the phone has frozen
    setTimeout(() => {
      // Starts in a task of its own, so that `evaluate` can return before the page blocks.
      for (;;);
    });
  });
  // Waits from before the command is sent, so the event can't be missed.
  const crashed = page.waitForEvent('crash');
  // A crashed page may never answer, so the reply isn't awaited and a rejection is ignored.
  void killer.send('Page.crash').catch(() => undefined);
  await crashed;

  const next = await openDrafts(phone);
  const { post, comment } = await next.evaluate(() => globalThis.drafts.get());
  // Comparing the length spares a failed test from printing two million characters.
  expect([post, String(comment).length]).toEqual(['Chào cả nhà', 2_000_000]);
});

test('keeps a change if the tab is closed immediately', async () => {
  const phone = await newPhone();
  const page = await openDrafts(phone);
  await page.evaluate(() => globalThis.drafts.change({ post: 'Chào cả nhà' }));
  await page.close();
  const next = await openDrafts(phone);
  expect(await next.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Chào cả nhà' });
});

test('keeps a change after a restart on phones that store nothing while a page ends', async () => {
  const phone = await newPhone();
  await phone.addInitScript(() => {
    // Registered before the page's own listeners, this keeps the event from them. The change must
    // therefore be stored without the help of `pagehide`.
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

test('keeps a change after an immediate reload on phones that drop database writes of ending pages', async () => {
  const phone = await newPhone();
  await phone.addInitScript(() => {
    // From `pagehide` on, a transaction is only a promise that never settles, so no write begun
    // then reaches the database. The change has to be kept earlier or in another way.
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
/** Simulates switching to another window. */
const leave = (page: Page) => page.evaluate(() => dispatchEvent(new Event('blur')));
/**
 * The timer lets `evaluate` return first. A reload started by the focus could otherwise destroy
 * the page's context during the call and make it reject.
 */
const comeBack = (page: Page) => page.evaluate(() => void setTimeout(() => dispatchEvent(new Event('focus'))));

test('reloads a page that the user returns to, with the data that another page has stored', async () => {
  const phone = await newPhone();
  const first = await openDrafts(phone);
  await write(first, { post: 'Mai đi' });
  await leave(first);
  const second = await openDrafts(phone);
  await write(second, { post: 'Mai đi Đà Lạt' });
  await leave(second);

  // Set up before the focus, since the page may reload at once.
  const startsAnew = first.waitForEvent('load');
  await comeBack(first);
  await startsAnew;
  await first.waitForFunction(() => globalThis.drafts);
  expect(await first.evaluate(() => globalThis.drafts.get())).toEqual({ post: 'Mai đi Đà Lạt' });
});

test('doesn’t reload a page during an upload, and keeps the data that another page has stored', async () => {
  const phone = await newPhone();
  const first = await openDrafts(phone);
  await write(first, { post: { lan: 'Mưa' }, comment: 'Hay' });
  // This hold is never removed, so it lasts until the explicit reload below. `void` keeps
  // `evaluate` from returning it.
  await first.evaluate(() => void globalThis.drafts.hold());
  await leave(first);
  const second = await openDrafts(phone);
  await write(second, { post: { lan: 'Mưa', minh: 'Nắng' }, comment: 'Hay quá' });
  await leave(second);
  // the upload ends while the other page is in front
  await write(first, { post: {} });
  await leave(first);
  // This page still has `lan`, which the first page has removed in the meantime; only `hoa` is new
  // here.
  await write(second, { post: { lan: 'Mưa', minh: 'Nắng', hoa: 'Gió' } });
  await leave(second);

  await comeBack(first);
  await write(first, { post: { tam: 'Trăng' } });
  await first.reload();
  await first.waitForFunction(() => globalThis.drafts);
  // Changes are merged entry by entry. `lan` stays removed although the second page wrote it
  // again, `minh` and `hoa` survive although the first page never had them, and its old comment
  // doesn't replace the newer one.
  expect(await first.evaluate(() => globalThis.drafts.get())).toEqual({
    post: { minh: 'Nắng', hoa: 'Gió', tam: 'Trăng' },
    comment: 'Hay quá',
  });
});

test('restarts even if storage never answers', async () => {
  const page = await openDrafts(await newPhone());
  const restarted = page.waitForEvent('load');
  await page.evaluate(() => {
    // The setter ignores its value, so no `oncomplete` handler is installed and code waiting for
    // one is never told that a transaction has finished.
    Object.defineProperty(IDBTransaction.prototype, 'oncomplete', { set() {} });
    globalThis.drafts.change({ post: 'Chào cả nhà' });
    globalThis.drafts.restart();
  });
  await restarted;
});

test('restarts if the server no longer has a script, but not during an upload or live video', async () => {
  const page = await openDrafts(await newPhone());
  const newer = { contentType: 'text/html', body: '<script src="/newer.js"></script>' };
  const address = page.url().split('?')[0]!;
  // From now on the page's address returns HTML that names another script, as after an update of
  // the server.
  await page.route(address, (route) => route.fulfill(newer));
  // Vite sends this event if a script imported on demand can't be loaded.
  const failToLoad = () => void dispatchEvent(new Event('vite:preloadError'));
  // A handle keeps the hold alive inside the page, so that it can be removed there later.
  const upload = await page.evaluateHandle(() => globalThis.drafts.hold());
  // The response shows that the page has asked the server for its current HTML, so the half second
  // below tests a decision not to restart.
  await Promise.all([page.waitForResponse(address), page.evaluate(failToLoad)]);
  await page.waitForTimeout(500);
  // would fail in a page that has restarted
  await upload.evaluate((hold) => hold.remove());
  // The same event restarts the page now that the hold is gone.
  await Promise.all([page.waitForEvent('load'), page.evaluate(failToLoad)]);
});
