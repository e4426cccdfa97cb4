/*
 * Opens the fixture on a narrow phone screen and compares the measured heights of the two versions
 * of each comment, under two font settings.
 */
import { expect, test } from 'vitest';
import { type FONTS, newPhone, openFixture, setFont } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';

test('a comment has the same height during fast scrolling and afterwards, with every font size', async () => {
  const phone = await newPhone({ viewport: { width: 320, height: 568 } });
  const page = await openFixture(
    'common-components/comments/comments.fixture.tsx',
    { build: buildFor(await newService()) },
    phone,
  );
  // Waits for the label in six comments, one for each in the fixture, before measuring.
  await expect.poll(() => page.getByText('Trả lời', { exact: true }).count()).toBe(6);
  const measureIn = async (font: keyof typeof FONTS) => {
    await setFont(page, font);
    return page
      .locator('[data-testid]')
      .evaluateAll((pairs) =>
        pairs.map((pair) => [pair.dataset.testid, ...Array.from(pair.children, (one) => one.getBoundingClientRect().height)]),
      );
  };
  const heights = await measureIn('low');
  // Each entry is id, simplified height, full height. Keeping the id makes a mismatch name its
  // comment.
  expect(heights.map(([id, passing]) => [id, passing])).toEqual(heights.map(([id, , whole]) => [id, whole]));
  // At least five of the six heights must differ, so uniform rows can't pass.
  expect(new Set(heights.map(([, passing]) => passing)).size).toBeGreaterThan(4);
  expect(await measureIn('high')).toEqual(heights);
});
