/*
 * Opens the app as an iPhone, sets the heights of the system bars through a DevTools session, and
 * reloads so that the page is laid out with them from the start.
 */
import { expect, test } from 'vitest';
import { openApp } from './app';
import { newPhone } from './phone';
import { newService } from './service';

const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 Safari/604.1';

test('an iPhone’s screens leave space for its system bars, if there are any', async () => {
  const page = await openApp(await newService(), { phone: await newPhone({ userAgent: IPHONE }) });
  const phone = await page.context().newCDPSession(page);
  for (const insets of [
    { top: 0, bottom: 0 },
    { top: 47, bottom: 34 },
  ]) {
    await phone.send('Emulation.setSafeAreaInsetsOverride', { insets });
    await page.reload();
    const button = (await page.getByRole('button', { name: 'Đồng ý' }).boundingBox())!;
    const terms = (await page.locator('iframe').boundingBox())!;
    // 851 is the default height of the test phone, so a button at y 767 with a height of 50 leaves
    // 34 below it.
    expect([terms.y, 851 - button.y - button.height]).toEqual([insets.top, insets.bottom]);
  }
});
