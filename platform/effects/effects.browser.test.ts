/*
 * Follows one animation from the first tap, which draws it, to the second, which replays it
 * through its handle.
 */
import { expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';

test('loads the Lottie player when an animation is drawn, plays it once, and replays it on request', async () => {
  const page = await openFixture('platform/effects/effects.fixture.tsx');
  const requests: string[] = [];
  const play = page.getByText('Play');
  await play.waitFor();
  // Listens only once the button is there, so that requests made before then don't count.
  page.on('request', (request) => requests.push(request.url()));
  const finished = (count: number) => page.getByTestId('finished').getByText(String(count)).waitFor();

  await play.tap();
  await finished(1);
  expect(requests.some((address) => address.includes('lottie'))).toBe(true);
  // The data is 200 by 100, so a width of 100 gives half that height.
  expect(await page.getByTestId('player').locator('svg').boundingBox()).toMatchObject({ width: 100, height: 50 });
  await play.tap();
  await finished(2);
});
