/*
 * Holds a finger on a chat until its messages appear, and tells a preview from a real opening by
 * the recorded status calls: none after the long press, at least one after an ordinary tap.
 * Recording starts before the touch and goes on through both halves.
 */
import { touch } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { inFront, openAsLan, openTab } from './app';
import { newService } from './service';

test('shows the messages of a chat on a long press, without marking them as read', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  const row = page.getByText('Leo núi Bà Đen').filter({ visible: true });
  // wait until it has stopped moving
  await row.tap({ trial: true });
  const seen = service.record(paths.changeMessageStatus);
  const { x, y } = (await row.boundingBox())!;
  await touch(page, 'touchStart', { x: x + 10, y: y + 10 });
  const message = page.getByText('Lần trước đi hồ về nè');
  await message.waitFor();
  await touch(page, 'touchEnd');
  // A status call might be sent with a delay, so the empty list is checked after a pause.
  await page.waitForTimeout(1000);
  expect(seen).toEqual([]);

  await page.getByRole('button', { name: 'Đóng' }).and(inFront(page)).last().tap();
  await message.waitFor({ state: 'detached' });
  await row.tap();
  await expect.poll(() => seen.length).toBeGreaterThan(0);
});
