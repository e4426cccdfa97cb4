import { test } from 'vitest';
import { agree, openApp, tabOf } from './app';
import { newService } from './service';

const service = await newService();

test('the splash leaves with the first screen', async () => {
  const page = await openApp(service);
  await agree(page);
  await page.locator('#splash').waitFor({ state: 'detached' });
});

test('short of memory, the app starts anew at the next tap on its home tab', async () => {
  const page = await openApp(service);
  await agree(page);
  await page.evaluate(() => globalThis.phoneTest!.warnOfMemory!());
  await tabOf(page, 'Thông báo').tap();
  const restarted = page.waitForEvent('load');
  await tabOf(page, 'Vek').tap();
  await restarted;
  await page.getByRole('tab', { name: 'Vek', selected: true }).waitFor();
});
