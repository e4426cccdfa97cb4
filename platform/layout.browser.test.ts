/*
 * Tests measuring and animating layout in a real page, because both need positions that a browser
 * has computed. Each test opens a fixture, waits until its function is on the global object, fills
 * `root` with elements of known sizes and returns plain data from `page.evaluate`.
 */
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../e2e/phone';

test('measures a view relative to its parent, and on the page including all transforms', async () => {
  const page = await openFixture('platform/layout.fixture.ts');
  await page.waitForFunction(() => 'layout' in globalThis);
  const measured = await page.evaluate(async () => {
    document.getElementById('root')!.innerHTML =
      '<div style="position: relative; top: 100px; transform: translateX(50px)">' +
      '<div id="view" style="position: absolute; left: 10px; top: 20px; width: 30px; height: 40px"></div></div>';
    // `x` and `y` are offsets in the parent and ignore its transform. On the page, the parent adds
    // its own shift: 10 + 50 = 60 and 20 + 100 = 120.
    const view = document.getElementById('view')!;
    const found = await layout.measure(view);
    view.remove();
    return [found, await layout.measure(view), await layout.measure(null)];
  });
  expect(measured).toEqual([{ x: 10, y: 20, width: 30, height: 40, pageX: 60, pageY: 120 }, undefined, undefined]);
});

test.each([
  { reducedMotion: 'no-preference', moved: ['below', 'scroller', 'rows'], faded: ['new'] },
  { reducedMotion: 'reduce', moved: [], faded: [] },
] as const)(
  'animates elements from their previous position, with reduced motion: $reducedMotion',
  async ({ reducedMotion, ...shown }) => {
    const page = await openFixture('platform/layoutAnimation.fixture.ts', {}, await newPhone({ reducedMotion }));
    await page.waitForFunction(() => 'animateLayout' in globalThis);
    const animated = await page.evaluate(async () => {
      document.getElementById('root')!.innerHTML =
        '<div style="position: relative; width: 300px"><div id="first" style="height: 20px"></div><div id="below" style="height: 20px"></div>' +
        '<div id="scroller" style="position: relative; height: 50px; overflow: auto">' +
        '<div style="position: relative"><div id="rows" style="height: 200px"></div></div></div></div>';
      const find = (id: string) => document.getElementById(id)!;
      // Must come before the changes, as it stores the old positions. With reduced motion it
      // returns at once, so nothing is animated.
      animateLayout();
      find('first').insertAdjacentHTML('afterend', '<div id="new" style="height: 30px"><span>new</span></div>');
      // The div around `rows` now lies 40px higher, but as the whole content of a scroller it
      // passes its move on to `rows`.
      find('scroller').scrollTop = 40;
      // The animations start late in the first frame, from a resize observer, so they exist in the
      // second.
      await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
      const running = document.getAnimations().map(({ effect }) => effect as KeyframeEffect);
      const idsOf = (property: string) =>
        running.filter((effect) => property in effect.getKeyframes()[0]!).map(({ target }) => target!.id);
      return { moved: idsOf('translate'), faded: idsOf('opacity') };
    });
    expect(animated).toEqual(shown);
  },
);
