/*
 * Drives the phone number sign-in through a real page, from the opened form to the result that
 * reaches the callback. Every test opens the fixture anew, which starts the sign-in and collects
 * its results in `globalThis.signedIn`. Several steps type without touching a field first, so they
 * also rely on the form focusing the right field.
 */
import { expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';

const MODULE = 'platform/auth/signIn.fixture.ts';

test('asks again after a wrong number or code, and signs in with the right ones', async () => {
  const page = await openFixture(MODULE);
  await page.getByRole('dialog', { name: 'Số điện thoại của bạn' }).waitFor();
  // a landline, which can't receive text messages, and a number that is too short
  for (const number of ['02838221234', '0900001']) {
    // Empties the field and focuses it for the typing below. Otherwise the second number would be
    // added to the first.
    await page.getByRole('textbox', { name: 'Số điện thoại' }).fill('');
    await page.keyboard.type(number);
    await page.getByRole('button', { name: 'Tiếp tục' }).click();
    await page.getByRole('alert').filter({ hasText: 'Số di động này chưa đúng' }).waitFor();
  }
  // the cursor stays where digits are inserted
  for (const key of ['Home', 'ArrowRight', 'ArrowRight', '0', '0', '0', 'Enter']) await page.keyboard.press(key);

  // The three zeros went in after "09", so "0900001" became "0900000001", whose leading 0 gives
  // way to +84. Had the caret jumped to the end after the first zero, the number would be
  // 0900000100.
  await page.getByText('Mã đã được gửi đến +84 900 000 001.').waitFor();
  // No button is pressed after the code, so the sixth digit itself must start the check.
  await page.keyboard.type('123400');
  await page.getByRole('alert').filter({ hasText: 'Mã không đúng' }).waitFor();
  expect(await page.evaluate(() => globalThis.signedIn)).toEqual([]);
  // Nothing clears the field here, so the rejected digits must not stay in front of the new ones.
  await page.keyboard.type('123456');
  await page.waitForFunction(() => globalThis.signedIn.length);
  // The token is the stored ID token: "phone:" and the number in international form. The single
  // entry also shows that the callback ran just once.
  expect(await page.evaluate(() => globalThis.signedIn)).toEqual([{ token: 'phone:+84900000001' }]);
  // `count()` doesn't wait. The dialog must already be gone, since the callback runs after
  // `openSignInForm` has awaited its closing.
  expect(await page.getByRole('dialog').count()).toBe(0);
});

test('groups the digits of a number only after the keyboard has finished composing them', async () => {
  const page = await openFixture(MODULE);
  const number = page.getByRole('textbox', { name: 'Số điện thoại' });
  await number.waitFor();
  const keyboard = await page.context().newCDPSession(page);
  const digits = '0900000001';
  for (let end = 1; end <= digits.length; end += 1) {
    const caret = { selectionStart: end, selectionEnd: end };
    // Each call replaces the whole composed text by a longer beginning of the number, so it is
    // never committed within the loop.
    await keyboard.send('Input.imeSetComposition', { text: digits.slice(0, end), ...caret });
  }
  expect(await number.inputValue()).toBe(digits);
  // Commits the digits in place of the composed ones, after which the form may insert spaces.
  await keyboard.send('Input.insertText', { text: digits });
  await expect.poll(() => number.inputValue()).toBe('0900 000 001');
});

test('keeps its button above a keyboard that covers the page', async () => {
  const page = await openFixture(MODULE);
  await page.getByRole('textbox', { name: 'Số điện thoại' }).waitFor();
  const height = 520;
  await page.evaluate((value) => globalThis.phoneTest!.keyboard!.show(value), height);
  const button = (await page.getByRole('button', { name: 'Tiếp tục' }).boundingBox())!;
  expect(button.y + button.height).toBeLessThanOrEqual(page.viewportSize()!.height - height);
});

test('detects the country of an international number, and returns to the number from the code step', async () => {
  const page = await openFixture(MODULE);
  const number = page.getByRole('textbox', { name: 'Số điện thoại' });
  await number.waitFor();
  await page.keyboard.type('+12015550123');
  // Several countries share +1, so the area code 201 must decide. The calling code leaves the
  // field because the country now stands for it.
  expect([await page.getByLabel('Quốc gia').inputValue(), await number.inputValue()]).toEqual(['US', '(201) 555-0123']);
  await page.keyboard.press('Enter');

  const code = page.getByRole('textbox', { name: 'Mã' });
  await code.waitFor();
  await page.keyboard.type('12');
  // Touches the left edge, which could put the caret before the "1". The next digit must still
  // come last, giving "123" and not "312".
  await code.tap({ position: { x: 5, y: 20 } });
  await page.keyboard.type('3');
  expect(await code.inputValue()).toBe('123');

  // Both ways must lead back one step, with the number kept, instead of closing the form. Enter
  // then returns to the code, so that the second way starts from the same place.
  for (const leave of [() => page.evaluate(() => globalThis.phoneTest!.back!()), () => page.keyboard.press('Escape')]) {
    await leave();
    await number.waitFor();
    expect(await number.inputValue()).toBe('(201) 555-0123');
    await page.keyboard.press('Enter');
    await code.waitFor();
  }
});

test.each([
  ['the close button', async (page) => page.getByRole('button', { name: 'Close' }).click()],
  ['the phone’s back button', async (page) => page.evaluate(() => globalThis.phoneTest!.back!())],
] satisfies [string, (page: Awaited<ReturnType<typeof openFixture>>) => Promise<unknown>][])(
  'starts with a known number, and doesn’t call back after being closed by %s',
  async (_name, leave) => {
    // The plus sign is written as %2B, because `searchParams` reads a bare "+" as a space.
    const page = await openFixture(`${MODULE}&number=%2B12015550123&language=en`);
    expect(await page.getByRole('textbox', { name: 'Phone number' }).inputValue()).toBe('(201) 555-0123');
    expect(await page.getByLabel('Country').inputValue()).toBe('US');
    await leave(page);
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    // Checked only once the dialog is gone, since an earlier look could miss a callback caused by
    // closing.
    expect(await page.evaluate(() => globalThis.signedIn)).toEqual([]);
    expect(await page.evaluate(() => globalThis.phoneTest!.back!())).toBe(false);
  },
);
