/*
 * Checks what a user sees once the service refuses their token: the prompt to sign in again, what
 * the new sign-in restores, and what stays hidden from another user. The tests switch refusals on
 * with `service.fault` and must end them with `service.reset` before the new sign-in or the
 * restart, since a fault with `times: Infinity` does not run out by itself.
 */
import { expect, test } from 'vitest';
import { badgeOf, LAN, MINH, openApp, openAsLan, openTab, tabOf, verifyNumber } from './app';
import { newPhone } from './phone';
import { newService } from './service';

test('signs out after a refused token and asks once to sign in again, with the known number; then restores everything', async () => {
  const service = await newService();
  const phone = await newPhone();
  // The first visit leaves Lan signed in on this phone, so the next page starts with a session
  // that the service then refuses.
  await (await openAsLan(service, { phone })).close();
  service.fault({ userId: 'lan', status: 401, times: Infinity });
  // Installed before the app opens, so that its timers follow this clock and `runFor` can let a
  // minute pass at once.
  await phone.clock.install();
  const page = await openApp(service, { phone, callsFail: true });
  const prompt = page.getByRole('alertdialog', { name: 'Phiên đăng nhập hết hạn' });
  await prompt.waitFor();
  await page.clock.runFor('01:00');
  expect(await page.getByRole('alertdialog').count()).toBe(1);

  service.reset();
  await prompt.getByRole('button', { name: 'Đăng nhập lại' }).tap();
  // The field already holds the number, which is why `verifyNumber` gets none here, unlike in the
  // last test.
  expect(await page.getByRole('textbox', { name: 'Số điện thoại' }).inputValue()).toBe('900 000 001');
  await verifyNumber(page);
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Phạm Thu Hoa' }).first().waitFor();
  // Another minute without refusals must not bring the prompt back.
  await page.clock.runFor('01:00');
  expect(await page.getByRole('alertdialog').count()).toBe(0);
});

test('signs the user in again at the next start if they closed the form', async () => {
  const service = await newService();
  const page = await openAsLan(service, { callsFail: true });
  // all of them: one that succeeds would clear the badge
  service.fault({ path: '/home/notifies', status: 403, times: Infinity });
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Đăng nhập lại' }).tap();
  // Ends the refusals while the form is open, so that they no longer affect the reload below.
  service.reset();
  await page.getByRole('dialog').waitFor();
  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await tabOf(page, 'Vek').tap();
  await page.getByRole('button', { name: 'Đăng nhập' }).filter({ visible: true }).waitFor();
  await page.reload();
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('7');
  await tabOf(page, 'Chức năng').tap();
  await page.getByText(LAN.name).waitFor();
});

test('hides a user’s data from the next one on the same phone, and restores it when they sign in again', async () => {
  const service = await newService();
  const page = await openAsLan(service, { callsFail: true });
  const field = page.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true });
  async function openChatWith({ name }: typeof LAN): Promise<void> {
    await openTab(page, 'Tin nhắn');
    await page.getByText(name).filter({ visible: true }).first().tap();
    await field.waitFor();
  }
  // Ends the session of `before` by refusing their token, then signs in the given person from the
  // prompt that follows.
  async function signInAs({ number }: typeof LAN, before: string): Promise<void> {
    const prompt = page.getByRole('button', { name: 'Đăng nhập lại' });
    service.fault({ userId: before, status: 401, times: Infinity });
    await tabOf(page, 'Thông báo').tap();
    await prompt.waitFor();
    // also not in a hidden tab
    expect(await page.getByText('Mai mình gặp nha').count()).toBe(0);
    service.reset();
    await prompt.tap();
    // Empties the field first, because it can still hold the number of the user before.
    await page.getByRole('textbox', { name: 'Số điện thoại' }).fill('');
    await verifyNumber(page, number);
  }
  await openChatWith(MINH);
  // Typed but never sent, so it exists only as a draft of Lan's in her chat with Minh.
  await field.fill('Mai mình gặp nha');
  await signInAs(MINH, 'lan');
  await openChatWith(LAN);
  expect(await field.textContent()).toBe('');
  await signInAs(LAN, 'minh');
  await openChatWith(MINH);
  expect(await field.textContent()).toBe('Mai mình gặp nha');
});
