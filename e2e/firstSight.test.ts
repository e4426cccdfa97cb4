/*
 * Reloads the app while its scripts are held back, and checks that the first post is visible both
 * before they run and after the splash is gone.
 */
import type { Route } from 'playwright-core';
import { test } from 'vitest';
import { openAsLan, tabOf, watchGuide } from './app';
import { newService } from './service';

test('shows the first post until the scripts have loaded, however long that takes', async () => {
  const page = await openAsLan(await newService());
  await tabOf(page, 'Vek').tap();
  await watchGuide(page);
  const post = page.getByText('Nguyễn Hữu Cảnh lại thành sông');
  await post.waitFor();
  await page.waitForLoadState('networkidle');

  // Playwright can't look into closed shadow roots, so they are made open before the page's own
  // scripts run.
  await page.addInitScript(() => {
    const attach = Element.prototype.attachShadow;
    Element.prototype.attachShadow = function attachOpen() {
      return attach.call(this, { mode: 'open' });
    };
  });
  const scripts: Route[] = [];
  await page.route('**/*.js', (route) => void scripts.push(route));
  // The load event would wait for the held scripts, so this waits for no more than the commit.
  await page.reload({ waitUntil: 'commit' });
  const sight = page.locator('#splash');
  await sight.getByText('Nguyễn Hữu Cảnh lại thành sông').waitFor();
  await page.unrouteAll();
  await Promise.allSettled(scripts.map((script) => script.continue()));
  await sight.waitFor({ state: 'detached' });
  await post.waitFor();
});
