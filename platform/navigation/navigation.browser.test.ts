/*
 * Drives the navigation in a real browser page and checks what callers and screens are told, what
 * can be seen and touched, and where the focus is. Each test acts through `navigationFixture`
 * inside the page, mostly followed by a comparison of the lines that the fixture logged, in their
 * order. One page is opened with animations off and shared by the tests, which is why the fixture
 * is reset before each of them, and why a test that turns animations on turns them off again. The
 * tests for iPhones open pages of their own.
 */
import type { Page } from 'playwright-core';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { allowErrors, openFixture } from '../../e2e/phone';
import { swipe, touch } from '../touch/finger';
import type {} from './navigation.fixture';

let page: Page;

async function openHome(switches: object): Promise<Page> {
  const opened = await openFixture('platform/navigation/navigation.fixture.tsx', switches);
  // Drawn tabs don't mean that the first screen was notified already, so `beforeAll` also waits
  // for its "resume" line.
  await opened.waitForFunction(() => document.querySelector('[role=tab]'));
  return opened;
}

/**
 * Each call returns the lines since the previous one. Tests also call it just to drop the lines of
 * their preparation.
 */
const takeLog = () => page.evaluate(() => navigationFixture.takeLog());

/** A selected tab reports to its screens only after it is drawn. */
async function takeLogUntil(last: string): Promise<string[]> {
  // Looks at `log` without taking it, so that the lines are still there for `takeLog` afterwards.
  await page.waitForFunction((line) => navigationFixture.log.includes(line), last);
  return takeLog();
}

/**
 * This is the last line of a launch, so the log is complete when it arrives.
 */
const homeShown = () => page.waitForFunction(() => navigationFixture.log.includes('resume TAB_0'));

let launchLog: string[];

beforeAll(async () => {
  page = await openHome({ animations: false });
  await homeShown();
  // Has to be taken here, because the fixture is reset before the first test starts.
  launchLog = await takeLog();
});

beforeEach(() => page.evaluate(() => navigationFixture.reset()));

test('sets the root at every launch', async () => {
  const shown = ['home shown', 'appeared TAB_0', 'resume TAB_0'];
  expect(launchLog).toEqual(['launched', ...shown]);
  await page.evaluate(() => phoneTest!.launch!());
  await homeShown();
  // All five tabs unmount, but only the first one disappears and pauses, since the others weren't
  // in view.
  const closed = ['disappeared TAB_0', 'pause TAB_0', ...[0, 1, 2, 3, 4].map((index) => `unmount TAB_${index}`)];
  expect(await takeLog()).toEqual(['launched', ...closed, ...shown]);
});

test('notifies callers and screens in a fixed order', async () => {
  await page.evaluate(async () => {
    const { Navigation, note, screen } = navigationFixture;
    await note('push', Navigation.push('TAB_0', screen('POST')));
    await note('modal', Navigation.showModal({ stack: [screen('EDITOR')] }));
    await note('topic', Navigation.push('EDITOR', screen('TOPIC')));
    // Names the lower screen of the modal while TOPIC is on top. Any id in its stack stands for
    // the whole modal.
    await note('dismiss', Navigation.dismissModal('EDITOR'));
    await note('pop', Navigation.pop('POST'));
  });
  // Opening resolves before the events and closing after them: "push done" comes first, "pop done"
  // last. When the modal closes, TOPIC alone disappears, because EDITOR was already covered, but
  // both unmount, from bottom to top.
  expect(await takeLog()).toEqual(
    [
      'push done',
      ['disappeared TAB_0', 'pause TAB_0', 'appeared POST', 'resume POST'],
      'modal done',
      ['disappeared POST', 'pause POST', 'appeared EDITOR', 'resume EDITOR'],
      'topic done',
      ['disappeared EDITOR', 'pause EDITOR', 'appeared TOPIC', 'resume TOPIC'],
      ['disappeared TOPIC', 'pause TOPIC', 'unmount EDITOR', 'unmount TOPIC', 'appeared POST', 'resume POST'],
      'dismiss done',
      ['disappeared POST', 'pause POST', 'unmount POST', 'appeared TAB_0', 'resume TAB_0'],
      'pop done',
    ].flat(),
  );
});

test('leaves the screens below in view under a modal over the current context and under an overlay', async () => {
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    const over = { modalPresentationStyle: 'overCurrentContext' } as const;
    await Navigation.showModal(screen('INPUT', 'INPUT', over));
    await Navigation.showOverlay(screen('BANNER'));
    // This modal isn't over the current context, so INPUT and the tab below both leave the view,
    // the upper one first. They return from bottom to top. The overlay stays in view and gets no
    // event.
    await Navigation.showModal(screen('CAMERA'));
    await Navigation.dismissModal('CAMERA');
    await Navigation.dismissOverlay('BANNER');
    await Navigation.dismissAllModals();
  });
  // "disappeared" contains "appeared", so this keeps both kinds of lines and drops "pause" and
  // "resume". TAB_0 gets no line when INPUT closes, since it was in view below it.
  expect((await takeLog()).filter((line) => line.includes('appeared'))).toEqual(
    [
      'appeared INPUT',
      'appeared BANNER',
      ['disappeared INPUT', 'disappeared TAB_0', 'appeared CAMERA'],
      ['disappeared CAMERA', 'appeared TAB_0', 'appeared INPUT'],
      'disappeared BANNER',
      'disappeared INPUT',
    ].flat(),
  );
});

test('keeps a modal in front when the tab below changes, and keeps overlays open', async () => {
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.showOverlay(screen('BANNER'));
    await Navigation.showModal({ stack: [screen('INPUT', 'INPUT', { modalPresentationStyle: 'overCurrentContext' })] });
    // Changes the tab while the modal covers it. INPUT disappears and appears again although it
    // stays open, so that it is still the last one to appear, after TAB_1.
    Navigation.mergeOptions('TABS', { bottomTabs: { currentTabIndex: 1 } });
    await Navigation.dismissModal('INPUT');
    await Navigation.dismissOverlay('BANNER');
  });
  expect((await takeLog()).filter((line) => line.includes('appeared'))).toEqual(
    [
      ['appeared BANNER', 'appeared INPUT'],
      ['disappeared INPUT', 'disappeared TAB_0', 'appeared TAB_1', 'appeared INPUT'],
      ['disappeared INPUT', 'disappeared BANNER'],
    ].flat(),
  );
});

test('removes a component that fails while unmounting without affecting others', async () => {
  allowErrors('No such room.', 'No such timer.');
  await page.evaluate(async () => {
    const { Navigation, reset } = navigationFixture;
    // The component is both the screen and the title in its top bar, so a failure has to be
    // contained in either place.
    const fragile = (id: string) => ({ name: 'Fragile', id, options: { topBar: { title: { component: { name: 'Fragile' } } } } });
    await Navigation.push('TAB_0', fragile('PUSHED'));
    await Navigation.showOverlay(fragile('OVERLAY'));
    await Navigation.showModal({ stack: [fragile('MODAL')] });
    await Navigation.dismissModal('MODAL');
    await Navigation.dismissOverlay('OVERLAY');
    await Navigation.pop('PUSHED');
    // Opens the same id again after its failure, and leaves it open so that `reset` has to close
    // it too.
    await Navigation.push('TAB_0', fragile('PUSHED'));
    await reset();
  });
  expect(await page.getByText('Fragile').count()).toBe(0);
  // The tabs still have to respond after all these failures.
  await page.getByRole('tab').nth(1).tap();
  await takeLogUntil('resume TAB_1');
});

test('uses the topmost screen if an id occurs twice, and notifies only the right screen', async () => {
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    // The second argument is the name that appears in the log. It tells the two screens apart,
    // while both keep the id USER.
    await Navigation.push('TAB_0', screen('USER', 'lower'));
    await Navigation.push('USER', screen('POST'));
    await Navigation.push('USER', screen('USER', 'upper'));
    // The first call closes the upper USER. The second one finds the lower USER, which is below
    // POST, and removes it without any change in front. That is why "unmount lower" comes without
    // "pause" or "resume".
    await Navigation.pop('USER');
    await Navigation.pop('USER');
  });
  expect((await takeLog()).filter((line) => !line.includes('appeared'))).toEqual(
    [
      ['pause TAB_0', 'resume lower', 'pause lower', 'resume POST'],
      ['pause POST', 'resume upper'],
      ['pause upper', 'unmount upper', 'resume POST'],
      'unmount lower',
    ].flat(),
  );
  expect(await page.getByText('POST').first().isVisible()).toBe(true);
});

test('starts the next operation after the events of the previous one, without waiting for its animation', async () => {
  await page.evaluate(async () => {
    const { Navigation, note, screen } = navigationFixture;
    phoneTest!.animations = true;
    // A new screen moves for 300 ms. If the push is done before these 290 ms are over, it didn't
    // wait for the end of its animation.
    const wait = note('wait', new Promise((resolve) => setTimeout(resolve, 290)));
    const push = note('push', Navigation.push('TAB_0', screen('POST')));
    // Lets the push begin before the next two operations are requested. These are then requested
    // together, without waiting for each other.
    await new Promise(requestAnimationFrame);
    await Promise.all([push, note('pop', Navigation.pop('POST')), note('modal', Navigation.showModal(screen('PHOTO')))]);
    // Animations are on in general here, but this call turns off its own.
    await note('dismiss', Navigation.dismissModal('PHOTO', { animations: { dismissModal: { enabled: false } } }));
    await wait;
    phoneTest!.animations = false;
  });
  const log = await takeLog();
  expect(log.indexOf('push done')).toBeLessThan(log.indexOf('wait done'));
  // TAB_0 appears between POST and PHOTO, which shows that the modal started only after the events
  // of the pop.
  expect(log.filter((line) => !/resume|pause|unmount|wait/.test(line))).toEqual(
    [
      ['push done', 'disappeared TAB_0', 'appeared POST'],
      ['disappeared POST', 'appeared TAB_0', 'pop done'],
      ['modal done', 'disappeared TAB_0', 'appeared PHOTO'],
      ['disappeared PHOTO', 'appeared TAB_0', 'dismiss done'],
    ].flat(),
  );
});

test('resolves as soon as a screen can be touched, and removes its animations afterwards', async () => {
  const counts = await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    phoneTest!.animations = true;
    const found: { moving: boolean; held: number }[] = [];
    // The order matters, because each closing move needs the screen that the move before it
    // opened.
    for (const move of [
      () => Navigation.push('TAB_0', screen('POST')),
      () => Navigation.pop('POST'),
      () => Navigation.showModal(screen('PHOTO')),
      () => Navigation.dismissModal('PHOTO'),
    ]) {
      await move();
      // Read directly after the promise resolves. An opened screen can be touched while it still
      // moves, so animations are expected then, but none after closing.
      const moving = document.getAnimations().length > 0;
      const longestWait = performance.now() + 5000;
      // Finished animations still count here, because they are filled in both directions until
      // they are cancelled. Reaching 0 therefore proves that they were removed. The limit turns an
      // animation that stays into a failed expectation instead of an endless loop.
      while (document.getAnimations().length && performance.now() < longestWait) await new Promise(requestAnimationFrame);
      found.push({ moving, held: document.getAnimations().length });
    }
    phoneTest!.animations = false;
    return found;
  });
  const opened = { moving: true, held: 0 };
  const closed = { moving: false, held: 0 };
  expect(counts).toEqual([opened, closed, opened, closed]);
});

test('sends touches to the next screen while the previous one slides away', async () => {
  const reached = await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    // These three open without animations, so that the only animations seen below are those of
    // closing.
    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.showModal(screen('PHOTO'));
    await Navigation.showModal(screen('SHARE'));
    phoneTest!.animations = true;
    const found: boolean[] = [];
    for (const close of [() => Navigation.dismissAllModals(), () => Navigation.pop('POST')]) {
      const isClosed = close();
      // Waits until the closing screen has started to move. Touching earlier would reach the old
      // screen while it is still in place.
      while (!document.getAnimations().length) await new Promise((resolve) => setTimeout(resolve));
      const touched = document.elementFromPoint(200, 400)!;
      await isClosed;
      // Checked after closing, when the elements of the closed screens have left the document. An
      // element that is still connected belongs to the screen that stays.
      found.push(touched.isConnected && !touched.closest('[inert]'));
    }
    phoneTest!.animations = false;
    return found;
  });
  expect(reached).toEqual([true, true]);
});

test.each(['no-preference', 'reduce'] as const)('closes one screen on a double tap, with motion: %s', async (reducedMotion) => {
  await page.emulateMedia({ reducedMotion });
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    // Three screens are needed to notice a mistake: if the second tap reached the next Back
    // button, USER would unmount as well.
    for (const name of ['POST', 'USER', 'PHOTO']) await Navigation.push('TAB_0', screen(name));
    phoneTest!.animations = true;
  });
  // Measured once, so that both taps hit the same place, even if the button has gone by the second
  // one.
  const { x, y, width, height } = (await page.getByRole('button', { name: 'Back' }).last().boundingBox())!;
  for (let tap = 0; tap < 2; tap += 1) {
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    // The second tap comes within the 300 ms in which the place of the first one is covered. This
    // cover is set up before the check for animations, so it also works with reduced motion, when
    // the next screen is there at once.
    await page.waitForTimeout(100);
  }
  // Longer than both the cover and the animation, so that a second closing would have reached the
  // log by now.
  await page.waitForTimeout(500);
  await page.evaluate(() => void (phoneTest!.animations = false));
  expect((await takeLog()).filter((line) => line.startsWith('unmount'))).toEqual(['unmount PHOTO']);
});

test('uses the status bar and orientation of the front screen', async () => {
  const expectColor = (color: string) =>
    page.locator(`meta[name=theme-color][content="${color}"]`).waitFor({ state: 'attached' });
  // Returns a handle instead of a copy, so the list stays in the page and collects the later calls
  // of `lock`. It is read at the end of the test.
  const orientations = await page.evaluateHandle(() => {
    const locked: string[] = [];
    // phones rotate a page on request only in full screen
    Object.defineProperty(document, 'fullscreenElement', { value: document.body, configurable: true });
    Object.assign(window.screen.orientation, { lock: async (to: string) => void locked.push(to) });
    return locked;
  });
  await page.evaluate(async () => {
    const options = { statusBar: { visible: false }, layout: { orientation: ['landscape'] } } as const;
    await navigationFixture.Navigation.showModal(navigationFixture.screen('VIDEO', 'VIDEO', options));
  });
  // The options of VIDEO hide the status bar, which gives black until the merge below shows it in
  // its own colour.
  await expectColor('black');
  await page.evaluate(() => {
    navigationFixture.Navigation.mergeOptions('VIDEO', { statusBar: { visible: true, backgroundColor: '#102030' } });
  });
  await expectColor('#102030');
  await page.evaluate(() => navigationFixture.Navigation.dismissModal('VIDEO'));
  await expectColor('#007E6D');
  // The list has just two entries: one for VIDEO, and one for the screen below after it closed.
  // Merging status bar options didn't lock the orientation again.
  expect(await orientations.jsonValue()).toEqual(['landscape', 'portrait']);
  await page.evaluate(() => Reflect.deleteProperty(document, 'fullscreenElement'));
});

test('loads a component when it is first shown, and uses the options of its type', async () => {
  await page.getByText('Trang chủ').waitFor();
  await page.evaluate(async () => {
    const { Navigation } = navigationFixture;
    const options = { topBar: { rightButtons: [{ id: 'edit', text: 'Sửa' }] } };
    await Navigation.push('TAB_0', { name: 'Topic', id: 'TOPIC', passProps: { title: 'Du lịch' }, options });
  });
  // The heading contains the title from `passProps`, while the button comes from the options of
  // this call. Seeing both shows that neither replaced the other.
  expect(await page.getByRole('heading', { name: 'Chủ đề Du lịch' }).isVisible()).toBe(true);
  expect(await page.getByRole('button', { name: 'Sửa' }).isVisible()).toBe(true);
});

test.each([
  { from: 'a front screen that can’t contain others', parentId: undefined, closed: ['PHOTO'], covered: 'EDITOR' },
  { from: 'a closed screen', parentId: 'GONE', closed: ['PHOTO'], covered: 'EDITOR' },
  { from: 'a covered screen', parentId: 'TAB_0', closed: ['EDITOR', 'PHOTO'], covered: 'TAB_0' },
  { from: 'another tab', parentId: 'TAB_1', closed: ['EDITOR', 'PHOTO'], covered: undefined },
])('opens a screen requested from $from, and closes the modals above it', async ({ parentId, closed, covered }) => {
  // PHOTO is a modal with a single component, so it can't take POST. Without a known parent, the
  // search goes from the front down to EDITOR, and only PHOTO closes. With TAB_0 or TAB_1 as
  // parent, the target is below both modals, so both close.
  const front = await page.evaluate(async (id) => {
    const { Navigation, screen, takeLog: forget } = navigationFixture;
    await Navigation.showModal({ stack: [screen('EDITOR')] });
    await Navigation.showModal(screen('PHOTO'));
    // Drops the lines from opening the two modals, so that the counts below concern the pushes
    // alone.
    forget();
    await Navigation.push(id, screen('POST'));
    // A push to TAB_1 doesn't show that tab by itself. Selecting it brings POST to the front, and
    // for the other cases index 0 is selected already.
    Navigation.mergeOptions('TABS', { bottomTabs: { currentTabIndex: id === 'TAB_1' ? 1 : 0 } });
    // it isn't opened again if it is already in front
    await Navigation.push(id, screen('POST'));
    return Navigation.frontId();
  }, parentId);
  expect(front).toBe('POST');
  const log = await takeLog();
  expect(log.filter((line) => line.startsWith('unmount'))).toEqual(closed.map((id) => `unmount ${id}`));
  // POST was pushed twice, but may resume only once.
  expect(log.filter((line) => line === 'resume POST')).toHaveLength(1);
  // For the other tab there is no such line to expect, because its own first screen wasn't in view
  // before.
  if (covered) expect(log).toContain(`pause ${covered}`);
});

test('keeps a modal that was opened after a screen below it was requested', async () => {
  const front = await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    // Not awaited, because the component stays unloaded until `load` is called. EDITOR opens in
    // between.
    const late = Navigation.push('TAB_0', { name: 'Late', id: 'LATE' });
    await Navigation.showModal(screen('EDITOR'));
    navigationFixture.load();
    await late;
    return Navigation.frontId();
  });
  // A request closes the modals that were above its screen when it was made, not later ones. LATE
  // is therefore added below EDITOR.
  expect(front).toBe('EDITOR');
});

test('rejects for unknown ids', async () => {
  await page.evaluate(async () => {
    const { Navigation, note, screen } = navigationFixture;
    await Navigation.showModal(screen('PHOTO'));
    await note('push of an unknown component', Navigation.push('TAB_0', { name: 'Unknown' }));
    await note('pop of the first screen', Navigation.pop('TAB_0'));
    // The cast passes an id that the types forbid, but that callers may still pass at run time.
    await note('pop to root', Navigation.popToRoot(undefined as never));
    await note('dismiss of a pushed screen', Navigation.dismissModal('TAB_0'));
    // PHOTO is open, but as a modal, so its id doesn't count as that of an overlay.
    await note('dismiss of an overlay', Navigation.dismissOverlay('PHOTO'));
    // There is nothing to close, but the requested state is already reached, so this one succeeds.
    await note('pop to root at the root', Navigation.popToRoot('TAB_0'));
  });
  const settled = (await takeLog()).filter((line) => /done|failed/.test(line));
  expect(settled.filter((line) => line.endsWith('done'))).toEqual(['pop to root at the root done']);
  // Together with the single "done" above, six settled calls mean that the other five were
  // rejected.
  expect(settled).toHaveLength(6);
});

test('reports every press on a tab, but not a selection by options', async () => {
  await page.getByRole('tab').nth(1).tap();
  // The tab is selected already, so this press is reported as "tab 1 to 1" but causes no event on
  // a screen.
  await page.getByRole('tab').nth(1).tap();
  expect(await takeLogUntil('tab 1 to 1')).toEqual(
    [['tab 0 to 1', 'disappeared TAB_0', 'pause TAB_0', 'appeared TAB_1', 'resume TAB_1'], 'tab 1 to 1'].flat(),
  );

  // a screen that was opened before the press belongs to the previous tab
  await page.evaluate(() => {
    const { Navigation, screen } = navigationFixture;
    void Navigation.push('TAB_1', screen('CHATS'));
    // Clicks within the same task as the push, before that can have finished. CHATS still has to
    // appear in the old tab before the change of tabs is reported.
    document.querySelector<HTMLElement>('[role=tab]')!.click();
  });
  // The pattern distinguishes case: "tab" matches the reported presses, but not the ids such as
  // TAB_0, so "pause" and "resume" lines are dropped.
  expect((await takeLogUntil('appeared TAB_0')).filter((line) => /appeared|tab/.test(line))).toEqual([
    'disappeared TAB_1',
    'appeared CHATS',
    'tab 1 to 0',
    'disappeared CHATS',
    'appeared TAB_0',
  ]);

  // a chat opens in its own tab: the tab is selected first, then gets the new screen
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    Navigation.mergeOptions('TABS', { bottomTabs: { currentTabIndex: 2 } });
    await Navigation.push('TAB_2', screen('CHAT'));
  });
  // There is no "tab 0 to 2" here, because a selection by options isn't a press. TAB_2 appears
  // before CHAT covers it, which shows the order of the two steps.
  expect((await takeLogUntil('appeared CHAT')).filter((line) => /appeared|tab/.test(line))).toEqual(
    [
      ['disappeared TAB_0', 'appeared TAB_2'],
      ['disappeared TAB_2', 'appeared CHAT'],
    ].flat(),
  );
});

test('redraws no other screen for a new one; covered screens keep their layout but get no touches or focus', async () => {
  const before = await page.evaluate(() => navigationFixture.redraws());
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.push('TAB_0', screen('POST'));
    Navigation.mergeOptions('TAB_1', { bottomTab: { badge: '3' } });
  });
  // The badge is the last change, so once it is drawn, the count below includes any redraw caused
  // by either step.
  await page.getByRole('tab').nth(1).getByText('3').waitFor();
  const { redraws, covered } = await page.evaluate(() => {
    const field = document.querySelector('input')!;
    // Tries to focus the field of the covered screen, which must have no effect.
    field.focus();
    const { height } = field.getBoundingClientRect();
    return {
      redraws: navigationFixture.redraws(),
      covered: {
        height,
        hasFocus: document.activeElement === field,
        isVisible: field.checkVisibility({ visibilityProperty: true }),
      },
    };
  });
  // The one redraw is that of POST itself. Neither the tab below it nor the badge adds another.
  expect(redraws - before).toBe(1);
  // With -1 digits, the tolerance is 5, so heights between 35 and 45 pass. A screen without layout
  // would give 0.
  expect(covered).toEqual({ height: expect.closeTo(40, -1), hasFocus: false, isVisible: false });

  const focusable = await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.showModal(screen('INPUT', 'INPUT', { modalPresentationStyle: 'overCurrentContext' }));
    const fields = Array.from(document.querySelectorAll('input'));
    // The screens below this modal still count as in view, but they must be inert, so that the
    // focus can't leave the modal.
    return fields.filter((field) => !field.closest('[inert]')).length;
  });
  expect(focusable, 'only the field of the modal').toBe(1);
});

/** The page's title and the name of the focused element. */
const place = () =>
  page.evaluate(() => {
    const { activeElement: focused, title } = document;
    // Buttons are named by their label, text fields by their placeholder, and headings, which have
    // neither, by their text.
    return [title, focused!.ariaLabel ?? (focused!.getAttribute('placeholder') || focused!.textContent)];
  });

test('focuses the heading of a new screen and uses it as title, and restores both when the screen closes', async () => {
  const open = (id: string, passProps?: object) =>
    page.evaluate(
      async ([name, props]) => {
        const { Navigation, screen } = navigationFixture;
        const { passProps: standard, ...rest } = screen(name);
        // Adds the given props to the standard ones of the fixture instead of replacing them.
        await Navigation.push('TAB_0', { ...rest, passProps: { ...standard, ...props } });
      },
      [id, passProps] as const,
    );
  const back = () => page.evaluate(() => phoneTest!.back!());
  const search = page.getByRole('button', { name: 'search' });

  await open('POST');
  // Title and focus may change after the push has resolved, so they are polled here and below.
  await expect.poll(place).toEqual(['POST', 'POST']);
  const leaves = [
    () => search.focus(),
    // a press by a screen reader or on an iPhone doesn't focus the button
    () => search.evaluate((button: HTMLElement) => ((document.activeElement as HTMLElement).blur(), button.click())),
  ];
  for (const leave of leaves) {
    await leave();
    await open('USER');
    await expect.poll(place).toEqual(['USER', 'USER']);
    await page.evaluate(() => navigationFixture.Navigation.showModal({ stack: [navigationFixture.screen('PHOTO')] }));
    // The modal is opened by code and not by a press. When it closes, the focus therefore goes to
    // the heading of USER, not to a button.
    await expect.poll(place).toEqual(['PHOTO', 'PHOTO']);
    await back();
    await expect.poll(place).toEqual(['USER', 'USER']);
    await back();
    // Both ways of leaving POST have to end at its button again, even if the press never focused
    // it.
    await expect.poll(place).toEqual(['POST', 'search']);
  }

  await page.getByRole('textbox').focus();
  await open('EDITOR', { autoFocus: true });
  await expect.poll(place, { message: 'a field with autoFocus keeps the focus' }).toEqual(['EDITOR', 'Viết bình luận']);
  await back();
  await expect.poll(place, { message: 'focusing a text field again would open the keyboard' }).toEqual(['POST', 'POST']);
});

test('closes modals on Escape, but no pushed screens', async () => {
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.showModal({ stack: [screen('USER'), screen('TOPIC')] });
  });
  // The first press closes TOPIC within the modal and the second closes the modal itself. The
  // third changes nothing, because POST was pushed onto a tab.
  for (const shown of ['USER', 'POST', 'POST']) {
    await page.keyboard.press('Escape');
    await expect.poll(async () => (await place())[0]).toBe(shown);
  }
});

test('sends touches to an overlay’s own views and all others to the screen below', async () => {
  await page.evaluate(async () => {
    const options = { overlay: { interceptTouchOutside: false } };
    await navigationFixture.Navigation.showOverlay({ name: 'Balloon', id: 'BALLOON', options });
  });
  await takeLog();
  // This text belongs to the overlay, while the tab tapped next lies outside the overlay's own
  // views.
  await page.getByText('Trực tiếp').tap();
  await page.getByRole('tab').nth(3).tap();
  // Two entries are enough: the overlay got the first touch but not the second. The events of the
  // new tab follow.
  expect((await takeLogUntil('tab 0 to 3')).slice(0, 2)).toEqual(['touch BALLOON', 'tab 0 to 3']);
});

test('reports presses on buttons of the top bar to all listeners and to their own screen', async () => {
  // The second argument makes the two receivers distinguishable: listeners for all buttons are
  // told the id POST, while the screen logs its own name.
  await page.evaluate(() => navigationFixture.Navigation.push('TAB_0', navigationFixture.screen('POST', 'Bài viết')));
  await takeLog();
  await page.getByRole('button', { name: 'search' }).tap();
  await page.getByRole('button', { name: 'Back' }).tap();
  await page.waitForFunction(() => !document.querySelector('[aria-label=Back]'));
  // "disappeared POST" follows directly, so the press on Back wasn't reported as a button.
  expect((await takeLog()).slice(0, 3)).toEqual(['pressed search on POST', 'button search on Bài viết', 'disappeared POST']);
});

test('on back, calls the handlers from newest to oldest, then closes the top modal, then the stack, then leaves the page', async () => {
  const results = await page.evaluate(async () => {
    const { Navigation, onBack, screen } = navigationFixture;
    const asked: string[] = [];
    const handler = (name: string, isConsumed: boolean) => () => {
      asked.push(name);
      return isConsumed;
    };
    const older = handler('older', false);
    const newer = handler('newer', false);
    // `older` is added twice, but is called once and keeps its first place: the handlers are asked
    // in the order "newer", "older".
    const subscriptions = [older, newer, older].map(onBack);
    const consuming = onBack(handler('consuming', true));

    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.showModal({ stack: [screen('EDITOR')] });
    await Navigation.push('EDITOR', screen('TOPIC'));
    const presses = [await phoneTest!.back!()];
    consuming.remove();
    // as a screen does that closes after its dialog
    consuming.remove();
    for (let press = 0; press < 4; press += 1) {
      presses.push(await phoneTest!.back!());
      // Leaves the handlers in place for the first of these four presses only. As they consume
      // nothing, that press still closes TOPIC.
      subscriptions.forEach((subscription) => subscription.remove());
    }
    return { asked, presses };
  });
  expect(results.asked).toEqual(['consuming', 'newer', 'older']);
  // The first press is consumed by the handler. The next three close TOPIC, the modal and POST.
  // The last finds nothing to close and returns false, so the page would be left.
  expect(results.presses).toEqual([true, true, true, true, false]);
});

test('on iPhones, ignores the back handlers, respects the pop gesture, and closes a sheet by pulling it down', async () => {
  const phone = await openHome({ animations: false, device: { os: 'ios' } });
  const presses = await phone.evaluate(async () => {
    const { Navigation, onBack, screen } = navigationFixture;
    // If this handler were asked, the last press below would return true instead of false.
    onBack(() => true);
    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.push('POST', screen('SEARCH', 'SEARCH', { popGesture: false }));
    // SEARCH forbids the pop gesture, so it has to stay open. The call of `pop` below closes it
    // all the same.
    await phoneTest!.back!();
    const isOpen = document.body.innerText.includes('SEARCH');
    await Navigation.pop('SEARCH');
    return [isOpen, await phoneTest!.back!(), await phoneTest!.back!()];
  });
  expect(presses).toEqual([true, true, false]);

  await phone.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.showModal({ stack: [screen('LINK', 'LINK', { modalPresentationStyle: 'default' })] });
  });
  const link = phone.getByText('LINK').first();
  const placeAtRest = async () => {
    // A released sheet slides back, so its position is comparable only after all animations have
    // finished.
    await phone.evaluate(() => Promise.all(document.getAnimations().map(({ finished }) => finished)));
    return link.boundingBox();
  };
  const place = await placeAtRest();
  // A pull of 60 px is too short to close the sheet, which returns to its place.
  await swipe(phone, { from: { x: 200, y: 30 }, by: { y: 60 }, time: 300, rest: 100 });
  expect(await placeAtRest()).toEqual(place);
  const [finger, secondFinger] = [
    { x: 200, y: 60 },
    { x: 100, y: 70 },
  ];
  await touch(phone, 'touchStart', { x: 200, y: 30 });
  await touch(phone, 'touchMove', finger);
  // A second finger comes down during the pull. The sheet must neither jump to it nor stay
  // displaced after both are lifted.
  await touch(phone, 'touchStart', finger, secondFinger);
  // lifting the fingers immediately would fling the sheet away
  await phone.waitForTimeout(200);
  await touch(phone, 'touchEnd');
  expect(await placeAtRest()).toEqual(place);
  // below its upper edge, a finger scrolls the content
  await swipe(phone, { from: { x: 200, y: 300 }, by: { y: 400 } });
  // The distance is the same as in the next swipe, so only the starting point decides whether the
  // sheet closes.
  expect(await placeAtRest()).toEqual(place);
  await swipe(phone, { from: { x: 200, y: 30 }, by: { y: 400 } });
  await link.waitFor({ state: 'detached' });

  await phone.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    const options = { modalPresentationStyle: 'default', modal: { swipeToDismiss: false } } as const;
    await Navigation.showModal({ stack: [screen('LINK', 'LINK', options)] });
  });
  // Repeats the swipe that closed the first sheet. With `swipeToDismiss` off, the sheet has to
  // return to the same place.
  await swipe(phone, { from: { x: 200, y: 30 }, by: { y: 400 } });
  expect(await placeAtRest()).toEqual(place);
});

test('on iPhones, returns to the first screen when the selected tab is tapped again', async () => {
  const phone = await openHome({ animations: false, device: { os: 'ios' } });
  const takePhoneLog = () => phone.evaluate(() => navigationFixture.takeLog());
  await phone.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.push('POST', screen('TOPIC'));
  });
  // The log may still contain "resume TAB_0" from the launch, which would end the wait below
  // before the tap had any effect.
  await takePhoneLog();
  await phone.getByRole('tab').first().tap();
  await phone.waitForFunction(() => navigationFixture.log.includes('resume TAB_0'));
  // Checks that the press is reported and both pushed screens are gone, but not the order or the
  // other lines.
  expect(await takePhoneLog()).toEqual(expect.arrayContaining(['tab 0 to 0', 'unmount POST', 'unmount TOPIC']));
});

test('loads no picture for a colour that names one, since colours may come from other users', async () => {
  const asked: string[] = [];
  // Registered before the screen opens, so that no request can be missed.
  page.on('request', (request) => asked.push(request.url()));
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    // As part of a CSS background, this value would be read as a picture and requested. It is
    // passed for each of the three colours that a screen can set here.
    const color = 'url(/colour.png)';
    const options = {
      topBar: { background: { color } },
      statusBar: { backgroundColor: color },
      layout: { backgroundColor: color },
    };
    await Navigation.push('TAB_0', screen('TOPIC', 'TOPIC', options));
  });
  await takeLogUntil('appeared TOPIC');
  // The first frame callback runs before the browser paints, the second after that. By then, the
  // styles have been applied and a picture would have been requested.
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
  expect(asked.filter((address) => address.endsWith('colour.png'))).toEqual([]);
});

test('hides the bars for a screen and shows them again afterwards', async () => {
  const bars = () => Promise.all([page.getByRole('tablist').count(), page.getByRole('button', { name: 'search' }).count()]);
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.push('TAB_0', screen('POST'));
    // The top bar has a button although it is hidden, so the count of 0 shows that the bar wins
    // over its content.
    const options = { topBar: { visible: false, rightButtons: [{ id: 'search' }] }, bottomTabs: { visible: false } };
    await Navigation.push('POST', screen('VIDEO', 'VIDEO', options));
  });
  expect(await bars()).toEqual([0, 0]);
  await page.evaluate(() => navigationFixture.Navigation.pop('VIDEO'));
  // Covered screens don't count, since a search by role skips hidden elements. The single button
  // is the one of POST.
  expect(await bars()).toEqual([1, 1]);
});

test('hides the tabs while the keyboard is open', async () => {
  await page.evaluate(() => phoneTest!.keyboard!.show(300));
  // The waits are the checks in this test: each one fails by timeout if the tabs don't change.
  await page.getByRole('tablist').waitFor({ state: 'detached' });
  await page.evaluate(() => phoneTest!.keyboard!.hide());
  await page.getByRole('tablist').waitFor();
});

test('goes back one screen per press on the browser’s back button, and leaves the app only after the last', async () => {
  await page.evaluate(async () => {
    const { Navigation, screen } = navigationFixture;
    await Navigation.push('TAB_0', screen('POST'));
    await Navigation.push('POST', screen('USER'));
  });
  // Taps the tab that is already selected. Unlike on iPhones, this leaves POST and USER open, so
  // the first step back still leads to POST.
  await page.getByRole('tab').first().tap();
  for (const left of ['POST', 'TAB_0']) {
    await takeLog();
    await page.goBack();
    await page.waitForFunction((id) => navigationFixture.takeLog().includes(`appeared ${id}`), left);
    // The next step back may come only when the current history entry is marked as spare again.
    // Without that entry, it would leave the page too early.
    await page.waitForFunction(() => history.state?.isSpare);
  }
  // Afterwards the shared page no longer contains the fixture, so tests that use this page have to
  // come before this one.
  await page.goBack();
  await page.waitForURL('about:blank');
});
