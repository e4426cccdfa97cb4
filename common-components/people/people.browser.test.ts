/*
 * Opens the list of people in a real browser and compares row heights in two states: while the
 * list scrolls by fast and after it has come to rest. A difference would make rows shift as they
 * fill in, so both must be equal, for two widths and two fonts.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newPhone, openFixture, setFont } from '../../e2e/phone';

/** Scrolls the list fast, and returns the heights of its rows during and after that. */
const measureRows = (page: Page) =>
  page.evaluate(async () => {
    const rows = () => Array.from(document.querySelectorAll<HTMLElement>('[data-index]'));
    const isWhole = (row: HTMLElement) => row.querySelector('[data-touchable]') !== null;
    const measure = () => new Map(rows().map((row) => [row.dataset.index, row.getBoundingClientRect().height]));
    const scroller = rows()[0]!.closest<HTMLElement>('[style*=overflow]')!;
    // Moves on by 200 pixels per frame until no row contains a touchable element any more, so the
    // first measurement meets light rows only.
    while (rows().some(isWhole)) {
      scroller.scrollTop += 200;
      await new Promise(requestAnimationFrame);
    }
    const passing = measure();
    while (!rows().every(isWhole)) await new Promise(requestAnimationFrame);
    const whole = measure();
    // Pairs the heights by row index; a row that has gone by then gives undefined and fails the
    // comparison.
    return Array.from(passing, ([row, height]) => [height, whole.get(row)]);
  });

test.each([393, 320])('rows in a %i px wide list have the same height during fast scrolling and afterwards', async (width) => {
  const phone = await newPhone({ viewport: { width, height: 568 } });
  await phone.route('**/avatar?**', (route) => route.fulfill({ contentType: 'image/svg+xml', body: '' }));
  const page = await openFixture('common-components/people/people.fixture.tsx', {}, phone);
  await page.getByRole('button').first().waitFor();
  for (const font of ['low', 'high'] as const) {
    await setFont(page, font);
    const heights = await measureRows(page);
    expect(heights.length).toBeGreaterThan(5);
    for (const [passing, whole] of heights) expect(passing).toBe(whole);
  }
});
