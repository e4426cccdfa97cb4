/*
 * Opens single shelves of the component gallery in a real browser and checks what needs one:
 * requests for pictures, touches, audio playback, and roles for screen readers. Each test gets its
 * own page from openShelf. The gallery records actions in globalThis.done, which the tests read
 * back to see what a press has caused.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { listControls } from '../e2e/app';
import { allowErrors, newPhone, openFixture } from '../e2e/phone';
import { buildFor, newService } from '../e2e/service';
import { touch } from '../platform/touch/finger';
import materialIcons from './icons/fonts/MaterialIcons.json';

/**
 * The player's button shows a character of the icon font as its text, so the code point of a glyph
 * tells which state the button is in.
 */
const PAUSE = String.fromCodePoint(materialIcons.glyphs.pause);
const PLAY = String.fromCodePoint(materialIcons.glyphs['play-arrow']);

/**
 * shelf goes into the address as it is, so 'controls&guest' also sets the guest parameter.
 * switches are spread last, so a build given there replaces the default one.
 */
async function openShelf(shelf: string, switches?: object, phone?: BrowserContext): Promise<Page> {
  // needed for the pictures of people
  const build = buildFor(await newService());
  const page = await openFixture(`common-components/gallery.fixture.tsx&shelf=${shelf}`, { build, ...switches }, phone);
  await page.locator('#root > *').waitFor();
  return page;
}

async function hold(page: Page, text: string) {
  const { x, y } = (await page.getByText(text, { exact: true }).boundingBox())!;
  await touch(page, 'touchStart', { x: x + 5, y: y + 5 });
  // The finger stays down long enough to count as a long press instead of a tap.
  await page.waitForTimeout(700);
  await touch(page, 'touchEnd');
}

test('loads avatars with the token, and each only once', async () => {
  const service = await newService();
  const phone = await newPhone();
  const requests: string[] = [];
  // Attached before the page opens, so that the first requests are seen too. Those without a token
  // header are left out.
  phone.on('request', (request) => {
    const token = request.headers()['x-access-token'];
    if (token) requests.push(`${request.url().replace(service.url, '')} ${token}`);
  });
  const page = await openShelf('people', { build: buildFor(service) }, phone);
  const avatars = page.locator('img[src^=blob]');
  // five sizes of one person in the first row, and three contacts below
  await expect.poll(() => avatars.count()).toBe(8);
  // Six avatars of minh, five in the first row and one in the contact list, share these four
  // requests.
  expect(requests.filter((request) => request.includes('/minh/')).sort()).toEqual([
    '/user/minh/avatar?size=large&t=0 lan.sesame',
    '/user/minh/avatar?size=large&t=1 lan.sesame',
    '/user/minh/avatar?size=medium&t=0 lan.sesame',
    '/user/minh/avatar?size=small&t=0 lan.sesame',
  ]);

  // tap the upper part, because the time below can be pressed too
  await page.getByText('Trần Hoàng Minh').tap({ position: { x: 20, y: 4 } });
  // The first entry comes from drawing the name of a user who is not among the contacts, the
  // second from the tap.
  await expect.poll(() => page.evaluate(() => globalThis.done)).toEqual(['profile of stranger', 'page of minh']);
});

test('guests can sign in instead of using the control', async () => {
  const page = await openShelf('controls&guest');
  // force skips Playwright's own checks, such as whether another element would receive the tap.
  await page.getByText('THEO DÕI', { exact: true }).tap({ force: true });
  await page.getByRole('alertdialog').getByRole('button', { name: 'Đăng nhập' }).tap();
  await page.getByText('TRẢ LỜI', { exact: true }).tap({ force: true });
  // Neither 'follow' nor 'reply' is recorded, so no press reached a guarded button, and the second
  // one opened no dialog either.
  expect(await page.evaluate(() => globalThis.done)).toEqual(['login']);
  expect(await page.getByRole('alertdialog').count()).toBe(0);
});

test('a press on a time changes its format, and holding it shows the exact time', async () => {
  const page = await openShelf('controls');
  // Two texts show the same time, but only one of them starts in the short form. After the tap
  // both read alike.
  await page.getByText('5p', { exact: true }).tap();
  expect(await page.getByText('5 phút trước').count()).toBe(2);
  await hold(page, 'Vừa tức thì');
  await expect.poll(() => page.getByText(/^\d+:\d\d \d+\/\d\d$/).count()).toBe(1);
});

test('only one voice note plays at a time, and each bar shows its own progress', async () => {
  const page = await openShelf('controls');
  // they last only a second, which may pass unseen on a busy machine
  await page.evaluate(() => {
    const { prototype } = HTMLMediaElement;
    const { play } = prototype;
    // A plain function instead of an arrow, so that this is the element being played. At a quarter
    // of the speed, a note of one second lasts about four.
    prototype.play = function playSlowly() {
      this.playbackRate = 0.25;
      return play.call(this);
    };
  });
  // Matches three of the four bars, because the long duration of the third one doesn't fit the
  // pattern.
  const lengths = page.getByText(/^00:0\d$/);
  // known only after loading the audio
  await expect.poll(() => lengths.allTextContents()).toEqual(['00:01', '00:01', '00:00']);
  // Only the first two bars are compared, in the order of the page.
  const glyphs = async () => (await page.getByText(new RegExp(`^[${PAUSE}${PLAY}]$`)).allTextContents()).slice(0, 2);
  await lengths.first().tap();
  await expect.poll(glyphs).toEqual([PAUSE, PLAY]);
  await lengths.nth(1).tap();
  await expect.poll(glyphs).toEqual([PLAY, PAUSE]);
  // When the second note has ended, its button returns to play without a press.
  await expect.poll(glyphs).toEqual([PLAY, PLAY]);
});

test.each(['people', 'controls', 'dialogs'])('screen readers get the role and name of all %s', async (shelf) => {
  allowErrors('/avatar?');
  const page = await openShelf(shelf);
  const controls = await listControls(page);
  // Without this, an empty list of controls would pass the next check.
  expect(controls.length).toBeGreaterThan(1);
  // Keeps the controls that don't read like 'button: name', with a role other than generic and at
  // least one character after it. Comparing with an empty list makes a failure print the
  // offenders.
  expect(controls.filter((control) => !/^(?!generic)\w+: ./.test(control))).toEqual([]);
});
