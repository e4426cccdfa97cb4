/*
 * Checks how the installed app lives on its stored files: starting without a connection, storing
 * fewer files in data saver mode, changing to a new build, and publishing with two pages open.
 * `whenKept` comes before going offline or releasing a build, since requests bypass the service
 * worker until it controls the page. The first three tests share a service, while the last one has
 * its own, whose uploads it can hold back.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agree, changeVisibility, leaveFor, openApp, openAsLan, openTab, watchGuide } from './app';
import { newPhone } from './phone';
import { startReleases } from './release';
import { newService } from './service';

const service = await newService();

const whenKept = (page: Page) => page.waitForFunction(() => navigator.serviceWorker.controller);

async function openEditor(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Đăng bài mới' }).tap();
  await page.getByRole('textbox', { name: 'Nội dung vop' }).waitFor();
}

test('without a connection, starts with the last feed and opens screens for the first time', async () => {
  const page = await openAsLan(service, { callsFail: true });
  await openTab(page, 'Vek');
  await watchGuide(page);
  await whenKept(page);
  await page.context().setOffline(true);
  await page.reload();
  await page.getByText('Nguyễn Hữu Cảnh lại thành sông').waitFor();
  await openEditor(page);
});

const findBuilds = (page: Page) => page.evaluate(async () => (await caches.keys()).filter((name) => name.startsWith('build ')));

test('in data saver mode, loads only the used files and keeps them for offline use', async () => {
  const phone = await newPhone();
  // Set on the context, so it applies to each page of the phone, also after the reload, and before
  // the app can read the value.
  await phone.addInitScript(() => {
    Object.defineProperty((navigator as unknown as { connection: object }).connection, 'saveData', { value: true });
  });
  const page = await openAsLan(service, { phone, callsFail: true });
  await openTab(page, 'Vek');
  await whenKept(page);
  await openEditor(page);
  const [build = ''] = await findBuilds(page);
  const kept = await page.evaluate(async (name) => (await (await caches.open(name)).keys()).length, build);
  // Splitting gives one part more than there are matches. For example, with 300 asset paths in the
  // worker, `all` is 301 and at most 200 files may be kept, as 301 / 1.5 is about 200.7.
  const all = await page.evaluate(async () => (await (await fetch('/worker.js')).text()).split('"/assets/').length);
  expect(kept).toBeLessThan(all / 1.5);
  await phone.setOffline(true);
  await page.reload();
  await openEditor(page);
});

test('an old page keeps its own build, and the next start uses the new one', async () => {
  const { address, release } = await startReleases();
  const phone = await newPhone();
  await phone.clock.install();
  const page = await openApp(service, { phone, address });
  await agree(page);
  await whenKept(page);
  release();
  // A handle to the worker object itself, so the wait below can tell by identity when another
  // worker has taken over.
  const old = await page.evaluateHandle(() => navigator.serviceWorker.controller);
  await leaveFor(page, '06:00');
  await page.waitForFunction((worker) => navigator.serviceWorker.controller !== worker, old);
  // a page with a simulated clock is never idle, and asks for the stored build only after some seconds
  await page.clock.runFor('00:11');
  // The old page still needs its files, so its build stays beside the new one until the page has
  // been replaced.
  expect(await findBuilds(page)).toHaveLength(2);
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  await page.getByRole('dialog').getByRole('button', { name: 'Đóng' }).tap();
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  // the user returns with a tap on a notification
  await page.evaluate(() => {
    // The tap comes while the page is returning, so its target has to survive the navigation to
    // the new build. The heading at the end of the test checks this.
    const tap = () => phoneTest!.push!.tap({ data: { action: 'hot-feed', threadId: 'mua-an-gi' } });
    document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && tap());
  });
  // Listens before leaving, as the navigation may be over when `leaveFor` returns.
  await Promise.all([page.waitForEvent('framenavigated'), leaveFor(page, '06:00')]);
  expect(await page.locator('script[type=module]').last().getAttribute('src')).toContain('.1.js');
  await expect.poll(() => findBuilds(page)).toHaveLength(1);
  await page.clock.runFor('00:01');
  await page.getByRole('heading', { name: '48 Bình luận' }).waitFor();
});

const PHOTO = readFileSync(new URL('../service/media/bien.jpg', import.meta.url));

test('a second page shows that a post is being published, and it is published only once', async () => {
  const own = await newService();
  let goOn = () => {};
  // A promise runs its function at once, so `goOn` is already the real `resolve` after this line.
  // Uploads are held until it is called, which keeps the post in progress while the second page
  // opens.
  own.fault({ path: '/media/chunkUpload', until: new Promise<void>((resolve) => (goOn = resolve)) });
  const sent = own.record('/home/feed/post');
  const first = await openAsLan(own);
  await openTab(first, 'Vek');
  await watchGuide(first);
  await openEditor(first);
  await first.getByRole('textbox', { name: 'Tiêu đề vop' }).tap();
  await first.keyboard.insertText('Biển sáng nay');
  const asking = first.waitForEvent('filechooser');
  await first.getByRole('button', { name: 'Chọn ảnh và video' }).tap();
  await (await asking).setFiles({ name: 'bien.jpg', mimeType: 'image/jpeg', buffer: PHOTO });
  await first.getByRole('button', { name: 'Xóa', exact: true }).waitFor();
  await first.getByRole('button', { name: 'Đăng', exact: true }).tap();
  await first.getByRole('progressbar', { name: 'Đang đăng' }).waitFor();
  await first.evaluate(changeVisibility, 'hidden' as const);

  const second = await openApp(own, { phone: first.context() });
  const progress = second.getByRole('progressbar', { name: 'Đang đăng' });
  await progress.waitFor();
  const retry = second.getByText('Thử đăng lại');
  expect(await retry.count()).toBe(0);
  goOn();
  await progress.waitFor({ state: 'detached' });
  await second.getByText('Biển sáng nay').first().waitFor();
  // The record covers the requests of both pages, so a length of 1 means that the second page
  // hasn't sent the post again.
  expect([await retry.count(), sent.length]).toEqual([0, 1]);
});
