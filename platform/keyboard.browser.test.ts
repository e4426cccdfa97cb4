/*
 * Checks how the page recognises a phone's keyboard from changes of its size, and when dragging or
 * tapping closes it. Each test opens its own fixture page, which records keyboard events and
 * pressed rows in `keyboard.events`. Most tests imitate the keyboard by resizing the window;
 * others use the test hook or a replaced `visualViewport`.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../e2e/phone';
import { swipe } from './touch/finger';

const PHONE = { width: 393, height: 851 };

async function open(switches = {}, phone?: BrowserContext): Promise<Page> {
  const page = await openFixture('platform/keyboard.fixture.tsx', switches, phone);
  await page.getByText('Row 0').first().waitFor();
  return page;
}

/** Resizes the page as a phone's keyboard does, and waits until the page has noticed it. */
async function cover(page: Page, height: number) {
  const left = PHONE.height - height;
  await page.setViewportSize({ ...PHONE, height: left });
  await page.waitForFunction((wanted) => innerHeight === wanted, left);
  // A frame handles resize events before its animation callbacks, so after two frames the
  // listeners have run.
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
}

const newEvents = (page: Page) => page.evaluate(() => keyboard.events.splice(0));

test('detects a keyboard when the page shrinks while a field has the focus', async () => {
  const page = await open();
  // Without a focused field, a smaller page doesn't count as a keyboard, even if 300 is missing.
  await cover(page, 300);
  await cover(page, 0);
  expect(await newEvents(page)).toEqual([]);

  await page.getByTestId('field').focus();
  // 56 is below the least keyboard height of 120.
  await cover(page, 56);
  expect(await newEvents(page), 'only the bar of the browser').toEqual([]);
  await cover(page, 300);
  // The keyboard is already shown, so the change from 300 to 340 sends only `didChangeFrame`.
  await cover(page, 340);
  await cover(page, 0);
  expect(await newEvents(page)).toEqual([
    ['didChangeFrame', 300],
    ['didShow', 300],
    ['didChangeFrame', 340],
    ['didHide', 0],
  ]);
});

test('detects the keyboard when another app shares the screen', async () => {
  const page = await open();
  // No field has the focus yet, so the page takes its reduced height of 451 as the full one.
  // Covering 600 then hides only 200 more, and going back to 400 counts as closing.
  await cover(page, 400);
  await page.getByTestId('field').focus();
  await cover(page, 600);
  await cover(page, 400);
  expect(await newEvents(page)).toEqual([
    ['didChangeFrame', 200],
    ['didShow', 200],
    ['didHide', 0],
  ]);
});

test('sends the "will" events on iPhones, and lets tests show a keyboard', async () => {
  const page = await open({ device: { os: 'ios' } });
  await page.evaluate(() => phoneTest!.keyboard!.show(300));
  // The page ends at 851 - 300 = 551, and the field at its bottom is 40 high, so it starts at 511.
  expect((await page.getByTestId('field').boundingBox())!.y).toBe(PHONE.height - 300 - 40);
  await page.evaluate(() => phoneTest!.keyboard!.hide());
  expect((await newEvents(page)).map(([name]) => name)).toEqual(['willShow', 'didChangeFrame', 'didShow', 'willHide', 'didHide']);
});

test('ends the page above a keyboard that covers it, but ignores zooming', async () => {
  const phone = await newPhone();
  // Has to run before the page's scripts, which add their resize listener to `visualViewport`
  // while loading. An `EventTarget` lets the test send that event itself.
  await phone.addInitScript(() => {
    const value = Object.assign(new EventTarget(), { height: innerHeight, scale: 1 });
    Object.defineProperty(window, 'visualViewport', { value });
  });
  const page = await open({ device: { os: 'ios' } }, phone);
  const showPart = async (height: number, scale: number) => {
    await page.evaluate(
      (view) => {
        Object.assign(visualViewport!, view);
        visualViewport!.dispatchEvent(new Event('resize'));
      },
      { height, scale },
    );
    const { y, height: fieldHeight } = (await page.getByTestId('field').boundingBox())!;
    // The field is the last thing on the page, so its bottom edge shows where the page ends.
    return y + fieldHeight;
  };
  await page.getByTestId('field').focus();
  // Zooming to 2 halves the visible height without covering anything, so the page must keep its
  // full height.
  expect(await showPart(PHONE.height / 2, 2)).toBe(PHONE.height);
  expect(await newEvents(page)).toEqual([]);
  // At scale 1 the missing 300 are taken for a keyboard that lies over the page.
  expect(await showPart(PHONE.height - 300, 1)).toBe(PHONE.height - 300);
  expect(await showPart(PHONE.height, 1)).toBe(PHONE.height);
  expect(await newEvents(page)).toEqual([
    ['willShow', 300],
    ['didChangeFrame', 300],
    ['didShow', 300],
    ['willHide', 0],
    ['didHide', 0],
  ]);
});

test('closes the keyboard when a list is dragged, and optionally keeps it when a row is tapped', async () => {
  const page = await open();
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('data-testid'));
  await page.getByTestId('field').focus();
  // Without `exact`, the text would also match "Row 10" and others. The press must arrive although
  // the field keeps the focus.
  await page.getByTestId('tap').getByText('Row 1', { exact: true }).tap();
  expect(await newEvents(page)).toEqual([['row 1', 0]]);
  expect(await focused()).toBe('field');
  // This list doesn't set `keyboardShouldPersistTaps`, so a tap takes the focus from the field.
  await page.getByTestId('drag').getByText('Row 1', { exact: true }).tap();
  expect(await focused()).not.toBe('field');

  await page.getByTestId('field').focus();
  await swipe(page, { from: { x: 190, y: 300 }, by: { y: -200 } });
  expect(await focused()).not.toBe('field');

  await page.getByTestId('field').focus();
  await page.evaluate(() => keyboard.dismiss());
  expect(await focused()).not.toBe('field');
});
