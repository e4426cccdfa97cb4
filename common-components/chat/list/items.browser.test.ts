/*
 * Compares the height of each fixture item in its simplified form with its height in full, in a
 * narrow viewport where long texts wrap.
 */
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../../../e2e/phone';
import { buildFor, newService } from '../../../e2e/service';

test('a message that flies by is as high as it is once it can be read', async () => {
  const phone = await newPhone({ viewport: { width: 320, height: 568 } });
  const page = await openFixture('common-components/chat/list/items.fixture.tsx', { build: buildFor(await newService()) }, phone);
  // of two replies too
  await expect.poll(() => page.getByText('Trả lời', { exact: true }).count()).toBe(10);
  // Each entry is the test id followed by the heights of the two children, simplified first.
  const heights = await page.locator('[data-testid]').evaluateAll((pairs) =>
    pairs.map((pair) => [pair.dataset.testid, ...Array.from(pair.children, (one) => one.getBoundingClientRect().height)]),
  );
  expect(heights.map(([id, passing]) => [id, passing])).toEqual(heights.map(([id, , whole]) => [id, whole]));
  // Equal heights alone would also pass if nothing had any height, so several different ones are
  // required.
  expect(new Set(heights.map(([, passing]) => passing)).size).toBeGreaterThan(5);
});
