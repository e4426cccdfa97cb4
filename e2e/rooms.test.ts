/*
 * Follows two people through one chat room on two phones and checks that what one does appears on
 * the screen of the other. The member count on Lan's page marks the progress: 4 once she is in, 5
 * when Minh enters, and 4 again after he has left. Each step waits for its effect on the other
 * phone before the next one starts.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { badgeOf, inFront, openAsLanAndMinh, openTab } from './app';
import { newService } from './service';

/**
 * A string must match the whole text, so `4 thành viên` is not found in `14 thành viên`; a regular
 * expression ignores `exact`.
 */
const visible = (page: Page, text: string | RegExp) => page.getByText(text, { exact: true }).filter({ visible: true });
/**
 * The title becomes part of a regular expression unescaped, so it must not contain special
 * characters.
 */
const tileOf = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(`^${title}`) }).filter({ visible: true });
const goBack = (page: Page) => page.getByRole('button', { name: 'Quay lại' }).filter({ visible: true }).tap();

/** Presses the button three times, one second apart. */
async function pledge(page: Page): Promise<void> {
  const button = page.getByRole('button', { name: /Tôi cam kết/ });
  // The hints count down 2, 1 after the first two taps; the third tap has no hint and removes the
  // button instead.
  for (const hint of [/thêm 2 lần/, /thêm 1 lần/]) {
    await button.tap();
    await visible(page, hint).waitFor();
    await page.waitForTimeout(1000);
  }
  await button.tap();
  await button.waitFor({ state: 'detached' });
}

async function say(page: Page, text: string, delay = 0): Promise<void> {
  // The tap gives the field the focus, which `keyboard.type` needs, as it writes to whatever is
  // focused.
  await page.getByRole('textbox').and(inFront(page)).last().tap();
  await page.keyboard.type(text, { delay });
  await page.getByRole('button', { name: 'Gởi', exact: true }).filter({ visible: true }).tap();
}

test('Lan and Minh see each other enter, write and leave in a room', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);
  await openTab(lan, 'Phòng chat');
  await expect.poll(() => badgeOf(lan, 'Phòng chat')).toBe('3');
  await tileOf(lan, 'Góc âm nhạc').tap();
  await pledge(lan);
  await visible(lan, '4 thành viên').waitFor();

  await openTab(minh, 'Phòng chat');
  const room = tileOf(minh, 'Góc âm nhạc');
  await room.scrollIntoViewIfNeeded();
  await room.tap();
  // Minh counts as a member as soon as he enters, before he has pledged.
  await visible(lan, '5 thành viên').waitFor();
  await pledge(minh);
  // takes longer than the guide for new members waits until it turns the page
  await say(minh, 'Chào cả phòng!', 350);
  await visible(lan, 'Chào cả phòng!').waitFor();
  await say(lan, 'Chào Minh!');
  await visible(minh, 'Chào Minh!').waitFor();

  await visible(lan, '5 thành viên').tap();
  const member = lan.getByRole('button', { name: /Trần Minh \d+ Tuổi/ });
  await member.waitFor();
  // Going back only closes the screen of the room; he remains a member until he confirms leaving
  // it.
  await goBack(minh);
  await minh.getByRole('button', { name: 'Rời phòng: Góc âm nhạc' }).first().tap();
  await minh.getByRole('button', { name: 'Thoát' }).tap();
  await visible(lan, '4 thành viên').waitFor();
  // The list that Lan has open must drop him without being opened again.
  expect(await member.count()).toBe(0);
});
