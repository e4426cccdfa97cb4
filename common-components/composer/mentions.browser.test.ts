/*
 * Types a mention into the field of the fixture and checks the text displayed from it, from the
 * initial draft to a second person picked from the suggestions.
 */
import { expect, test } from 'vitest';
import { allowErrors, openFixture } from '../../e2e/phone';

test('a mention is kept from the draft to the displayed text, and another person can be added', async () => {
  // the fixture has no service
  allowErrors('/avatar?');
  const page = await openFixture('common-components/composer/mentions.fixture.tsx');
  const shown = page.getByTestId('shown');
  await expect.poll(() => shown.textContent()).toBe('Nguyễn Thị Lan ơi');
  await page.getByRole('textbox').tap();
  await page.keyboard.press('End');
  // some keyboards write accents as separate characters
  await page.keyboard.insertText(' và @mi'.normalize('NFD'));
  // "Minh Anh" and "Minh Khôi" contain "mi" too, but one is the user and the other neither a
  // friend nor followed.
  const people = page.getByRole('listitem');
  await expect.poll(() => people.allTextContents()).toEqual(['Trần Minh']);
  await people.tap();
  await expect.poll(() => shown.textContent()).toBe('Nguyễn Thị Lan ơi và Trần Minh ');
  await expect.poll(() => people.count()).toBe(0);
  expect(await shown.getByRole('link').allTextContents()).toEqual(['Nguyễn Thị Lan', 'Trần Minh']);
});
