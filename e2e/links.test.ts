/*
 * Sends a link into the app and follows it to a page of the service, shown as text, and from a
 * comment there to a page of another service, shown in an iframe. Going back must remove the
 * iframe and leave the text visible. A long comment is written at the end.
 */
import { expect, test } from 'vitest';
import { openAsLan } from './app';
import { commentAs, newService } from './service';

test('opens a page of the service as text with its comments, and other pages unchanged', async () => {
  const service = await newService();
  // A second service has an address of its own, which makes its page a foreign one for the app.
  const elsewhere = `${(await newService()).url}/vop/hoi-an`;
  const attachments = [{ type: 'web', url: elsewhere }];
  await commentAs(service, 'minh', { threadId: 'ca-phe-nhat', message: 'Đi Hội An uống nè', attachments });
  const page = await openAsLan(service);
  await page.evaluate(() => phoneTest!.links!.send('zelto://vop/ca-phe-nhat'));
  await page.getByRole('button', { name: 'Cà phê sữa đá' }).tap();
  const text = page.getByRole('article').filter({ hasText: 'Người miền Trung thích đậm' });
  await text.getByRole('heading', { name: 'Sữa trước, đá sau' }).waitFor();
  const toBrowser = page.getByRole('button', { name: 'Mở trong trình duyệt' });
  expect(await toBrowser.count()).toBe(0);

  // opens a second link page above the first one
  await page.getByRole('article', { name: 'Trần Minh' }).last().getByRole('button', { name: '127.0.0.1' }).tap();
  await page.frameLocator('iframe').getByRole('heading', { name: 'Bốn ngày ở Hội An' }).waitFor();
  const [browser] = await Promise.all([page.waitForEvent('popup'), toBrowser.tap()]);
  // A popup can start with an empty page, so the address is polled.
  await expect.poll(() => browser.url()).toBe(elsewhere);
  await browser.close();
  await page.goBack();
  await expect.poll(() => page.locator('iframe').count()).toBe(0);
  expect(await text.isVisible()).toBe(true);

  // last, because the rules for comments open five seconds after the first one
  await page
    .getByRole('textbox', { name: 'Viết bình luận' })
    .last()
    .fill(`${'Đọc xong thèm quá. '.repeat(20)}Hết`);
  await page.getByRole('button', { name: 'Gởi' }).last().tap();
  const comments = page.getByRole('article', { name: 'Nguyễn Thị Lan' });
  // 'Hết' stands after 20 × 19 = 380 characters, so this looks for the very end of the long
  // comment.
  await comments.getByText('Hết').last().waitFor();
});
