/*
 * Separates the app from its service in four ways: from the first start, at a reload, by taking
 * the phone offline, and by replacing the service with another on the same port. Where retries
 * matter, a simulated clock lets ten minutes pass quickly while calls are counted; then the fault
 * is lifted and the app must recover without a reload. The last test starts and closes its
 * services itself.
 */
import { startService } from 'service/service';
import { expect, test } from 'vitest';
import { agree, badgeOf, LAN, openApp, openAsLan, pullDown, tabOf, waitForPushes } from './app';
import { newPhone } from './phone';
import { commentAs, newService } from './service';

/**
 * Names no path, so it isn't tied to one kind of call, and it lasts until the service is reset.
 */
const UNREACHABLE = { drop: true, times: Infinity };

test('shows a notice at a first start without the service, and continues when the service is available again', async () => {
  const service = await newService();
  service.fault(UNREACHABLE);
  const phone = await newPhone();
  // Installed before the app opens, so that its first timers already run on the simulated clock.
  await phone.clock.install();
  const page = await openApp(service, { phone, callsFail: true });
  const notice = page.getByText('Hiện tại chúng tôi đang bảo trì hệ thống');
  await notice.waitFor();
  let calls = 0;
  page.on('request', () => (calls += 1));
  await page.clock.runFor('10:00');
  // Fewer than 15 calls in 600 seconds means that they are more than 40 seconds apart on average.
  expect(calls).toBeLessThan(15);
  await notice.waitFor();

  service.reset();
  // This jump fires each due timer at most once, so the next attempt has to come due within about
  // a minute.
  await page.clock.fastForward('01:01');
  await agree(page);
});

test('after a restart without the service, shows the stored data, and new data later', async () => {
  const service = await newService();
  const page = await openAsLan(service, { callsFail: true });
  await tabOf(page, 'Thông báo').tap();
  const comment = page.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận' }).first();
  await comment.waitFor();
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('');

  service.fault(UNREACHABLE);
  // The first load ran in real time; the reloaded page uses the simulated clock from its start.
  await page.clock.install();
  await page.reload();
  await tabOf(page, 'Thông báo').tap();
  await comment.waitFor();
  await tabOf(page, 'Chức năng').tap();
  await page.getByText(LAN.name).waitFor();
  const calls: Record<string, number> = {};
  page.on('request', (request) => {
    // each picture asks for itself
    const call = request.url() + request.postData();
    // Counted by address and body, so repeats of the same call add up while different calls stay
    // apart. 24 equal calls within the ten minutes pass, 25 fail.
    calls[call] = (calls[call] ?? 0) + 1;
  });
  await page.clock.runFor('10:00');
  expect(Math.max(...Object.values(calls))).toBeLessThan(25);

  service.reset();
  const badgeSoon = async () => {
    // a longer step would trigger the timeout of the current call
    await page.clock.runFor('00:05');
    return badgeOf(page, 'Thông báo');
  };
  // Each round moves the clock by 5 seconds, then leaves half a second of real time in which
  // replies can arrive.
  await expect.poll(badgeSoon, { interval: 500 }).toBe('7');
});

test('keeps the list when the connection is lost, and loads missed notifications when it returns', async () => {
  const service = await newService();
  const phone = await newPhone();
  const page = await openAsLan(service, { phone, callsFail: true });
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận' }).first().waitFor();
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('');

  await phone.setOffline(true);
  // going offline doesn't close existing connections
  service.cut('lan');
  await pullDown(page);
  // The pull has to end although its reload can't succeed, and it must leave the existing rows in
  // place.
  await expect.poll(() => page.getByRole('progressbar').count()).toBe(0);
  await page.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận' }).first().waitFor();
  // The comment is made while the phone is offline, so the page has to catch up on it after
  // reconnecting.
  await commentAs(service, 'minh');
  await phone.setOffline(false);
  await page.getByRole('button', { name: 'Trần Minh đã bình luận vào vop' }).waitFor();
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('1');
});

test('continues to receive events after the service has restarted', async () => {
  const service = await startService({ port: 0 });
  const page = await openAsLan(service, { callsFail: true });
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('7');
  await service.close();
  // Starts to listen before the successor exists, so that a quick reconnection isn't missed.
  const isKnownAgain = waitForPushes(page);
  // The open page keeps calling the address it knows, so the port must stay the same.
  const successor = await startService({ port: Number(new URL(service.url).port) });
  await isKnownAgain;
  await commentAs(successor, 'minh');
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('8');
  await successor.close();
});
