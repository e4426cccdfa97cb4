/*
 * Checks that messages survive reloads, restarts and a second tab without being lost or sent
 * twice, and that voice notes are recorded only while held. Each test records the calls that send
 * messages and compares that list with what the page shows. Tests that open the app twice pass the
 * same phone to both pages, so that the second one finds what the first has stored.
 */
import type { Page } from 'playwright-core';
import { touch } from 'platform/touch/finger';
import type { Service } from 'service/service';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { kill, openApp, openAsLan, openTab, whenStored } from './app';
import { newPhone } from './phone';
import { newService } from './service';

/**
 * Names must match exactly, or "Gởi" would also find "Gởi lại".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });
const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true });

async function openChatWithMinh(page: Page): Promise<void> {
  await openTab(page, 'Thông báo');
  await page.getByText('Trần Minh', { exact: true }).filter({ visible: true }).first().tap();
  await button(page, 'CHAT').tap();
  // wait until the screen has opened
  await (await fieldOf(page).elementHandle())!.waitForElementState('stable');
}

/**
 * Lists just the parts that the tests read by name. The recorded calls are cast to it unchecked.
 */
interface SentMessage {
  text?: string;
  attachments?: { type: string; url: string; timeMs: number }[];
}

const recordMessages = (service: Service) => service.record(paths.sendMessage) as SentMessage[];

test('keeps an unsent reply when the page ends, and shows it in the next frame when it is sent', async () => {
  const service = await newService();
  const sent = recordMessages(service);
  const phone = await newPhone();
  const page = await openAsLan(service, { phone });
  await openChatWithMinh(page);
  await button(page, 'Trả lời').last().tap();
  await button(page, 'Đóng').waitFor();
  await fieldOf(page).tap();
  await page.keyboard.type('Mai chạy bộ');
  // The page is ended without warning next, so the draft must have reached the storage before.
  await whenStored(page, 'Mai chạy bộ');
  await kill(page);

  const restarted = await openApp(service, { phone });
  await openChatWithMinh(restarted);
  expect(await fieldOf(restarted).textContent()).toBe('Mai chạy bộ');
  // This button came with the reply above, so seeing it again means that the reply was restored
  // along with the text.
  await button(restarted, 'Đóng').waitFor();
  // Clicks and looks within the page, because separate calls from the test would let more frames
  // pass. The second click follows in the same task, before the page can draw, and must not send
  // the message again.
  const isShown = await button(restarted, 'Gởi').evaluate(async (send) => {
    (send as HTMLElement).click();
    (send as HTMLElement).click();
    await new Promise(requestAnimationFrame);
    return document.body.innerText.includes('Mai chạy bộ');
  });
  expect(isShown).toBe(true);
  expect(await fieldOf(restarted).textContent()).toBe('');
  // An array must match in length too, so a second message from the double click would fail here.
  await expect.poll(() => sent).toMatchObject([{ text: 'Mai chạy bộ', repliedThreadId: expect.any(String) }]);
});

test('continues to send a message after the page was reloaded', async () => {
  const service = await newService();
  const sent = recordMessages(service);
  const page = await openAsLan(service, { callsFail: true });
  await openChatWithMinh(page);
  // Set only after the chat is open, so that it affects just the message sent below.
  service.fault({ path: paths.sendMessage, delayMs: 3000, drop: true });
  await fieldOf(page).tap();
  await page.keyboard.type('Tới ngay');
  await button(page, 'Gởi').tap();
  // The first call must have reached the service before the reload. The second can then come only
  // from the reloaded page, as nobody taps the button again.
  await expect.poll(() => sent).toHaveLength(1);
  await page.reload();
  await expect.poll(() => sent).toHaveLength(2);
  await openChatWithMinh(page);
  await page.getByText('Tới ngay').filter({ visible: true }).first().waitFor();
  expect(await button(page, 'Gởi lại').count()).toBe(0);
});

test('leaves a message to the tab that is sending it', async () => {
  const service = await newService();
  const sent = recordMessages(service);
  const phone = await newPhone();
  const page = await openAsLan(service, { phone });
  await openChatWithMinh(page);
  service.fault({ path: paths.sendMessage, lateMs: 6000 });
  await fieldOf(page).tap();
  await page.keyboard.type('Một lần thôi');
  await button(page, 'Gởi').tap();
  await expect.poll(() => sent).toHaveLength(1);

  // The second tab opens while the first still waits for its answer, so it finds a message that is
  // stored but not confirmed.
  const second = await openApp(service, { phone });
  await openChatWithMinh(second);
  const message = second.getByText('Một lần thôi').filter({ visible: true });
  await message.first().waitFor();
  // long enough for the answer to arrive
  await second.waitForTimeout(6000);
  expect(await message.count()).toBe(1);
  // One text on the screen isn't enough, since a repeated call could show the same message. The
  // number of calls must stay at 1 as well.
  expect(sent).toHaveLength(1);
});

test('records a voice note while the button or key is held, and cancels it when the finger slides away or the user leaves', async () => {
  const service = await newService();
  const sent = recordMessages(service);
  const page = await openAsLan(service, { phone: await newPhone({ permissions: ['microphone'] }) });
  await openChatWithMinh(page);
  const { x, y, width, height } = (await button(page, 'Ghi âm').boundingBox())!;
  // The centre of the button, measured once and used for all the touches below.
  const microphone = { x: x + width / 2, y: y + height / 2 };
  const hint = page.getByText('Kéo sang trái để hủy');

  await touch(page, 'touchStart', microphone);
  await hint.waitFor();
  // Leaving the app must cancel the recording while the finger is still down. The finger is lifted
  // only after the hint has gone, so lifting can't be what ended it.
  await page.evaluate(() => phoneTest!.changeAppState!('background'));
  await hint.waitFor({ state: 'detached' });
  await touch(page, 'touchEnd');
  await page.evaluate(() => phoneTest!.changeAppState!('active'));

  await touch(page, 'touchStart', microphone);
  await hint.waitFor();
  // Slides 220 pixels to the left without lifting, as the hint asks.
  await touch(page, 'touchMove', { x: microphone.x - 220, y: microphone.y });
  await hint.waitFor({ state: 'detached' });
  await touch(page, 'touchEnd');

  await button(page, 'Ghi âm').focus();
  await page.keyboard.down('Enter');
  await hint.waitFor();
  // Escape cancels while Enter is still held, so releasing Enter afterwards must not send
  // anything.
  await page.keyboard.press('Escape');
  await hint.waitFor({ state: 'detached' });
  await page.keyboard.up('Enter');

  // The clock starts before the touch and stops after the release, so the time held is an upper
  // limit for the length of the note.
  const start = Date.now();
  await touch(page, 'touchStart', microphone);
  await hint.waitFor();
  await page.waitForTimeout(2500);
  await touch(page, 'touchEnd');
  const held = Date.now() - start;
  await expect.poll(() => sent.length).toBe(1);
  // The three cancelled recordings came earlier, so if one of them had been sent, it would be
  // first in the list.
  const [note] = sent[0]!.attachments!;
  expect(note).toMatchObject({ type: 'audio', timeMs: expect.any(Number) });
  // opening the microphone may take a second
  expect(note!.timeMs).toBeGreaterThan(1500);
  // If the microphone opens after 600 ms of a hold of 2500 ms, the note lasts about 1900 ms, which
  // is within both limits.
  expect(note!.timeMs).toBeLessThanOrEqual(held);
  // Keeps only the path of the note's address and asks the test's own service for it.
  const file = new URL(new URL(note!.url).pathname, service.url);
  expect((await fetch(file)).headers.get('Content-Type')).toBe('audio/mp4');
});
