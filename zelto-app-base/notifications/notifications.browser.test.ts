/*
 * Drives the notifications tab in a browser against a test service that can delay or fail its
 * answers. Every test calls openPage for a service, phone and page of its own, so they share no
 * state. Steps that a user can't take, such as changing a stored notification, go through
 * notificationsFixture inside the page, and results are mostly read from what is on screen. The
 * service has to exist before the page opens, because the build is made for it.
 */
import { expect, test } from 'vitest';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { pullDown } from '../../e2e/app';
import { allowErrors, FAILED_CALL, newPhone, openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';

/** Opens the notifications tab as a guest. */
async function openPage(switches: object = {}) {
  const service = await newService();
  const phone = await newPhone();
  const page = await openFixture(
    'zelto-app-base/notifications/notifications.fixture.tsx',
    { build: buildFor(service), ...switches },
    phone,
  );
  // The fixture sets this global while its module runs, so calling a helper before then would
  // fail.
  await page.waitForFunction(() => globalThis.notificationsFixture);
  await page.evaluate(() => notificationsFixture.showTab(1));
  // With void the callback returns nothing, so evaluate doesn't wait for the dispatched result.
  // Tests wait for its effect on screen instead.
  const signIn = (userId: string) => page.evaluate((id) => void notificationsFixture.signIn(id), userId);
  const button = (text: string) => page.getByRole('button', { name: text }).first();
  return { page, phone, button, service, signIn };
}

test('the list loads after signing in, continues to its end, and pressed rows lose their highlight', async () => {
  // the fixture doesn't include the post that a row opens
  allowErrors('No component is registered');
  const { page, button, signIn } = await openPage();
  await button('ĐĂNG NHẬP').waitFor();
  await signIn('lan');

  const colorOf = (text: string) => button(text).evaluate((element) => getComputedStyle(element).backgroundColor);
  const comment = 'Phạm Thu Hoa đã bình luận vào vop của bạn';
  await button(comment).waitFor();
  // Taken before any press, as the reference for the later comparisons. No colour value is written
  // down, so a new theme doesn't break the test.
  const unseen = await colorOf(comment);
  expect(await colorOf('Ngô Gia Huy')).toBe(unseen);
  const isSeen = () => page.evaluate(() => notificationsFixture.find('thong-bao-1')?.seen);

  // A tap on the name opens that person's page and must leave the row unseen; only a tap on the
  // rest of the text, further down, counts as reading it.
  await button(comment).getByText('Phạm Thu Hoa', { exact: true }).tap();
  await page.getByRole('heading', { name: 'Phạm Thu Hoa' }).waitFor();
  await page.goBack();
  expect([await isSeen(), await colorOf(comment)]).toEqual([false, unseen]);
  await button(comment).getByText('đã bình luận').tap();
  await expect.poll(isSeen).toBe(true);
  expect(await colorOf(comment)).not.toBe(unseen);

  // one notification is read on another device, and another gets a new comment
  await page.evaluate(() => {
    // The current records are spread first, so that only their seen field differs.
    const { change, find } = notificationsFixture;
    change({ ...find('thong-bao-4')!, seen: true }, { ...find('thong-bao-1')!, seen: false });
  });
  await expect.poll(() => colorOf(comment)).toBe(unseen);
  expect(await colorOf('Ngô Gia Huy')).toBe(unseen);

  // The wheel acts where the pointer is, so it has to be over the list first.
  await page.mouse.move(200, 500);
  const last = button('Trần Minh vừa nhắc đến bạn trong một vop 2 ngày trước');
  // Scrolls again on each attempt, because the last row is on the second page, which is requested
  // only when the list nears its end.
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 600);
      return last.isVisible();
    })
    .toBe(true);

  await page.goBack();
  await page.getByText('Home', { exact: true }).waitFor();
});

test('a warning about the user’s content opens the terms', async () => {
  const { page, button, signIn } = await openPage();
  await signIn('lan');
  // A locator is looked up when it is used, so it can be made before the row exists.
  const warning = button('Bình luận của bạn vi phạm');
  await page.mouse.move(200, 500);
  await button('Phạm Thu Hoa').waitFor();
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 300);
      return warning.isVisible();
    })
    .toBe(true);
  await warning.getByText('vi phạm').tap();
  await page.frameLocator('iframe').getByRole('heading', { name: 'Điều khoản sử dụng Vek' }).waitFor();
});

test('a failed list shows the reason and reloads on request or when online again; an empty list says so', async () => {
  const { page, phone, button, service, signIn } = await openPage();
  allowErrors(FAILED_CALL);
  // Two failures cover the first load and the press on the retry button. The request after going
  // online again then succeeds.
  service.fault({ path: '/home/notifies', status: 500, times: 2 });
  await signIn('lan');
  await page.getByText('Không thể hiển thị nội dung').waitFor();
  await button('THỬ LẠI').tap();
  await button('THỬ LẠI').waitFor();
  await phone.setOffline(true);
  await page.getByText('Mất kết nối Internet').waitFor();
  await phone.setOffline(false);
  await button('Phạm Thu Hoa').waitFor();

  // a failure below loaded rows; the list may also be loading in the background
  service.fault({ path: '/home/notifies', status: 500, times: Infinity });
  await pullDown(page);
  // Attached is enough here, as the message stands below the loaded rows and may be out of sight.
  await page.getByText('Không thể hiển thị nội dung').waitFor({ state: 'attached' });
  // Lifts the fault, which would otherwise never run out.
  service.reset();
  await pullDown(page);
  await page.getByText('Không thể hiển thị nội dung').waitFor({ state: 'detached' });

  await page.evaluate(() => void notificationsFixture.signOut());
  await signIn('phuong');
  await page.getByText('Danh sách rỗng').waitFor();
});

test('a list whose rows were all removed because of their age shows a loading state, not an empty list', async () => {
  const { page, phone, button, service, signIn } = await openPage();
  // Installed before signing in, so that the page's times and timers follow the clock that is
  // moved forward below.
  await phone.clock.install();
  await signIn('lan');
  await button('Phạm Thu Hoa').waitFor();
  await page.evaluate(() => notificationsFixture.showTab(0));
  await page.clock.fastForward(3 * TIME_DAY);
  await page.evaluate(() => void notificationsFixture.trim());

  service.fault({ path: '/home/notifies', delayMs: 500 });
  // The wait starts before the tab is shown; otherwise the request could be sent before anything
  // listens for it.
  const request = page.waitForRequest('**/home/notifies');
  await page.evaluate(() => notificationsFixture.showTab(1));
  await request;
  // The answer is held back for 500 ms, so this looks at the list while it has no rows but is
  // still loading.
  expect(await page.getByText('Danh sách rỗng').isVisible()).toBe(false);
  await button('Phạm Thu Hoa').waitFor();
});

test('the next page is requested only once, even if its placeholder appears several times', async () => {
  const { page, button, service, signIn } = await openPage();
  await signIn('lan');
  await button('Phạm Thu Hoa').waitFor();
  // Keeps the next page pending while the placeholder scrolls in and out: the four moves below
  // pause for about 400 ms in total, well within the 2000 ms.
  service.fault({ path: '/home/notifies', delayMs: 2000 });
  let calls = 0;
  // A matching address adds 1 and any other adds 0. The listener is added after the first rows
  // appear, so their request isn't counted.
  page.on('request', (request) => (calls += Number(request.url().endsWith('/home/notifies'))));
  await page.mouse.move(200, 500);
  const wheel = async (distance: number) => {
    await page.mouse.wheel(0, distance);
    await page.waitForTimeout(100);
  };
  while (!calls) await wheel(1000);
  for (const distance of [-2000, 2000, -2000, 2000]) await wheel(distance);
  await expect
    .poll(async () => {
      await wheel(600);
      return button('Trần Minh vừa nhắc đến bạn trong một vop 2 ngày trước').isVisible();
    })
    .toBe(true);
  expect(calls).toBe(1);
});

test('a name can’t reverse the text beside it or fill the screen', async () => {
  const { page, button, signIn } = await openPage();
  await signIn('lan');
  await button('Mạc Thu Hà').waitFor();
  const row = button('làm quen với bạn');
  const boxOf = async (part: string) => (await row.getByText(part).last().boundingBox())!;
  // The first name is written from right to left, and the second contains a character that
  // reverses the text after it. The first two characters are enough to find either, and leave that
  // character out.
  for (const name of ['نور', 'Hà \u202eym']) {
    await page.evaluate((given) => notificationsFixture.rename('thong-bao-3', given), name);
    await row.getByText(name.slice(0, 2)).last().waitFor();
    const shown = await boxOf(name.slice(0, 2));
    // The phrase has to start where the name ends or further right; reversed text would put it on
    // the left.
    expect((await boxOf('làm quen với bạn')).x).toBeGreaterThanOrEqual(shown.x + shown.width);
  }
  // Gives a name of 6000 characters, which the row must cut short to stay below 170 pixels.
  await page.evaluate(() => notificationsFixture.rename('thong-bao-3', 'Hà'.repeat(3000)));
  await row.getByText('HàHà').last().waitFor();
  expect((await row.boundingBox())!.height).toBeLessThan(170);
});

test('after a refusal the warning opens the settings for notifications', async () => {
  // On iOS the strip depends on the notification permission, and the simulated phone answers the
  // request with a refusal.
  const { button, page, signIn } = await openPage({
    device: { os: 'ios' },
    permissions: { request: { notification: 'blocked' } },
  });
  await signIn('lan');
  await button('BẬT THÔNG BÁO').tap();
  // The refusal ends the undetermined status, so the same strip now offers the settings.
  await button('MỞ CÀI ĐẶT').tap();
  await page.getByRole('alertdialog', { name: 'Quyền của ứng dụng' }).waitFor();
});
