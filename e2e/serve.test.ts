/*
 * Uses the app from a phone through the address that `serve` offers to the network. After signing
 * in there, it checks that pictures, calls and the video gateway are reachable through the same
 * address, and that a file of the project is not.
 */
import path from 'node:path';
import { startService } from 'service/service';
import { expect, test } from 'vitest';
import { serve } from '../scripts/serve.mjs';
import { agree, LAN, signIn, tabOf } from './app';
import { allowErrors, failOnErrors, newPhone } from './phone';

test('a phone reaches the app and the service through a single secure address, but no files of the project', async () => {
  // A failed start, for example because the port is in use, is ignored; `other` is then undefined
  // and there is nothing to close at the end.
  const other = await startService({ port: 4200 }).catch(() => undefined);
  const vek = await serve({ isForPhones: true });
  const phone = await newPhone({ ignoreHTTPSErrors: true });
  const page = await phone.newPage();
  failOnErrors(page);
  // browsers don't store the app for offline use if they don't trust the certificate
  allowErrors('An SSL certificate error occurred');
  const { here, inNetwork } = vek.phonePages as { here: string; inNetwork: string[] };
  // Without a network the list is empty, and the address for this machine is used.
  await page.goto(inNetwork[0] ?? here);
  // Browsers allow the camera, the microphone and service workers only in a secure context.
  expect(await page.evaluate(() => isSecureContext)).toBe(true);
  await agree(page);
  await signIn(page, LAN);
  await tabOf(page, 'Thông báo').tap();
  const row = page.getByRole('button', { name: 'Phạm Thu Hoa' }).first();
  // the picture is loaded from the service
  await row.locator('img[src^=blob]').waitFor();

  // the video gateway is also available at this address
  const answer = await page.evaluate(async () => {
    const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.phone' };
    const grant = await (await fetch('/service/stream/prepare', { method: 'POST', headers, body: '{}' })).json();
    const socket = new WebSocket(grant.data.streamUrl, 'janus-protocol');
    // Sent from `onopen`, because `send` throws while the socket is still connecting.
    socket.onopen = () => socket.send('{"janus":"ping","transaction":"1"}');
    const { data } = await new Promise<MessageEvent>((resolve) => (socket.onmessage = resolve));
    socket.close();
    return data;
  });
  expect(answer).toContain('pong');

  const packageFile = `/@fs${path.resolve(import.meta.dirname, '../package.json')}`;
  const readFile = (address: string) => page.evaluate(async (file) => (await fetch(file)).text(), address);
  expect(await readFile(packageFile)).not.toContain('"dependencies"');

  await page.goto(`${vek.page}gallery.html`);
  await page.getByText('UserAvatar').waitFor();
  await phone.close();
  await vek.close();
  await other?.close();
  // every module is compiled on demand
});
