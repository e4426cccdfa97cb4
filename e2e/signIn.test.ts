/*
 * Checks that a sign-in lasts through a reload and a killed page, and that an attempt which fails
 * or is given up can be repeated. The tests share one service and differ in the phone: a second
 * page on the same phone finds what the first one stored there.
 */
import { expect, test } from 'vitest';
import { agree, kill, LAN, MINH, openApp, openAsLan, openTab, recordTexts, signIn, tabOf } from './app';
import { allowErrors, newPhone } from './phone';
import { newService } from './service';

const service = await newService();

test('two people sign in on two phones; after a reload they are still signed in, without a glimpse of the signed-out app', async () => {
  const [lan, minh] = await Promise.all([openApp(service), openApp(service)]);
  await Promise.all([agree(lan), agree(minh)]);
  await Promise.all([signIn(lan, LAN), signIn(minh, MINH)]);

  // Recording has to begin before the reload, so that a text which is shown only briefly at the
  // start is caught too.
  const texts = await recordTexts(lan);
  await lan.reload();
  await tabOf(lan, 'Thông báo').tap();
  await lan.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận' }).first().waitFor();
  await tabOf(lan, 'Chức năng').tap();
  await lan.getByText(LAN.name).waitFor();
  expect((await texts()).filter((text) => /đăng nhập|đồng ý/i.test(text))).toEqual([]);
});

test('stays signed in even if the page is killed immediately', async () => {
  const phone = await newPhone();
  // Killed as soon as `openAsLan` is done, so the session must have been stored by then.
  await kill(await openAsLan(service, { phone }));
  const page = await openApp(service, { phone });
  await tabOf(page, 'Chức năng').tap();
  await page.getByText(LAN.name).waitFor();
});

test('can sign in again after a failure without a connection or after closing the form', async () => {
  // the phone may go offline while it stores the app
  allowErrors('An unknown error occurred when fetching the script');
  const phone = await newPhone();
  const page = await openApp(service, { phone, callsFail: true });
  await agree(page);
  await openTab(page, 'Thông báo');
  const login = page.getByRole('button', { name: 'Đăng nhập' }).last();
  const close = page.getByRole('button', { name: 'Đóng' });
  // Offline only after the tab is open, so that the failure hits the sign-in and not the start of
  // the app.
  await phone.setOffline(true);
  await login.tap();
  await page.getByRole('alertdialog', { name: 'Lỗi' }).waitFor();
  await close.tap();
  await phone.setOffline(false);
  // Tries both ways out of the form, going back and its button; the second round also proves that
  // the login button works after the first.
  for (const leave of [() => page.goBack(), () => close.tap()]) {
    await login.tap();
    await page.getByRole('dialog').waitFor();
    // its styles may also load later
    await expect.poll(async () => (await page.getByRole('dialog').boundingBox())?.width).toBe(393);
    await leave();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
  // The login button is still offered after the last closing, since nobody has signed in.
  await login.waitFor();
});
