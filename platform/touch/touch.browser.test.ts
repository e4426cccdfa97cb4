/*
 * Drives the touch components in a real browser page with taps, simulated fingers, the mouse and
 * the keyboard. The handlers in the page append to a shared `presses` list, and the tests compare
 * what `pressed` takes from it. All tests use one page, so focus and opened or removed elements
 * carry over. The group with the simulated clock comes last, because the earlier tests hold
 * fingers down in real time and the clock stays installed.
 */
import type { Page } from 'playwright-core';
import { beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import { swipe, touch, type Point } from './finger';

let page: Page;
beforeAll(async () => {
  page = await openFixture('platform/touch/touch.fixture.tsx');
  await page.getByTestId('area').waitFor();
  // browsers of real phones send no click after a long touch
  await page.evaluate(() => {
    let start = 0;
    addEventListener('touchstart', ({ timeStamp }) => (start = timeStamp), true);
    // Clicks that scripts dispatch are not trusted and pass, whatever their time.
    const isLong = (click: Event) => click.isTrusted && click.timeStamp - start > 500;
    // Capturing on the window comes before the handlers of the elements, so a stopped click never
    // reaches them.
    addEventListener(
      'click',
      (click) => {
        if ((click as PointerEvent).pointerType === 'touch' && isLong(click)) click.stopImmediatePropagation();
      },
      true,
    );
  });
});
beforeEach(() => page.evaluate(() => void (presses.length = 0)));

async function centreOf(name: string): Promise<Point> {
  const { x, y, width, height } = (await page.getByTestId(name).boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

const pressed = async () => {
  // Leaves time for a click that the browser sends after the touch, so an empty list really means
  // no press.
  await page.waitForTimeout(50);
  // Taking the entries out makes the next call report only what happened since this one.
  return page.evaluate(() => presses.splice(0));
};

describe('a touchable', () => {
  test('is pressed inside its touch margin, but not outside', async () => {
    const { x, y } = await centreOf('touchable');
    // uses the mouse, since for touches the browser searches nearby elements itself
    await page.mouse.click(x - 50 - 15, y);
    expect(await pressed()).toEqual(['press']);
    await page.mouse.click(x - 50 - 25, y);
    expect(await pressed()).toEqual([]);
    await page.touchscreen.tap(...(Object.values(await centreOf('disabled')) as [number, number]));
    expect(await pressed()).toEqual([]);
  });

  test('can be pressed by keyboard, and is a group if it contains other buttons', async () => {
    await page.getByRole('button', { name: 'Some text' }).focus();
    for (const key of ['Enter', 'Space']) await page.keyboard.press(key);
    expect(await pressed()).toEqual(['press', 'press']);
    const card = page.getByRole('group', { name: 'Nguyễn Thị Lan Like' });
    expect(await card.getByRole('button').count()).toBe(1);
    await card.press('Enter');
    expect(await pressed()).toEqual(['card']);
  });

  test('accepts a slow press', async () => {
    const from = await centreOf('card');
    // The card is 200 wide with a padding of 20. A point 90 left of the centre lies in that
    // padding, so the finger misses the button inside.
    const card = { x: from.x - 90, y: from.y };
    // The touch lasts about 900 ms, so the page drops its click and the press has to come from the
    // touch itself.
    for (const place of [card, await centreOf('text')]) await swipe(page, { from: place, by: {}, rest: 700 });
    expect(await pressed()).toEqual(['card', 'text']);
    await swipe(page, { from: card, by: { y: 30 }, rest: 700 });
    expect(await pressed(), 'the finger strays').toEqual([]);
  });

  test('can be pressed right after a fast swipe that scrolled nothing', async () => {
    await swipe(page, { from: await centreOf('draggable'), by: { x: 150 }, time: 40 });
    await page.getByTestId('touchable').tap();
    await page.getByTestId('text').tap();
    expect(await pressed()).toEqual(['press', 'text']);
  });

  test('prevents the browser’s own long press', async () => {
    await swipe(page, { from: await centreOf('touchable'), by: {}, rest: 900 });
    // A single entry also shows that lifting the finger after the long press adds no normal press.
    expect(await pressed()).toEqual(['long press']);
    expect(await page.evaluate(() => String(getSelection()))).toBe('');

    // Chromium shows its menu only on real phones
    const opensMenu = (where: string, pointerType: string) =>
      page.locator(where).evaluate((element, type) => {
        return element.dispatchEvent(new PointerEvent('contextmenu', { bubbles: true, cancelable: true, pointerType: type }));
      }, pointerType);
    const card = '[data-testid=card]';
    // `dispatchEvent` returns false when a listener has prevented the default, which here means
    // that no menu opens.
    expect(await opensMenu(card, 'touch')).toBe(false);
    expect(await opensMenu(card, 'mouse')).toBe(true);
    expect(await opensMenu('#root', 'touch')).toBe(true);
  });
});

test('keeps the focus in a text field when something else is pressed', async () => {
  await page.getByTestId('field').tap();
  for (const name of ['touchable', 'text', 'bounce']) {
    await page.getByTestId(name).tap();
    expect(await page.evaluate(() => document.activeElement?.getAttribute('data-testid')), name).toBe('field');
  }
  expect(await pressed()).toEqual(['press', 'text', 'like']);
});

test('doesn’t press a button that it reveals', async () => {
  const cover = page.getByTestId('cover');
  await cover.tap();
  await cover.waitFor({ state: 'detached' });
  // The cover records nothing itself, so an entry could only come from the button beneath, hit by
  // the click that follows the touch.
  expect(await pressed()).toEqual([]);
});

describe('with a simulated clock', () => {
  beforeAll(async () => {
    await page.clock.install();
    // From here on, timers in the page advance only through `runFor`, so a limit can be tested to
    // the millisecond.
    await page.clock.pauseAt(Date.now() + 60_000);
  });

  test('a bounce press accepts small movements, long presses and the keyboard, and doesn’t press the card around it', async () => {
    const from = await centreOf('bounce');
    // These sit around the default limits of 200 ms and 30 points sideways. Even 45 is still
    // inside the element, whose edge is 50 from the centre, so it is the distance that ends the
    // press. At 199 ms the release still counts as a press; at 200 the long press has fired and
    // the release adds nothing.
    const cases: [strayX: number, time: number, expected: string[]][] = [
      [0, 199, ['like']],
      [25, 0, ['like']],
      [45, 0, []],
      [0, 200, ['long like']],
    ];
    for (const [strayX, time, expected] of cases) {
      await touch(page, 'touchStart', from);
      await touch(page, 'touchMove', { ...from, x: from.x + strayX });
      await page.clock.runFor(time);
      await touch(page, 'touchEnd');
      expect(await pressed(), JSON.stringify({ strayX, time })).toEqual(expected);
    }
    await touch(page, 'touchStart', from);
    await touch(page, 'touchCancel');
    // Runs past the 200 ms of a long press to show that cancelling the touch also stopped its
    // timer.
    await page.clock.runFor(300);
    expect(await pressed(), 'the browser scrolls with the finger').toEqual([]);

    await page.getByTestId('bounce').focus();
    await page.keyboard.press('Enter');
    expect(await pressed()).toEqual(['like']);
  });

  test('a long press doesn’t press the button that it opens, even if the browser counts the touch as short', async () => {
    await touch(page, 'touchStart', await centreOf('covered'));
    await page.clock.runFor(300);
    await page.getByTestId('opened').waitFor();
    await touch(page, 'touchEnd');
    expect(await pressed()).toEqual([]);
    // The new button must still work, so ignoring the end of the long press may not block the next
    // touch.
    await page.getByTestId('opened').tap();
    expect(await pressed()).toEqual(['opened']);
  });

  test('a single tap waits until it can’t become a double tap', async () => {
    const { x, y } = await centreOf('area');
    await page.touchscreen.tap(x, y);
    expect(await pressed()).toEqual([]);
    await page.clock.runFor(350);
    expect(await pressed()).toEqual(['tap']);
    await page.touchscreen.tap(x, y);
    // The clock stands still between the two taps, so the second finds the first one waiting and
    // cancels it. The 350 ms afterwards exceed the limit of 300 and would bring out a leftover
    // single tap.
    await page.touchscreen.tap(x, y);
    await page.clock.runFor(350);
    expect(await pressed()).toEqual(['double tap']);
  });
});
