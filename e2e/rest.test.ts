import { expect, test } from 'vitest';
import { openAsLan, openTab, TABS } from './app';
import { newPhone } from './phone';
import { newService } from './service';

test('untouched, no main screen keeps the phone at work', async () => {
  const phone = await newPhone();
  // so late that a sign tells of it, which has to come to rest too
  await phone.route('**/openSignInForm*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue();
  });
  const page = await openAsLan(await newService(), { phone });
  const session = await phone.newCDPSession(page);
  await session.send('Performance.enable');
  const countStyles = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'RecalcStyleCount')!.value;
  };
  const countInSecond = async () => {
    const before = await countStyles();
    await page.waitForTimeout(1000);
    return (await countStyles()) - before;
  };
  // the sign that there are more of them stands far below
  await openTab(page, 'Thông báo');
  await page.getByRole('button', { name: 'Phạm Thu Hoa' }).first().waitFor();
  await page.getByRole('progressbar', { includeHidden: true }).last().waitFor({ state: 'attached' });

  for (const tab of TABS) {
    await openTab(page, tab);
    // what turns or blinks takes 20 to 60
    await expect.poll(countInSecond, { message: tab, timeout: 30_000 }).toBeLessThan(5);
  }
}, 180_000);
