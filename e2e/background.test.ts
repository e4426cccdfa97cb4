/*
 * Sends the app to the background, brings it back and checks what has changed by then. How much is
 * loaded again depends on the length of the absence, which leaveFor passes on the phone's fake
 * clock, so that clock has to be installed before a page opens. The first three tests hold back
 * push messages, so a new comment has to reach the page by a refresh. The last one lets them
 * through and follows a push from the service worker's notification to the comment that it opens.
 */
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { badgeOf, changeVisibility, leaveFor, openApp, openAsLan, openTab, tabOf, watchGuide } from './app';
import { newPhone } from './phone';
import { commentAs, newService } from './service';

/** A service whose push messages never arrive. */
async function newSilentService() {
  const service = await newService();
  service.fault({ path: '/push', delayMs: 60_000, times: Infinity });
  return service;
}

test('refreshes nothing after a short absence, the list after half a minute, and the whole app after six minutes', async () => {
  const service = await newSilentService();
  const phone = await newPhone();
  await phone.clock.install();
  const page = await openAsLan(service, { phone });
  await tabOf(page, 'Thông báo').tap();
  const row = (text: string) => page.getByRole('button', { name: text }).first();
  await row('Phạm Thu Hoa').waitFor();
  // The badge has to be empty before the first comment is written, because the "1" at the end
  // counts from here. Minh's comment appears while the list is open, which leaves Hoa's as the one
  // that counts.
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('');
  await commentAs(service, 'minh');

  // The list is scrolled by 200 px first, so that a refresh that resets or lengthens it would move
  // the row that is measured next. The rest at the end stops the list from scrolling on.
  await swipe(page, { from: { x: 190, y: 600 }, by: { y: -200 }, rest: 80 });
  const place = await row('Ngô Gia Huy').boundingBox();
  await leaveFor(page, '00:10');
  // Gives an unwanted refresh a second of the phone's time to start before the two checks that
  // nothing has changed.
  await page.clock.runFor('00:01');
  expect(await row('Ngô Gia Huy').boundingBox()).toEqual(place);
  expect(await row('Trần Minh đã bình luận vào vop').count()).toBe(0);

  await leaveFor(page, '00:30');
  await row('Trần Minh đã bình luận vào vop').waitFor();

  // The long absence is spent on another tab. The badge then shows that more than the open screen
  // was refreshed, and the last check that the refresh kept the selected tab.
  await tabOf(page, 'Vek').tap();
  await commentAs(service, 'hoa');
  await leaveFor(page, '06:00');
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('1');
  expect(await tabOf(page, 'Vek').getAttribute('aria-selected')).toBe('true');
});

test('an app that starts in the background refreshes when it is first shown', async () => {
  const service = await newSilentService();
  const phone = await newPhone();
  // Signing in first leaves the session on the phone for the next page. The script is added
  // afterwards because it runs in each page opened from then on, and would hide this one too.
  await (await openAsLan(service, { phone })).close();
  await phone.addInitScript(changeVisibility, 'hidden' as const);
  const page = await openApp(service, { phone });
  // Waiting for 7 makes sure that the first load is over, so that the step to 8 comes from showing
  // the app.
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('7');
  await commentAs(service, 'minh');
  await page.evaluate(changeVisibility, 'visible' as const);
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('8');
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Trần Minh đã bình luận vào vop' }).first().waitFor();
});

test('restarts the feed with the first post after six minutes', async () => {
  const phone = await newPhone();
  await phone.clock.install();
  const page = await openAsLan(await newSilentService(), { phone });
  await tabOf(page, 'Vek').tap();
  await watchGuide(page);
  // Gives NaN while the text isn't drawn. Comparisons with NaN are false, so no swipe is made then
  // and a poll keeps waiting.
  const leftOf = async (text: string) => (await page.getByText(text).first().boundingBox())?.x ?? NaN;
  // the feed may reload after signing in, which shows its first post again
  const turnToSecond = async () => {
    // A left edge beyond 100 px means that the second post still waits on the right. Once it is in
    // front its edge is near 0, which ends the poll below 20.
    if ((await leftOf('Săn mây thành công!')) > 100) await swipe(page, { from: { x: 350, y: 320 }, by: { x: -320 }, time: 200 });
    await page.waitForTimeout(1500);
    return leftOf('Săn mây thành công!');
  };
  await expect.poll(turnToSecond, { timeout: 30_000 }).toBeLessThan(20);
  await leaveFor(page, '04:00');
  await page.clock.runFor('00:02');
  expect(await leftOf('Săn mây thành công!')).toBeLessThan(100);
  // The first post has been turned away to the left, where its x is negative, or NaN if it isn't
  // drawn. A value of 0 or more therefore means that the feed has started again.
  await leaveFor(page, '06:00');
  await expect.poll(() => leftOf('Nguyễn Hữu Cảnh lại thành sông')).toBeGreaterThanOrEqual(0);
});

test('shows a notification while the app is in the background, and opens its content on a tap', async () => {
  const service = await newService();
  const phone = await newPhone({ permissions: ['notifications'] });
  // Chromium forgets a notification if it is asked for the list while it shows it
  await phone.addInitScript(() => {
    const { prototype } = ServiceWorkerRegistration;
    const show = prototype.showNotification;
    prototype.showNotification = async function (...given) {
      // The message is logged after the original call has finished, as it tells the test that it
      // may now ask for the list.
      await show.apply(this, given);
      console.log('notification shown');
    };
  });
  const page = await openAsLan(service, { phone });
  await openTab(page, 'Vek');
  await page.getByRole('button', { name: 'Đăng bài mới' }).tap();
  await page.evaluate(changeVisibility, 'hidden' as const);
  // Listening starts before the comment is written, since an event that came earlier would be
  // missed.
  const isShown = page.waitForEvent('console', (message) => message.text() === 'notification shown');
  await Promise.all([isShown, commentAs(service, 'minh')]);
  // The worker is looked up on each call because it may not run yet. Until it does, inTray gives
  // undefined and the poll goes on.
  const getWorker = () => phone.serviceWorkers().find((worker) => worker.url().includes('notificationWorker'));
  const inTray = () =>
    getWorker()?.evaluate(`registration.getNotifications().then((shown) => shown.map(({ title, body }) => title + ': ' + body))`);
  await expect.poll(inTray).toEqual(['Trần Minh: Đã bình luận vào vop của bạn']);
  // The page can't tap the system's tray, so the tap is played by dispatching the click event
  // inside the worker, with the notification that is really shown there.
  await getWorker()!.evaluate(`registration.getNotifications().then(([notification]) => {
    dispatchEvent(new NotificationEvent('notificationclick', { notification }));
  })`);
  await page.evaluate(changeVisibility, 'visible' as const);
  await page.getByText('Bún riêu!').filter({ visible: true }).waitFor();
});
