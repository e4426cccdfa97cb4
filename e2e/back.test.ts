/*
 * Drives the app with the browser's back navigation, which plays the part of a phone's back
 * button. The tests cover what a back press closes and in which order, swipes that must not count
 * as one, and popups that have to be gone once a screen has covered them. Leaving the app shows as
 * the address about:blank, where the page was before it opened the app.
 */
import { expect, test } from 'vitest';
import { swipe } from 'platform/touch/finger';
import { inFront, openAsLan, openTab, tabOf } from './app';
import { newService } from './service';

test('the back button closes the front screen, then opens the first tab, and then leaves the app', async () => {
  const page = await openAsLan(await newService());
  const home = page.getByRole('tab', { name: 'Vek', selected: true });
  // Signing in leaves the menu tab open, so the first round starts there and the others from the
  // first tab. One press must lead home from each.
  for (const tab of ['Chức năng', 'Phòng chat', 'Tin nhắn'] as const) {
    await tabOf(page, tab).tap();
    await tabOf(page, tab, { selected: true }).waitFor();
    await page.goBack();
    await home.waitFor();
  }

  await tabOf(page, 'Thông báo').tap();
  const warning = page.getByRole('button', { name: 'Vek Bình luận của bạn vi phạm' });
  await warning.getByText('vi phạm').tap();
  const terms = page.frameLocator('iframe').getByRole('heading', { name: 'Điều khoản sử dụng Vek' });
  await terms.waitFor();
  // The first press closes just the terms and leaves the notifications open. The second goes to
  // the first tab.
  await page.goBack();
  await terms.waitFor({ state: 'detached' });
  expect(await warning.isVisible()).toBe(true);
  await page.goBack();
  await home.waitFor();
  // the screens of the other tabs must not react
  await page.evaluate(() => {
    // Simulates leaving the app and coming back without a reload, before the back button is tried
    // again.
    globalThis.phoneTest!.changeAppState!('background');
    globalThis.phoneTest!.changeAppState!('active');
  });
  const question = page.getByRole('alertdialog', { name: 'Thoát Vek?' });
  // "Không" stays in the app, so the next back press has to ask again. "Thoát" then leaves.
  for (const answer of ['Không', 'Thoát']) {
    await page.goBack();
    await question.getByRole('button', { name: answer }).tap();
    await question.waitFor({ state: 'detached' });
  }
  // Polled, because the page may change a moment after the dialog has gone.
  await expect.poll(() => page.url()).toBe('about:blank');
});

test('a horizontal swipe that turns no page doesn’t leave the app', async () => {
  const page = await openAsLan(await newService());
  await tabOf(page, 'Vek').tap();
  await page.getByRole('article').first().waitFor();
  // Tries one swipe near the top of the screen and one further down, both to the right.
  for (const y of [30, 300]) {
    await swipe(page, { from: { x: 60, y }, by: { x: 300 } });
    // There is no event to wait for if nothing happens, so this gives an unwanted navigation time
    // to show.
    await page.waitForTimeout(700);
    expect(page.url()).not.toBe('about:blank');
  }
});

test('popups and keyboards close when another screen covers them, so that they don’t take the back press', async () => {
  const page = await openAsLan(await newService());
  // a screen that is being covered is still visible for a moment
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).and(inFront(page));
  const heading = (name: string) => page.getByRole('heading', { name, exact: true }).and(inFront(page));
  await openTab(page, 'Vek');
  await button(/bình luận/i)
    .first()
    .tap();
  await heading('2 Bình luận').waitFor();
  // Opens the sticker panel, which the profile then covers.
  await button('Nhãn dán').tap();
  await button('Trần Minh').first().tap();
  await button('CHAT').waitFor();
  // A single press has to return to the comments, and the panel must be closed by then.
  await page.goBack();
  await heading('2 Bình luận').waitFor();
  expect(await button('Nhãn dán').getAttribute('aria-expanded')).toBe('false');

  await button('Trần Minh').first().tap();
  await button('CHAT').tap();
  await page.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true }).waitFor();
  // Opens the choice of reactions in the chat, which the details screen covers next.
  await button('Thích').last().tap();
  await button('Đắc ý').waitFor();
  await button(/^Trần Minh.*Online/).tap();
  await heading('Thông tin chi tiết').waitFor();
  await page.goBack();
  await button('Thích').last().waitFor();
  // The choice has to disappear without another back press.
  await button('Đắc ý').waitFor({ state: 'detached' });
});
