/*
 * Runs the fixture page in a real browser and checks which operations its buttons trigger. The
 * fixture records each operation in a global list, which the tests poll because sending may come
 * later than the tap. Every test opens the page anew, so the list starts empty.
 */
import type { Page } from 'playwright-core';
import { touch } from 'platform/touch/finger';
import { beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';

let page: Page;
beforeEach(async () => {
  page = await openFixture('common-components/reactions/reactions.fixture.tsx');
});

const sent = () => page.evaluate(() => globalThis.sent);
const face = (name: string) => page.getByRole('button', { name });

test('sends a reaction once, to the post for which it was chosen, even if the bar shows another post by then', async () => {
  await page.getByTestId('first').getByRole('button', { name: 'Đắc ý' }).tap();
  // Switches the first bar to the post "liked", yet the entry must still name "new".
  await page.getByText('Bài khác').tap();
  await expect.poll(sent).toEqual([['new', 'HAHA']]);
  // Polling stops at the first match, so this wait gives a second, unwanted send time to appear.
  await page.waitForTimeout(400);
  expect(await sent()).toEqual([['new', 'HAHA']]);
});

test('shows the reactions again when a reaction is undone, as without a connection', async () => {
  const chosen = page.getByTestId('first').getByRole('button', { name: 'Đắc ý' });
  await chosen.tap();
  await expect.poll(sent).toEqual([['new', 'HAHA']]);
  // The fixture's operation never changes the store, so the post still has no reaction and the
  // same face can be tapped again.
  await chosen.tap();
  await expect.poll(sent).toHaveLength(2);
});

test('sends the same reaction again on a press, and offers the others on a long press', async () => {
  const strip = page.getByTestId('second');
  const own = strip.getByRole('button', { name: 'Thả tim' });
  await own.tap();
  await expect.poll(sent).toEqual([['liked', 'LOVE']]);
  const { x, y } = (await own.boundingBox())!;
  // The finger stays down until the dialog appears, which makes this a long press.
  await touch(page, 'touchStart', { x: x + 60, y: y + 20 });
  const sad = page.getByRole('dialog').getByRole('button', { name: 'Buồn' });
  await sad.waitFor();
  await touch(page, 'touchEnd');
  await sad.tap();
  await expect.poll(sent).toEqual([
    ['liked', 'LOVE'],
    ['liked', 'SORROW'],
  ]);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
  await strip.getByRole('button', { name: '12 bình luận' }).tap();
  // `openFeedDetail` is recorded with one argument, hence an entry with a single object.
  expect((await sent()).at(-1)).toEqual([{ id: 'liked', contentType: 'feed' }]);
});

test('uses the shared reactions of a list for the row that asked', async () => {
  // The bars may have a button of this name too; the row is drawn after them, so its button is the
  // last.
  await page.getByRole('button', { name: 'Thích', exact: true }).last().tap();
  await face('Ngạc nhiên').last().tap();
  await expect.poll(() => page.getByText('Ngạc nhiên').count()).toBe(1);
});
