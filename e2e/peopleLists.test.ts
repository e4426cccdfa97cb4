/*
 * Goes from the numbers on a card to lists of people and on to a person's page, and saves a phone
 * number found in a comment as a contact file. Both tests share one service, created when the
 * module loads, so the comment that the second one adds stays there for whatever runs after it.
 */
import { expect, test } from 'vitest';
import { inFront, openAsLan, openTab } from './app';
import { commentAs, newService } from './service';

const service = await newService();

test('the numbers on a card open lists of people, and each row opens a person’s page', async () => {
  const page = await openAsLan(service);
  await page.getByText('người làm quen', { exact: true }).tap();
  await page.getByRole('tab', { name: 'Người làm quen', selected: true }).waitFor();
  await page.getByText('10 người làm quen').waitFor();
  await page.getByRole('tab', { name: 'Bạn bè' }).tap();
  await page.getByText('5 bạn bè').waitFor();
  await page.getByRole('button', { name: 'Trần Minh' }).filter({ visible: true }).tap();
  await page.getByRole('heading', { name: 'Trần Minh' }).waitFor();
  // The text may occur more than once, so the last match that inFront accepts is tapped.
  await page.getByText('1 bạn chung').and(inFront(page)).last().tap();
  await page.getByRole('tab', { name: 'Bạn chung', selected: true }).waitFor();
});

test('saves a number from a comment in the phone book', async () => {
  await commentAs(service, 'minh', { message: 'Gọi chú Ba nhé: 0912345678' });
  const page = await openAsLan(service);
  await openTab(page, 'Thông báo');
  await page.getByRole('button', { name: 'Trần Minh đã bình luận' }).first().getByText('bình luận').tap();
  await page.getByText('0912345678').and(inFront(page)).last().tap();
  // Listening starts before the tap, since a download that began earlier would be missed.
  const saving = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Thêm vào danh bạ' }).tap();
  expect((await saving).suggestedFilename()).toBe('0912345678.vcf');
});
