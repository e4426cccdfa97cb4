/*
 * Drives the fixture's two pagers in a real browser with taps and swipes. The test ids `all` and
 * `visited` scope each lookup, because both pagers contain the same labels. Waiting is done by
 * polling, since a page change ends some time after the gesture that starts it.
 */
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';

test('turns the same pages by tabs and swipes, and keeps their state', async () => {
  const page = await openFixture('platform/pager/pager.fixture.tsx');
  const all = page.getByTestId('all');
  const visited = page.getByTestId('visited');
  const selected = () => all.getByRole('tab', { selected: true }).textContent();
  const drawn = (pager: typeof all) => pager.getByText(/^Page/).allTextContents();
  const scroller = all.getByTestId('page a').locator('div').first();
  await expect.poll(() => drawn(all)).toEqual(['Page a', 'Page b', 'Page c', 'Page d', 'Page e']);
  expect(await drawn(visited)).toEqual(['Page a']);
  // This offset is read back after visiting b and d. A page a that had been mounted anew would
  // start at 0 instead of 700.
  await scroller.evaluate((element) => (element.scrollTop = 700));

  // far and fast enough for several pages
  await swipe(page, { from: { x: 380, y: 200 }, by: { x: -370 }, time: 60 });
  await expect.poll(selected).toBe('Tab b');
  // `all` goes from b to d, but `visited` goes straight from a to d, so b and c must stay
  // unmounted there.
  for (const pager of [all, visited]) await pager.getByRole('tab', { name: 'Tab d' }).tap();
  await all.getByText('Page d').waitFor();
  expect(await all.getByText('Page a').isVisible()).toBe(false);
  await expect.poll(() => drawn(visited)).toEqual(['Page a', 'Page d']);

  await all.getByRole('tab', { name: 'Tab a' }).tap();
  await expect.poll(() => scroller.evaluate((element) => element.getBoundingClientRect().left)).toBe(0);
  expect(await scroller.evaluate((element) => element.scrollTop)).toBe(700);
});

test('lets the user touch the visible page even if the browser doesn’t report the end of a scroll', async () => {
  const page = await openFixture('platform/pager/pager.fixture.tsx');
  // Capturing on the window comes before listeners on the elements inside, so stopping the event
  // here hides it from them.
  await page.evaluate(() => addEventListener('scrollend', (event) => event.stopImmediatePropagation(), true));
  const all = page.getByTestId('all');
  await all.getByRole('tab', { name: 'Tab b' }).tap();
  await expect.poll(() => all.getByTestId('page b').evaluate((element) => element.closest('[inert]') === null)).toBe(true);
});
