/*
 * Checks in the running app what people need who use a screen reader or a keyboard. The first test
 * walks through the tabs signed out, then opens the notifications signed in, and inspects the
 * browser's accessibility tree each time. The second compares the outline of the focused element
 * after keyboard and touch input.
 */
import { expect, test } from 'vitest';
import { agree, LAN, listControls, openApp, openAsLan, signIn, tabOf, TABS } from './app';
import { newService } from './service';

test('screen readers find a heading on every tab, and a role and label for every control', async () => {
  const page = await openApp(await newService());
  const expectNames = async () => {
    // Without this, a page that exposes no controls would pass.
    expect((await listControls(page)).length).toBeGreaterThan(2);
    // a list without rows can have the focus, but has no name
    const listNameless = async () => (await listControls(page)).filter((control) => !/^(?!generic)\w+: ./.test(control));
    // "button: Đóng" passes, while "button: " without a name and anything with the role generic
    // are reported. Polling gives content that is still loading time to get its names.
    await expect.poll(listNameless).toEqual([]);
  };
  await page.getByRole('button', { name: 'Đồng ý' }).waitFor();
  await expectNames();
  await agree(page);
  for (const tab of TABS) {
    await tabOf(page, tab).tap();
    await page.getByRole('heading', { name: tab, exact: true }).waitFor();
    await expectNames();
  }
  await signIn(page, LAN);
  await page.getByRole('tab', { name: 'Thông báo, 7' }).tap();
  await page.getByRole('button', { name: 'Phạm Thu Hoa' }).first().waitFor();
  await expectNames();
});

test('marks the focused button only for people who move the focus by keyboard, and not after typing on the screen', async () => {
  const page = await openAsLan(await newService());
  const focused = page.locator(':focus');
  const outline = () => focused.evaluate((element) => getComputedStyle(element).outlineStyle);
  // Signing in typed the number and the code, yet the focus that follows must show no outline.
  await focused.filter({ hasText: LAN.name }).waitFor();
  expect(await outline()).toBe('none');
  await page.keyboard.press('Tab');
  expect(await outline()).not.toBe('none');
  await tabOf(page, 'Chức năng').tap();
  expect(await outline()).toBe('none');
});
