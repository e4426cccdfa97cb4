/*
 * Opens the page with sample messages in a browser and uses it by finger, by keyboard and through
 * its accessible names. Each test starts with a new service and page, so no dialog or recorded
 * callback carries over. `message` finds a row by its id, `hold` performs a long press and returns
 * the options offered, and `told` reads the callbacks that the page has recorded.
 */
import type { Page } from 'playwright-core';
import { touch } from 'platform/touch/finger';
import { beforeEach, expect, test } from 'vitest';
import { listControls } from '../../../e2e/app';
import { allowErrors, openFixture } from '../../../e2e/phone';
import { buildFor, newService } from '../../../e2e/service';

let page: Page;

beforeEach(async () => {
  const build = buildFor(await newService());
  page = await openFixture('common-components/chat/message/messages.fixture.tsx', { build });
});

const message = (id: string) => page.getByTestId(id);
/**
 * Runs in the page and returns a copy, so it must be called again to see later callbacks.
 */
const told = () => page.evaluate(() => globalThis.told);

/**
 * Finds the place by its text or, for parts without text such as a photo, by the name of its
 * button.
 */
async function hold(id: string, text: string) {
  const place = message(id)
    .getByText(text)
    .or(message(id).getByRole('button', { name: text }));
  // The box is measured relative to the viewport, so scrolling has to come first.
  await place.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await place.boundingBox())!;
  // The finger goes down in the middle of the box and stays there until the dialog appears, so no
  // holding time has to be assumed.
  await touch(page, 'touchStart', { x: x + width / 2, y: y + height / 2 });
  const options = page.getByRole('dialog');
  await options.waitFor();
  await touch(page, 'touchEnd');
  const offered = await options.getByRole('button').allTextContents();
  await page.keyboard.press('Escape');
  // Otherwise the next call could find the dialog that is still closing.
  await options.waitFor({ state: 'detached' });
  return offered;
}

test('holding any part of a message opens its options', async () => {
  expect(await hold('short', 'Ok')).toContain('Sao chép');
  expect(await hold('photo', 'Ảnh')).toContain('Xóa');
  expect(await hold('failed', 'Không có mạng')).toContain('Xóa');
});

test('keyboard users can open the options of every message, including failed ones', async () => {
  const options = page.getByRole('dialog');
  await message('short').getByRole('button', { name: 'Tùy chọn' }).press('Enter');
  await options.getByText('Sao chép').waitFor();
  await page.keyboard.press('Escape');
  await options.waitFor({ state: 'detached' });
  // Here the key goes to the message itself, not to an options button as above.
  await message('failed').getByRole('article').press('Enter');
  await options.getByText('Xóa').waitFor();
});

test('the list is told which message is replied to, and where to open the reaction picker', async () => {
  await message('hello').getByText('Trả lời').tap();
  await message('hello').getByRole('button', { name: 'Thích' }).last().tap();
  // The lists must have equal length, so this also proves that there were exactly two callbacks,
  // in this order. The checked object may have further fields.
  await expect.poll(told).toMatchObject([
    ['reply', 'hello', undefined],
    ['choose', { id: 'hello', reactions: { LIKE: 3, LOVE: 1 }, h: expect.any(Number), py: expect.any(Number) }],
  ]);
});

test('screen readers get the author of each message, and role and name of each control', async () => {
  allowErrors('/avatar?');
  // Names depend on the loaded profiles, so the controls are listed only once the author's name
  // has appeared.
  await expect.poll(() => page.getByRole('article', { name: 'Trần Minh' }).count()).toBeGreaterThan(5);
  const controls = await listControls(page);
  // Keeps the entries that break the pattern "role: name", so a failure lists them. "button:
  // Thích" passes, while "button: " without a name or any role starting with "generic" is
  // reported.
  expect(controls.filter((control) => !/^(?!generic)\w+: ./.test(control))).toEqual([]);
});

test('every button can be pressed at its visible position', async () => {
  await message('hello').getByRole('button', { name: 'Tùy chọn' }).waitFor();
  // This function is sent to the page as source text, so it can't use variables of the test;
  // `owns` is therefore defined inside it.
  const findCovered = () => {
    const owns = (button: Element, x: number, y: number) =>
      document.elementFromPoint(x, y)?.closest('[data-touchable]') === button;
    // a video that was scrolled away stops, which disables its sound button
    return Array.from(document.querySelectorAll('[role=article] [role=button]:not([aria-disabled=true])'))
      .filter((button) => {
        // `elementFromPoint` finds nothing outside the viewport.
        button.scrollIntoView({ block: 'center' });
        const { left, right, top, bottom } = button.getBoundingClientRect();
        const middle = (top + bottom) / 2;
        // Tests one pixel inside each end at middle height: a button from 100 to 148 is tested at
        // 101 and 147. This finds neighbours that overlap an edge, which a test of the centre
        // would miss.
        return !owns(button, left + 1, middle) || !owns(button, right - 1, middle);
      })
      .map((button) => button.ariaLabel ?? button.textContent);
  };
  // a video's buttons may still be moving
  await expect.poll(() => page.evaluate(findCovered)).toEqual([]);
});
