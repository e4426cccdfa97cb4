/*
 * Drives the dialog functions, the modal window and the date field in a real browser, with presses
 * of back, Escape, taps and typed text. Most tests share one page, opened once before them, so
 * each has to close what it opened or the next one would start under a leftover dialog. Tests that
 * need another device or a fresh list of dates open a page of their own and close it at the end.
 */
import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import type {} from './dialogs.fixture';

let page: Page;

beforeAll(async () => {
  page = await openFixture('platform/dialogs/dialogs.fixture.tsx', { animations: false });
  await page.getByRole('tab').first().waitFor();
});

/**
 * Resolves to whether something took the press: a dialog that refuses to close still answers true,
 * and false means nothing was left to handle it.
 */
const back = () => page.evaluate(() => phoneTest!.back!());

test('closes an alert only through its buttons, unless it is cancelable', async () => {
  // A handle keeps the array in the page, so the presses made after this call can still be read
  // from it at the end.
  const pressed = await page.evaluateHandle(() => {
    const presses: string[] = [];
    const button = (text: string) => ({ text, onPress: () => void presses.push(text) });
    dialogsFixture.alert({ title: 'Đăng nhập', message: 'Cần đăng nhập', buttons: [button('Đóng'), button('Đăng nhập')] });
    // Opened second, so it lies on top and gets the first back press.
    dialogsFixture.alert({ title: 'Thông báo', cancelable: true, buttons: [button('Được')] });
    return presses;
  });
  const alert = page.getByRole('alertdialog', { name: 'Đăng nhập' });
  const notice = page.getByRole('alertdialog', { name: 'Thông báo' });

  expect(await back()).toBe(true);
  await notice.waitFor({ state: 'hidden' });
  // Now only the alert that isn't cancelable is left. It takes the press without closing, and must
  // also outlast two Escapes in a row, since a browser may let the second one through, and a tap
  // beside it.
  await back();
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await page.touchscreen.tap(200, 20);
  expect(await alert.isVisible()).toBe(true);

  await alert.getByRole('button', { name: 'Đăng nhập' }).tap();
  await alert.waitFor({ state: 'hidden' });
  expect(await pressed.jsonValue()).toEqual(['Đăng nhập']);
  expect(await back(), 'closed dialogs keep no press to themselves').toBe(false);
});

test.each(['android', 'ios'])('shows the beginning of a long alert, and keeps it inside the page on %s', async (os) => {
  const phone = await openFixture('platform/dialogs/dialogs.fixture.tsx', { animations: false, device: { os } });
  await phone.getByRole('tab').first().waitFor();
  const agree = 'Tôi đã đọc, hiểu rõ và đồng ý với tất cả quy định của phòng chat';
  await phone.evaluate((text) => {
    dialogsFixture.alert({ title: 'Quy định', message: 'Tôn trọng mọi người.\n'.repeat(80), buttons: [{ text }] });
  }, agree);
  const alert = phone.getByRole('alertdialog', { name: 'Quy định' });
  // Positions measured during the opening animation would not be the final ones.
  await alert.evaluate((dialog) => Promise.all(dialog.getAnimations().map(({ finished }) => finished)));
  const { y, height } = (await alert.boundingBox())!;
  expect([y, y + height].map((edge) => edge > 0 && edge < 851)).toEqual([true, true]);
  // Focusing a button below the long message scrolls the alert down, so this fails if it isn't
  // scrolled back to its beginning.
  expect((await alert.getByRole('heading').boundingBox())!.y).toBeGreaterThanOrEqual(y);
  // The long button label has to wrap instead of widening the content.
  expect(await alert.evaluate(({ clientWidth, scrollWidth }) => scrollWidth - clientWidth)).toBe(0);
  const button = (await alert.getByRole('button').boundingBox())!;
  expect(button.y + button.height).toBeLessThanOrEqual(y + height);
  await phone.close();
});

test('returns the index of the chosen label, or undefined if the sheet was dismissed', async () => {
  const sheet = page.getByRole('dialog', { name: 'Bài viết' });
  const open = async () => {
    const chosen = page.evaluate(() =>
      dialogsFixture.actionSheet({ title: 'Bài viết', labels: ['Sửa', 'Xóa', 'Đóng'], destructiveButtonIndex: 1 }),
    );
    await sheet.waitFor();
    // Wrapped in an object, because an async function that returns the bare promise would wait for
    // a choice that is made only after it returns.
    return { chosen };
  };
  const first = await open();
  await sheet.getByRole('button', { name: 'Xóa' }).tap();
  expect(await first.chosen).toBe(1);

  for (const dismiss of [back, () => page.touchscreen.tap(200, 20), () => page.keyboard.press('Escape')]) {
    const { chosen } = await open();
    // A tap beside the sheet counts only when it comes more than 400 ms after opening. Earlier it
    // would pass for the second half of a double tap.
    await page.waitForTimeout(500);
    await dismiss();
    expect(await chosen).toBeUndefined();
  }
});

test('keeps a sheet open after a double tap on the button that opened it', async () => {
  await page.evaluate(() => {
    const openOnce = () => void dialogsFixture.actionSheet({ labels: ['Lưu nháp', 'Hủy'] });
    // Listens once, so the second tap can't open another sheet.
    addEventListener('click', openOnce, { once: true });
  });
  await page.touchscreen.tap(370, 20);
  await page.touchscreen.tap(370, 20);
  // A sheet closed by the second tap would be removed after 200 ms, so it would be gone by now.
  await page.waitForTimeout(300);
  expect(await page.getByRole('button', { name: 'Lưu nháp' }).isVisible()).toBe(true);
  await back();
});

test('chooses nothing when the touch that opened a sheet ends on it', async () => {
  await page.evaluate(() => {
    const openOnce = () => void dialogsFixture.actionSheet({ labels: ['Một', 'Hai', 'Ba', 'Bốn'] });
    // Opens the sheet before the browser sends the click of the same touch. That click can then
    // land on a button of a sheet that has seen no pointerdown, and must be ignored.
    addEventListener('touchend', openOnce, { once: true });
  });
  await page.touchscreen.tap(200, 800);
  await page.waitForTimeout(100);
  expect(await page.getByRole('button', { name: 'Bốn' }).isVisible()).toBe(true);
  await back();
});

test('ends a window above the keyboard, and closes it on back before any screen', async () => {
  await page.evaluate(async () => {
    await navigationFixture.Navigation.push('TAB_0', { name: 'WindowPage', id: 'PICKER' });
  });
  const window = page.getByText('Chọn liên hệ');
  await window.waitFor();
  const fieldEnd = async () => {
    const { y, height } = (await page.getByTestId('field').boundingBox())!;
    return y + height;
  };
  await expect.poll(fieldEnd).toBe(851);
  // as on iPhones, where the keyboard covers the page
  await page.evaluate(() => phoneTest!.keyboard!.show(300));
  // The keyboard takes 300 from the bottom, so the field has to end at 551. Polling gives the
  // layout time to follow.
  await expect.poll(fieldEnd).toBe(851 - 300);
  await page.evaluate(() => phoneTest!.keyboard!.hide());
  await back();
  await window.waitFor({ state: 'hidden' });
  const isScreenOpen = () => page.getByText('Tin nhắn mới').count();
  // The first back closes only the window, and the second one removes the screen below it.
  expect(await isScreenOpen()).toBe(1);
  await back();
  expect(await isScreenOpen()).toBe(0);
});

test('a date field reports complete dates up to the maximum, also typed ones', async () => {
  const phone = await openFixture('platform/dialogs/dialogs.fixture.tsx', { animations: false });
  await phone.getByRole('tab').first().waitFor();
  await phone.evaluate(async () => {
    await navigationFixture.Navigation.push('TAB_0', { name: 'Birthday', id: 'BIRTHDAY' });
  });
  const field = phone.locator('input[type=date]');
  expect(await field.evaluate((input: HTMLInputElement) => [input.value, input.max])).toEqual(['1990-01-05', '2008-01-01']);
  // The year 199 is below 1000, as if still being typed, so no date is reported and the list later
  // starts with 1991.
  await field.fill('0199-02-28');
  await field.fill('1991-02-28');
  // Later than the maximum, so the field falls back to 2008-01-01 and reports that day instead.
  await field.fill('2012-02-28');
  expect(await field.inputValue()).toBe('2008-01-01');
  expect(await phone.evaluate(() => dialogsFixture.dates)).toEqual(['28-2-1991', '1-1-2008']);
  await phone.close();
});
