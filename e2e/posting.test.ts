/*
 * Writes a post with a photo, ends the page before publishing, and reopens the app in the same
 * browser context, whose storage must bring back the text and the photo. The post is then
 * published and looked for on a second phone. Ending the page has to wait until the photo is
 * stored, and the recorders must be in place before the post is sent.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agree, kill, openApp, openAsLan, tabOf, whenStored } from './app';
import { newService } from './service';

const PHOTO = readFileSync(new URL('../service/media/bien.jpg', import.meta.url));

const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const openEditor = (page: Page) => page.getByRole('button', { name: 'Đăng bài mới' }).tap();
/**
 * A chosen photo is recognised by its delete button.
 */
const photos = (page: Page) => page.getByRole('button', { name: 'Xóa', exact: true });

/** Waits until the home screen shows this post. */
const seePost = (page: Page, title: string) =>
  expect
    .poll(async () => {
      const box = await page.getByText(title, { exact: true }).last().boundingBox();
      // The whole title must lie within the width of 393: at x 20 and 200 wide it ends at 220 and
      // passes, while at x 413 it lies on a screen to the right and fails.
      return box !== null && box.x > 0 && box.x + box.width < 393;
    })
    .toBe(true);

test('keeps an unfinished post when the page ends, publishes it with its photo, and shows it to others', async () => {
  const service = await newService();
  let page = await openAsLan(service);
  const phone = page.context();
  await tabOf(page, 'Vek').tap();
  await openEditor(page);
  await field(page, 'Tiêu đề vop').tap();
  await page.keyboard.insertText('Biển sáng nay');
  await field(page, 'Nội dung vop').tap();
  await page.keyboard.insertText('Nước trong veo, ai đi tắm không?');
  // The chooser opens during the tap, so the wait for it has to begin earlier.
  const asking = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Chọn ảnh và video' }).tap();
  await (await asking).setFiles({ name: 'bien.jpg', mimeType: 'image/jpeg', buffer: PHOTO });
  await photos(page).waitFor();
  await whenStored(page, '/downloads/picked/');
  await kill(page);

  page = await openApp(service, { phone });
  await openEditor(page);
  await expect.poll(() => field(page, 'Nội dung vop').textContent()).toBe('Nước trong veo, ai đi tắm không?');
  await photos(page).waitFor();
  const sent = service.record('/home/feed/post') as { payload: { attachments: { mediaCode: string }[] } }[];
  const loaded: string[] = [];
  // The photo's code is known only once the post has been sent, so all addresses are collected now
  // and searched for it afterwards.
  page.on('request', (request) => loaded.push(request.url()));
  await page.getByRole('button', { name: 'Đăng', exact: true }).tap();
  await seePost(page, 'Biển sáng nay');
  await expect.poll(() => sent).toMatchObject([{ payload: { attachments: [{ type: 'image', mediaCode: expect.any(String) }] } }]);
  await page.getByRole('button', { name: 'Thả tim' }).filter({ visible: true }).first().waitFor();
  // the phone shows its own copy of the photo
  const [photo] = sent[0]!.payload.attachments;
  expect(loaded.filter((address) => address.includes(photo!.mediaCode))).toEqual([]);

  // Opened without the first phone's context, so the post has to come from the service.
  const other = await openApp(service);
  await agree(other);
  await seePost(other, 'Biển sáng nay');
});
