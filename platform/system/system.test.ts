/*
 * Checks how the app follows page visibility, the screen wake lock, full screen, orientation and
 * the colour of the browser's bars. The real modules run against fakes of the browser functions
 * they call, and the tests fire the matching document events by hand. Those modules keep their
 * state in module variables, so a request made in one test is still in force in the next, and a
 * new test has to allow for that.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { appState, lockOrientation, onAppState, onLeaveImmersive, setKeepScreenOn, statusBar, ZeltoUtilManager } from './index';

function showPage(visibility: DocumentVisibilityState) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility);
  document.dispatchEvent(new Event('visibilitychange'));
}

// The test of the reports ends with a hidden page, which later tests would otherwise inherit.
afterEach(() => showPage('visible'));

test('goes to the background when the page is hidden, and reports each change once', () => {
  const states: string[] = [];
  const subscription = onAppState((state) => states.push(state));
  showPage('hidden');
  showPage('hidden');
  expect(appState()).toBe('background');
  showPage('visible');
  subscription.remove();
  showPage('hidden');
  expect(states).toEqual(['background', 'active']);
});

test('keeps the screen on after the page returns, until it is switched off', async () => {
  let held = 0;
  const release = vi.fn(async () => void (held -= 1));
  const request = vi.fn(async () => {
    held += 1;
    return { release };
  });
  vi.stubGlobal('navigator', { wakeLock: { request } });

  setKeepScreenOn(true);
  // Repeating the current value returns early, so no second lock is requested that nobody would
  // release.
  setKeepScreenOn(true);
  expect(request).toHaveBeenCalledTimes(1);
  held = 0; // browsers release the lock of a hidden page
  showPage('hidden');
  showPage('visible');
  await vi.waitFor(() => expect(held).toBe(1));

  setKeepScreenOn(false);
  await vi.waitFor(() => expect(held).toBe(0));
  showPage('hidden');
  showPage('visible');
  // One request came from switching on and one from the first return. The second return adds none,
  // because the wish was already withdrawn.
  expect(request).toHaveBeenCalledTimes(2);
});

describe('full screen', () => {
  let isFull = false;
  let enter = () => undefined as void;
  const tellChange = () => document.dispatchEvent(new Event('fullscreenchange'));
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  beforeEach(() => {
    isFull = false;
    Object.assign(document.documentElement, {
      // The request stays pending until the test calls `enter`, so a test can put other calls
      // between asking for full screen and getting it.
      requestFullscreen: () => new Promise<void>((resolve) => (enter = resolve)).then(() => void (isFull = true)),
    });
    Object.assign(document, { exitFullscreen: async () => void (isFull = false) });
    Object.defineProperty(document, 'fullscreenElement', { get: () => (isFull ? document.body : null), configurable: true });
  });

  test('follows the last call, however long the browser takes', async () => {
    ZeltoUtilManager.setImmersive!(true);
    ZeltoUtilManager.setImmersive!(false);
    // The second call found no full screen to leave. The first one resumes here, sees that full
    // screen is no longer wanted and exits.
    enter();
    await settle();
    expect(isFull).toBe(false);

    ZeltoUtilManager.setImmersive!(true);
    // a late event of the previous change
    tellChange();
    enter();
    await settle();
    expect(isFull).toBe(true);
  });

  test('reports only when the user leaves it with the phone’s own controls', async () => {
    const leave = vi.fn();
    onTestFinished(onLeaveImmersive(leave));
    const setFull = (full: boolean) => {
      isFull = full;
      tellChange();
    };
    ZeltoUtilManager.setImmersive!(true);
    setFull(true);
    ZeltoUtilManager.setImmersive!(false);
    await settle();
    // This request finds the page out of full screen and clears `hasEntered`. Without that, the
    // late event below would look like the user leaving.
    ZeltoUtilManager.setImmersive!(true);
    // the event for the app's own change arrives late
    tellChange();
    setFull(true);
    expect(leave).not.toHaveBeenCalled();
    setFull(false);
    expect(leave).toHaveBeenCalledTimes(1);
  });

  test('applies the previously requested orientation', () => {
    const turns: string[] = [];
    const orientation = { lock: async (to: string) => turns.push(to), unlock: () => turns.push('freely') };
    vi.stubGlobal('screen', { orientation });
    lockOrientation('landscape');
    // Outside full screen the orientation is only stored; the change event then applies it.
    expect(turns).toEqual([]);
    isFull = true;
    tellChange();
    lockOrientation();
    expect(turns).toEqual(['landscape', 'freely']);
  });

  test('can be requested again after the browser refused it', async () => {
    const requestFullscreen = vi.fn<() => Promise<void>>().mockRejectedValue(new TypeError('Permissions check failed'));
    Object.assign(document.documentElement, { requestFullscreen });
    // A refusal leaves the wish set, so the second call passes the same value and must still reach
    // the browser.
    for (let touch = 0; touch < 2; touch += 1) ZeltoUtilManager.setImmersive!(true);
    expect(requestFullscreen).toHaveBeenCalledTimes(2);
  });
});

test('gives the browser’s bars the colour of the status bar, or black while it is hidden', () => {
  const themeColor = () => document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')?.content;
  statusBar.setBackgroundColor('#007E6D');
  expect(themeColor()).toBe('#007E6D');
  statusBar.setHidden(true, 'fade');
  expect(themeColor()).toBe('black');
  statusBar.setHidden(false);
  expect(themeColor()).toBe('#007E6D');
});
