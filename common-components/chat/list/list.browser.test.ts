/*
 * Drives the list in a browser page through the fixture's global `chat`, with swipes and taps, and
 * measures where messages end up. Messages are named by their age in minutes, so a lower number is
 * newer, and 0 and negative ones are added after the 200 that `beforeEach` loads. Changes that
 * must happen are polled for, while those that must not happen are checked after a fixed pause.
 */
import type { Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { allowErrors, newPhone, openFixture } from '../../../e2e/phone';
import { buildFor, newService } from '../../../e2e/service';
import { paths } from '../../../zelto-app-base/service-client/paths';
import { swipe } from '../../../platform/touch/finger';

/**
 * The bar is 56 high unless `draw` changes it, which puts its top edge at 795.
 */
const BAR_TOP = 851 - 56;

let page: Page;
let service: Awaited<ReturnType<typeof newService>>;

/** A group with 200 messages. The newest is a minute old. */
beforeEach(async () => {
  service = await newService();
  const build = buildFor(service);
  page = await openFixture('common-components/chat/list/list.fixture.tsx&chat=lop-gom', { build }, await newPhone());
  await page.getByText('Mình mang bánh cho cả lớp!').waitFor();
  await page.evaluate(() => chat.load(1, 201));
  await page.getByText(textOf(1)).waitFor();
});

/**
 * The words around the number matter, because `getByText` also finds parts of a text: 1 must not
 * match 11 or 21.
 */
const textOf = (minutes: number) => `Tin nhắn ${minutes} phút`;
const bottomOf = async (minutes: number) => {
  const { y, height } = (await page.getByText(textOf(minutes)).boundingBox())!;
  return y + height;
};
/**
 * True if the text ends less than 150 above the bar: between 645 and 795 by default, or between
 * 351 and 501 with a bar of 350.
 */
const isAtEnd = async (minutes: number, barTop = BAR_TOP) => {
  const bottom = await bottomOf(minutes);
  return bottom < barTop && bottom > barTop - 150;
};
const settle = () => page.waitForTimeout(500);

async function scrollUp(distance: number) {
  await swipe(page, { from: { x: 190, y: 100 }, by: { y: distance }, time: 300, rest: 80 });
  await settle();
}

test('follows the newest message, but does not move while the user reads older ones', async () => {
  await page.evaluate(() => chat.add(0));
  await expect.poll(() => isAtEnd(0)).toBe(true);
  await page.evaluate(() => chat.draw({ bar: 350 }));
  await expect.poll(() => isAtEnd(0, 851 - 350)).toBe(true);
  await page.evaluate(() => chat.draw({ bar: 56 }));
  await expect.poll(() => isAtEnd(0)).toBe(true);

  await page.evaluate(() => chat.add(-1, { id: 'message-1', ownerId: 'lan', status: 'sending' }));
  await expect.poll(() => isAtEnd(-1)).toBe(true);
  // the service replaces the local id
  expect(await page.evaluate(() => chat.follow('Tin nhắn 0 phút', () => chat.replace('message-1', -1)))).toBe(0);

  await scrollUp(600);
  await scrollUp(600);
  // Picks the first row that starts below 200 and follows it by its text, while a newer message
  // and then a page of older ones are added.
  const strays = await page.evaluate(async () => {
    const read = Array.from(document.querySelectorAll('[data-index]')).find((row) => row.getBoundingClientRect().top > 200)!;
    const text = /Tin nhắn \d+ phút/.exec(read.textContent!)![0];
    return [await chat.follow(text, () => chat.add(-2)), await chat.follow(text, () => chat.load(201, 231))];
  });
  expect(strays).toEqual([0, 0]);
});

test('reports the newest message as seen when the end of the list is visible on the front screen', async () => {
  const latestSeen = () => page.evaluate(() => chat.seen.at(-1));
  await expect.poll(latestSeen).toBe('m1');
  // The list is still at its end, but behind another screen, so `m0` may be reported only after
  // `active` is true again.
  await page.evaluate(() => chat.draw({ active: false }));
  await page.evaluate(() => chat.add(0));
  await settle();
  expect(await latestSeen()).toBe('m1');
  await page.evaluate(() => chat.draw({ active: true }));
  await expect.poll(latestSeen).toBe('m0');

  await page.evaluate(() => chat.changeAppState('background'));
  await page.evaluate(() => chat.add(-1));
  await settle();
  expect(await latestSeen()).toBe('m0');
  await page.evaluate(() => chat.changeAppState('active'));
  await expect.poll(latestSeen).toBe('m-1');

  // Now the end is scrolled out of view, so `m-2` has to wait until `scrollToTop` returns to the
  // newest message.
  await scrollUp(600);
  await page.evaluate(() => chat.add(-2));
  await settle();
  expect(await latestSeen()).toBe('m-1');
  await page.evaluate(() => chat.list!.scrollToTop());
  await expect.poll(latestSeen).toBe('m-2');
});

test('moves the message that is replied to next to the composer', async () => {
  await scrollUp(600);
  const row = page.locator('[data-index]', { hasText: textOf(9) });
  await row.getByRole('button', { name: 'Trả lời', exact: true }).tap();
  await page.evaluate(() => chat.list!.scrollToTop());
  // Message 9 can only be here because its row was moved below the newer messages 1 to 8.
  await expect.poll(() => isAtEnd(9)).toBe(true);
});

test('turns a message of the user into a reply to the one above, if others have received that one', async () => {
  // the messages exist only on this page
  allowErrors(paths.addMessageToThread);
  const moved = service.record(paths.addMessageToThread);
  // The fixture gives ages divisible by 3 to the user lan, so `m3` is the user's own and `m4`
  // above it is from minh.
  const merging = page
    .locator('[data-index]', { hasText: textOf(3) })
    .getByRole('button', { name: 'Gộp vào phần trả lời ở trên' });
  await merging.waitFor();
  // a reply to a deleted message would be hidden
  await page.evaluate(() => chat.replace('m4', 4, { status: 'deleted' }));
  await merging.waitFor({ state: 'detached' });
  await page.evaluate(() => chat.replace('m4', 4, { status: 'sent' }));
  await merging.tap();
  await expect.poll(() => moved).toMatchObject([{ ids: ['m3'], threadId: 'm4' }]);
});
