/*
 * Sets the phone's clock a day back and then a year ahead during a chat, and checks that neither
 * the order nor the age of the messages follows it. Messages go both ways after each jump, since
 * sent ones start on the phone with the wrong clock and received ones don't.
 */
import type { Page } from 'playwright-core';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { paths } from 'zelto-app-base/service-client/paths';
import { expect, test } from 'vitest';
import { inFront, openAsLan, openTab } from './app';
import { newPhone } from './phone';
import { newService } from './service';

const textOn = (page: Page, text: string) => page.getByText(text, { exact: true }).and(inFront(page)).last();

test('messages keep their order and their ages when the phone’s clock is set to another day', async () => {
  const service = await newService();
  const phone = await newPhone();
  await phone.clock.install();
  const page = await openAsLan(service, { phone });
  const send = async (text: string) => {
    const field = page.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true });
    await field.fill(text);
    // a second tap within a second would be ignored, and a correction can set the clock back by a second
    await page.waitForTimeout(2000);
    await page.getByRole('button', { name: 'Gởi', exact: true }).filter({ visible: true }).tap();
    await expect.poll(() => field.textContent()).toBe('');
  };
  // Sends as Minh from the test itself, where the phone's clock has no effect, and waits until the
  // page shows the message.
  const receive = async (text: string) => {
    const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'minh.phone' };
    const body = JSON.stringify({ conversationId: 'lan-minh', text, cid: text });
    await fetch(service.url + paths.sendMessage, { method: 'POST', headers, body });
    await textOn(page, text).waitFor();
  };
  await openTab(page, 'Tin nhắn');
  await textOn(page, 'Trần Minh').tap();
  await send('một');
  // Date.now() is read in the test, not on the phone, so both changes are measured from the real
  // time. The second one therefore jumps 366 days from the first.
  await page.clock.setSystemTime(Date.now() - TIME_DAY);
  await send('hai');
  await receive('ba');
  await page.clock.setSystemTime(Date.now() + 365 * TIME_DAY);
  await send('bốn');
  await receive('năm');

  const texts = ['Ăn no quá, mai chạy bù nha', 'một', 'hai', 'ba', 'bốn', 'năm'];
  const places = await Promise.all(texts.map(async (text) => (await textOn(page, text).boundingBox())!.y));
  // A greater y is lower on the screen. The places equal their sorted copy if the messages stand
  // in the order in which they were written.
  expect(places).toEqual(places.toSorted((one, other) => one - other));
  // all texts are redrawn
  await page.clock.runFor('01:00');
  // By the phone's clock, messages could seem a day or a year old. At least three must still read
  // as just sent.
  expect(await page.getByText('Vừa tức thì').filter({ visible: true }).count()).toBeGreaterThanOrEqual(3);
});
