import { expect, test } from 'vitest';
import { openFixture } from '../e2e/phone';

test('a view is measured in its parent, and on the page with every transform', async () => {
  const page = await openFixture('platform/layout.fixture.ts');
  await page.waitForFunction(() => 'layout' in globalThis);
  const measured = await page.evaluate(async () => {
    document.getElementById('root')!.innerHTML =
      '<div style="position: relative; top: 100px; transform: translateX(50px)">' +
      '<div id="view" style="position: absolute; left: 10px; top: 20px; width: 30px; height: 40px"></div></div>';
    const view = document.getElementById('view')!;
    const found = await layout.measure(view);
    view.remove();
    return [found, await layout.measure(view), await layout.measure(null)];
  });
  expect(measured).toEqual([{ x: 10, y: 20, width: 30, height: 40, pageX: 60, pageY: 120 }, undefined, undefined]);
});
