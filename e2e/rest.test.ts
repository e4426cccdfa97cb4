import { expect, test } from 'vitest';
import { openAsLan, openTab, TABS } from './app';
import { newPhone } from './phone';
import { newService } from './service';

test('uses no processing time on any main screen without touches', async () => {
  const phone = await newPhone();
  // so slow that a spinner appears, which must stop too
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
  const expectRest = async (tab: string) => {
    // a running animation causes 20 to 60 per second
    await expect.poll(countInSecond, { message: tab, timeout: 30_000 }).toBeLessThan(5);
  };
  // hidden tabs have been drawn in the background, with spinners in their empty lists
  await openTab(page, 'Vek');
  await expectRest('the first tab after signing in');
  // the spinner at the end of the list is outside the visible area
  await openTab(page, 'Thông báo');
  await page.getByRole('button', { name: 'Phạm Thu Hoa' }).first().waitFor();
  await page.getByRole('progressbar', { includeHidden: true }).last().waitFor({ state: 'attached' });

  for (const tab of TABS) {
    await openTab(page, tab);
    await expectRest(tab);
  }
});
