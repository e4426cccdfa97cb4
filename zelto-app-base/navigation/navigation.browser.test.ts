import type { Page } from 'playwright-core';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import type {} from './navigation.fixture';

let page: Page;

beforeAll(async () => {
  page = await openFixture('zelto-app-base/navigation/navigation.fixture.tsx');
  await page.waitForFunction(() => document.querySelector('[role=tab]'));
  // screens move slowly, so that touches meet them on their way
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0.1 });
});

beforeEach(async () => {
  await page.evaluate(async () => {
    screensFixture.changeTab(0);
    await screensFixture.Navigation.setRoot(screensFixture.createHomeRoot());
  });
  await inFront('HOME_PAGE');
  await takeLog();
});

const takeLog = () => page.evaluate(() => screensFixture.log.splice(0));

const button = (screen: string, name: string) => page.getByTestId(`${screen} ${name}`).last();

/** Once everything before it has ended. */
async function tap(screen: string, name: string) {
  await page.evaluate(() => screensFixture.look());
  await button(screen, name).tap();
}

/** Touches the place where a button is at this moment, however it moves. */
async function touch(screen: string, name: string, times = 1) {
  const { x, y, width, height } = (await button(screen, name).boundingBox())!;
  for (let count = 0; count < times; count += 1) await page.touchscreen.tap(x + width / 2, y + height / 2);
}

/** Waits until a screen is in front, and expects everybody to know it; `below` are those still in view under it. */
async function inFront(id: string, ...below: string[]) {
  const inView = [...below, id];
  await expect
    .poll(() => page.evaluate(() => screensFixture.look()).then((seen) => ({ ...seen, resumed: seen.resumed.sort() })))
    .toEqual({ front: id, route: id, screen: id, scene: id, inView, resumed: inView.toSorted() });
}

async function goBack() {
  await page.waitForFunction(() => history.state?.isSpare);
  await page.goBack();
}

test('a double tap opens one screen, and one on its close button closes one', async () => {
  await tap('HOME_PAGE', 'user');
  await inFront('USER_PAGE');
  await touch('USER_PAGE', 'post', 2);
  await inFront('post');
  await takeLog();
  await touch('post', 'close', 2);
  await inFront('USER_PAGE');
  expect(await takeLog()).toEqual(['pause post', 'resume USER_PAGE']);
});

test('back leads through modals over modals and the screens below, one by one', async () => {
  await tap('HOME_PAGE', 'post');
  await tap('post', 'editor');
  await tap('STATUS_EDITOR_PAGE', 'user');
  await tap('USER_PAGE', 'contacts');
  await tap('CONTACT_PICKER_MODAL', 'text');
  await inFront('TEXT_INPUT_MODAL', 'CONTACT_PICKER_MODAL');
  await takeLog();
  for (const id of ['CONTACT_PICKER_MODAL', 'USER_PAGE', 'STATUS_EDITOR_PAGE', 'post', 'HOME_PAGE']) {
    await goBack();
    await inFront(id);
  }
  const resumed = (await takeLog()).filter((line) => line.startsWith('resume'));
  expect(resumed).toHaveLength(5);
});

test('what lies under a transparent modal stays in view and resumes again when the modal goes', async () => {
  await tap('HOME_PAGE', 'post');
  for (const time of ['first', 'second']) {
    await inFront('post');
    await takeLog();
    await tap('post', 'comment');
    await inFront('COMMENT_EDITOR_PAGE', 'post');
    await goBack();
    await inFront('post');
    expect(await takeLog(), time).toEqual(['resume COMMENT_EDITOR_PAGE', 'pause COMMENT_EDITOR_PAGE', 'resume post']);
  }
});

test('a modal that a closing screen asks for leads back to the screen that is there then', async () => {
  await tap('HOME_PAGE', 'post');
  await inFront('post');
  await touch('post', 'close');
  await touch('post', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'HOME_PAGE');
  await goBack();
  await inFront('HOME_PAGE');
});

test('a screen still opening on a tab that is being left waits there', async () => {
  await tap('HOME_PAGE', 'post');
  await page.getByRole('tab').nth(1).tap();
  await inFront('CONVERSATION_PAGE');
  await page.getByRole('tab').first().tap();
  await inFront('post');
  await page.getByRole('tab').first().tap();
  await inFront('HOME_PAGE');
});

test('a tab selected under a modal is what the modal leaves behind', async () => {
  await tap('HOME_PAGE', 'log');
  await inFront('LOG_PAGE');
  await takeLog();
  await page.evaluate(() => screensFixture.changeTab(3));
  await goBack();
  await inFront('NOTIFICATION_PAGE');
  expect(await takeLog()).toEqual(['pause LOG_PAGE', 'resume NOTIFICATION_PAGE']);
});

test('a transparent modal stays in front of a tab selected under it', async () => {
  await tap('HOME_PAGE', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'HOME_PAGE');
  await page.evaluate(() => screensFixture.changeTab(3));
  await inFront('COMMENT_EDITOR_PAGE', 'NOTIFICATION_PAGE');
  await goBack();
  await inFront('NOTIFICATION_PAGE');
});

test('all modals at once, and a new root, leave no screen behind that thinks it is in view', async () => {
  await tap('HOME_PAGE', 'post');
  await tap('post', 'text');
  await tap('TEXT_INPUT_MODAL', 'comment');
  await page.evaluate(() => void screensFixture.dismissAllModals());
  await inFront('post');
  await tap('post', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'post');
  await takeLog();
  await page.evaluate(() => screensFixture.Navigation.setRoot(screensFixture.createHomeRoot()));
  await inFront('HOME_PAGE');
  expect(await takeLog()).toEqual(['pause COMMENT_EDITOR_PAGE', 'pause post', 'resume HOME_PAGE']);
});

/** Changes a text that all screens show, and gives how often each of them was drawn for it. */
const greet = (...texts: string[]) => page.evaluate((all) => screensFixture.greet(...all), texts);
const greetingOn = (screen: string) => page.getByTestId(`${screen} greeting`).textContent();

test('changes of the store are drawn on screens in view alone, and on the others before they can be seen again', async () => {
  await expect.poll(() => page.getByText('undefined').count()).toBe(5);
  expect(await greet('Chào', 'Xin chào')).toEqual({ HOME_PAGE: 2 });
  const seen = await page.evaluate(() => {
    screensFixture.changeTab(3);
    return screensFixture.look().then(() => document.querySelector('[data-testid="NOTIFICATION_PAGE greeting"]')!.textContent);
  });
  expect(seen).toBe('Xin chào');

  await tap('NOTIFICATION_PAGE', 'user');
  await tap('USER_PAGE', 'post');
  await tap('post', 'comment');
  await inFront('COMMENT_EDITOR_PAGE', 'post');
  // the user's page asks to be drawn always, and the modal lets the post be seen
  expect(await greet('Chào cả nhà')).toEqual({ USER_PAGE: 1, post: 1, COMMENT_EDITOR_PAGE: 1 });
  await goBack();
  await inFront('post');
  await touch('post', 'log');
  await inFront('LOG_PAGE');
  expect(await greet('Chào', 'Hẹn gặp lại')).toEqual({ USER_PAGE: 2, LOG_PAGE: 2 });
  expect(await greetingOn('post')).toBe('Chào cả nhà');
  await touch('LOG_PAGE', 'close');
  await page.waitForFunction(() => document.getAnimations().length);
  expect(await greetingOn('post')).toBe('Hẹn gặp lại');
  expect(await greetingOn('LOG_PAGE'), 'still closing').toBe('Hẹn gặp lại');
});

test('what a person asked for wins over a reminder that is just opening or has opened', async () => {
  for (const wait of [0, 500]) {
    await page.evaluate(async (time) => {
      const { presentFirst, pushScreen, showModalScreen } = screensFixture;
      showModalScreen('REMINDER_PAGE', 'REMINDER_PAGE');
      await new Promise((resolve) => setTimeout(resolve, time));
      void presentFirst(() => pushScreen({ componentName: 'FEED_DETAIL_PAGE', componentId: 'post' }));
    }, wait);
    await inFront('post');
    await goBack();
    await inFront('HOME_PAGE');
  }
});

test('every icon of the navigation has a picture', async () => {
  const pictures = await page.evaluate(() => Object.entries(screensFixture.zeltoIconMap));
  expect(pictures).toHaveLength(30);
  expect(pictures.filter(([, picture]) => !picture!.uri.startsWith('data:image/png'))).toEqual([]);
});
