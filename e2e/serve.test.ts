import { startService } from 'service/service';
import { expect, test } from 'vitest';
import { serve } from '../scripts/serve.mjs';
import { agree, LAN, signIn, tabOf } from './app';
import { failOnErrors, newPhone } from './phone';

test('a phone reaches the app, the service and the gallery through one secure address, on whatever ports are free', async () => {
  const other = await startService({ port: 4200 }).catch(() => undefined);
  const vek = await serve({ isForPhones: true });
  const phone = await newPhone({ ignoreHTTPSErrors: true });
  const page = await phone.newPage();
  failOnErrors(page);
  await page.goto(vek.phonePages[0] ?? vek.page);
  expect(await page.evaluate(() => isSecureContext)).toBe(true);
  await agree(page);
  await signIn(page, LAN);
  await tabOf(page, 'Thông báo').tap();
  const row = page.getByRole('button', { name: 'Phạm Thu Hoa' }).first();
  // the picture comes from the service
  await row.locator('img[src^=blob]').waitFor();

  // and so does the video gateway
  const answer = await page.evaluate(async () => {
    const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.phone' };
    const grant = await (await fetch('/service/stream/prepare', { method: 'POST', headers, body: '{}' })).json();
    const socket = new WebSocket(grant.data.streamUrl, 'janus-protocol');
    socket.onopen = () => socket.send('{"janus":"ping","transaction":"1"}');
    const { data } = await new Promise<MessageEvent>((resolve) => (socket.onmessage = resolve));
    socket.close();
    return data;
  });
  expect(answer).toContain('pong');

  await page.goto(`${vek.page}gallery.html`);
  await page.getByText('UserAvatar').waitFor();
  await phone.close();
  await vek.close();
  await other?.close();
  // every module is compiled on demand
}, 180_000);
