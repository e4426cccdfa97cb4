/*
 * Drives the navigation fixture in a real browser and checks that the visible screen, the tracked
 * route, the current screen and the store agree. All tests share one page; before each, the first
 * tab and a new root are set and the log is emptied, but the rest of the store is kept. `tap`
 * waits for earlier navigation, `touch` deliberately doesn't, and `inFront` waits for the final
 * state. The log of pauses and resumes then shows whether screens were notified too often.
 */
import type { Page } from 'playwright-core';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import type {} from './navigation.fixture';

let page: Page;

beforeAll(async () => {
  page = await openFixture('zelto-app-base/navigation/navigation.fixture.tsx');
  // The fixture sets its root only after loading the icons, so the page can be open before there
  // are tabs.
  await page.waitForFunction(() => document.querySelector('[role=tab]'));
  // slows down the animations, so that touches hit moving screens
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  // An animation of 300 ms now takes 3 seconds.
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.1 });
});

beforeEach(async () => {
  await page.evaluate(async () => {
    // Needed because some tests end on another tab.
    screensFixture.dispatch(screensFixture.changeTab(0));
    await screensFixture.Navigation.setRoot(screensFixture.createHomeRoot());
  });
  await inFront('HOME_PAGE');
  // Emptied only now, so that the home page's own resume isn't left for the test.
  await takeLog();
});

/**
 * Reads and empties the log in one step, so no line is lost or returned twice.
 */
const takeLog = () => page.evaluate(() => screensFixture.log.splice(0));

const button = (screen: string, name: string) => page.getByTestId(`${screen} ${name}`).last();

/** Waits until all earlier navigation has ended, then taps a button. */
async function tap(screen: string, name: string) {
  await page.evaluate(() => screensFixture.look());
  await button(screen, name).tap();
}

/** Touches the current position of a button, even while it moves. */
async function touch(screen: string, name: string, times = 1) {
  // Measured once, so repeated touches hit the same point even if the button has moved on.
  const { x, y, width, height } = (await button(screen, name).boundingBox())!;
  for (let count = 0; count < times; count += 1) await page.touchscreen.tap(x + width / 2, y + height / 2);
}

/**
 * Waits until a screen is in front in every part of the navigation. `below` are the screens that stay visible under it.
 */
async function inFront(id: string, ...below: string[]) {
  // The order counts for `inView`, which lists screens as they stand in the document, lowest
  // first. `resumed` is sorted on both sides, because it follows the order of mounting.
  const inView = [...below, id];
  await expect
    .poll(() => page.evaluate(() => screensFixture.look()).then((seen) => ({ ...seen, resumed: seen.resumed.sort() })))
    .toEqual({ front: id, route: id, screen: id, scene: id, inView, resumed: inView.toSorted() });
}

async function goBack() {
  // Waits until the current history entry carries the `isSpare` mark, since navigation may still
  // be changing the history.
  await page.waitForFunction(() => history.state?.isSpare);
  await page.goBack();
}

test('a double tap opens only one screen, and closes only one', async () => {
  await tap('HOME_PAGE', 'user');
  await inFront('USER_PAGE');
  // The second touch arrives without waiting for the first to take effect.
  await touch('USER_PAGE', 'post', 2);
  await inFront('post');
  await takeLog();
  await touch('post', 'close', 2);
  await inFront('USER_PAGE');
  // A second close would also have paused the user page and resumed the home page.
  expect(await takeLog()).toEqual(['pause post', 'resume USER_PAGE']);
});

test('going back closes stacked modals and then the screens below, one by one', async () => {
  await tap('HOME_PAGE', 'post');
  await tap('post', 'editor');
  await tap('STATUS_EDITOR_PAGE', 'user');
  await tap('USER_PAGE', 'contacts');
  await tap('CONTACT_PICKER_MODAL', 'text');
  // The contact picker stays visible because the text input is a transparent modal.
  await inFront('TEXT_INPUT_MODAL', 'CONTACT_PICKER_MODAL');
  await takeLog();
  // The first step back closes the text input, so the list starts with the screen below it.
  for (const id of ['CONTACT_PICKER_MODAL', 'USER_PAGE', 'STATUS_EDITOR_PAGE', 'post', 'HOME_PAGE']) {
    await goBack();
    await inFront(id);
  }
  const resumed = (await takeLog()).filter((line) => line.startsWith('resume'));
  // One resume for each of the five steps, so no screen is resumed in passing.
  expect(resumed).toHaveLength(5);
});

test('a screen under a transparent modal stays visible, and resumes when the modal closes', async () => {
  await tap('HOME_PAGE', 'post');
  // The second round starts with a post that has already been covered and uncovered once.
  for (const time of ['first', 'second']) {
    await inFront('post');
    await takeLog();
    await tap('post', 'comment');
    await inFront('COMMENT_EDITOR_PAGE', 'post');
    await goBack();
    await inFront('post');
    // The post isn't paused when it is covered, yet its `onResume` runs again afterwards.
    expect(await takeLog(), time).toEqual(['resume COMMENT_EDITOR_PAGE', 'pause COMMENT_EDITOR_PAGE', 'resume post']);
  }
});

test('a modal opened by a closing screen returns to the screen that is then in front', async () => {
  await tap('HOME_PAGE', 'post');
  await inFront('post');
  await touch('post', 'close');
  // The event goes straight to the element, so it arrives even though the post is already closing.
  await button('post', 'comment').dispatchEvent('click');
  // The post requested the modal, but the home page is what remains below it.
  await inFront('COMMENT_EDITOR_PAGE', 'HOME_PAGE');
  await goBack();
  await inFront('HOME_PAGE');
});

test('a screen that opens while the user changes tabs stays on its own tab', async () => {
  await tap('HOME_PAGE', 'post');
  // Doesn't wait for the post to finish opening, unlike the helper `tap`.
  await page.getByRole('tab').nth(1).tap();
  await inFront('CONVERSATION_PAGE');
  await page.getByRole('tab').first().tap();
  await inFront('post');
  // Tapping the tab that is already selected closes the post above its first screen.
  await page.getByRole('tab').first().tap();
  await inFront('HOME_PAGE');
});

test('closing a modal shows the tab that was selected under it', async () => {
  await tap('HOME_PAGE', 'log');
  await inFront('LOG_PAGE');
  await takeLog();
  // Dispatched directly, because the log page covers the tabs.
  await page.evaluate(() => screensFixture.dispatch(screensFixture.changeTab(3)));
  await goBack();
  await inFront('NOTIFICATION_PAGE');
  // The home page is missing here: it must not resume on the way to the new tab.
  expect(await takeLog()).toEqual(['pause LOG_PAGE', 'resume NOTIFICATION_PAGE']);
});

test('a transparent modal stays in front when a tab is selected under it', async () => {
  await tap('HOME_PAGE', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'HOME_PAGE');
  await page.evaluate(() => screensFixture.dispatch(screensFixture.changeTab(3)));
  await inFront('COMMENT_EDITOR_PAGE', 'NOTIFICATION_PAGE');
  await goBack();
  await inFront('NOTIFICATION_PAGE');
});

test('closing all modals, or setting a new root, pauses every old screen', async () => {
  await tap('HOME_PAGE', 'post');
  await tap('post', 'text');
  await tap('TEXT_INPUT_MODAL', 'comment');
  // `void` keeps the promise from being returned, so the test goes on while the modals are
  // closing.
  await page.evaluate(() => void screensFixture.dismissAllModals());
  await inFront('post');
  await tap('post', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'post');
  await takeLog();
  await page.evaluate(() => screensFixture.Navigation.setRoot(screensFixture.createHomeRoot()));
  await inFront('HOME_PAGE');
  // The home page has no pause line, because it was already hidden under the post.
  expect(await takeLog()).toEqual(['pause COMMENT_EDITOR_PAGE', 'pause post', 'resume HOME_PAGE']);
});

/** Changes a text that all screens show, and returns how often each screen was redrawn. */
const greet = (...texts: string[]) => page.evaluate((all) => screensFixture.greet(...all), texts);
const greetingOn = (screen: string) => page.getByTestId(`${screen} greeting`).textContent();

test('store changes redraw only visible screens; the others are updated before they show again', async () => {
  // All five tabs are mounted and show the unset greeting as "undefined". This holds only while no
  // earlier test sets a greeting.
  await expect.poll(() => page.getByText('undefined').count()).toBe(5);
  // Two texts, two redraws of the visible tab, and none of the four hidden ones.
  expect(await greet('Chào', 'Xin chào')).toEqual({ HOME_PAGE: 2 });
  const seen = await page.evaluate(() => {
    screensFixture.dispatch(screensFixture.changeTab(3));
    return screensFixture.look().then(() => document.querySelector('[data-testid="NOTIFICATION_PAGE greeting"]')!.textContent);
  });
  expect(seen).toBe('Xin chào');

  await tap('NOTIFICATION_PAGE', 'user');
  await tap('USER_PAGE', 'post');
  await tap('post', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'post');
  // the user page is always redrawn, and the post is visible under the transparent modal
  expect(await greet('Chào cả nhà')).toEqual({ USER_PAGE: 1, post: 1, COMMENT_EDITOR_PAGE: 1 });
  await goBack();
  await inFront('post');
  await touch('post', 'log');
  await inFront('LOG_PAGE');
  // The post is now hidden by a full-screen modal, so it is missing from the counts and keeps its
  // old text.
  expect(await greet('Chào', 'Hẹn gặp lại')).toEqual({ USER_PAGE: 2, LOG_PAGE: 2 });
  expect(await greetingOn('post')).toBe('Chào cả nhà');
  await touch('LOG_PAGE', 'close');
  // Once an animation runs, the log page is still closing, and the post must already show the
  // latest text.
  await page.waitForFunction(() => document.getAnimations().length);
  expect(await greetingOn('post')).toBe('Hẹn gặp lại');
  expect(await greetingOn('LOG_PAGE'), 'still closing').toBe('Hẹn gặp lại');
});

test('a screen requested by the user replaces a reminder, even if the reminder is just opening', async () => {
  // With 0 the post is requested while the reminder is barely opening, with 500 half a second
  // later.
  for (const wait of [0, 500]) {
    await page.evaluate(async (time) => {
      const { dispatch, presentFirst, pushScreen, showModalScreen } = screensFixture;
      dispatch(showModalScreen('REMINDER_PAGE', 'REMINDER_PAGE'));
      await new Promise((resolve) => setTimeout(resolve, time));
      void presentFirst(() => dispatch(pushScreen({ componentName: 'FEED_DETAIL_PAGE', componentId: 'post' })));
    }, wait);
    await inFront('post');
    // A single step back must reach the home page, which shows that no reminder is left under the
    // post.
    await goBack();
    await inFront('HOME_PAGE');
  }
});

test('every navigation icon has a picture', async () => {
  const pictures = await page.evaluate(() => Object.entries(screensFixture.zeltoIconMap));
  // The number of names listed in `iconMap.ts`; it changes with that list.
  expect(pictures).toHaveLength(30);
  // Comparing with an empty list makes a failure print the icons concerned.
  expect(pictures.filter(([, picture]) => !picture!.uri.startsWith('data:image/png'))).toEqual([]);
});
