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
