import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { appState, lockOrientation, onAppState, onLeaveImmersive, setKeepScreenOn, statusBar, ZeltoUtilManager } from './index';

function showPage(visibility: DocumentVisibilityState) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility);
  document.dispatchEvent(new Event('visibilitychange'));
}

afterEach(() => showPage('visible'));

test('the app goes to the background with its page, and each change is told once', () => {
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

test('the screen is kept on again when the page returns, until the last call says otherwise', async () => {
  let held = 0;
  const release = vi.fn(async () => void (held -= 1));
  const request = vi.fn(async () => {
    held += 1;
    return { release };
  });
  vi.stubGlobal('navigator', { wakeLock: { request } });

  setKeepScreenOn(true);
  setKeepScreenOn(true);
  expect(request).toHaveBeenCalledTimes(1);
  held = 0; // the browser takes it away from a hidden page
  showPage('hidden');
  showPage('visible');
  await vi.waitFor(() => expect(held).toBe(1));

  setKeepScreenOn(false);
  await vi.waitFor(() => expect(held).toBe(0));
  showPage('hidden');
  showPage('visible');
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
      requestFullscreen: () => new Promise<void>((resolve) => (enter = resolve)).then(() => void (isFull = true)),
    });
    Object.assign(document, { exitFullscreen: async () => void (isFull = false) });
    Object.defineProperty(document, 'fullscreenElement', { get: () => (isFull ? document.body : null), configurable: true });
  });

  test('is what the last call says, however long the browser takes to enter and to leave it', async () => {
    ZeltoUtilManager.setImmersive!(true);
    ZeltoUtilManager.setImmersive!(false);
    enter();
    await settle();
    expect(isFull).toBe(false);

    ZeltoUtilManager.setImmersive!(true);
    // of the time before
    tellChange();
    enter();
    await settle();
    expect(isFull).toBe(true);
  });

  test('tells when the user leaves it by the phone’s own means, and only then', async () => {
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
    ZeltoUtilManager.setImmersive!(true);
    // what the app did itself is told late
    tellChange();
    setFull(true);
    expect(leave).not.toHaveBeenCalled();
    setFull(false);
    expect(leave).toHaveBeenCalledTimes(1);
  });

  test('turns the page as it was asked to before', () => {
    const turns: string[] = [];
    const orientation = { lock: async (to: string) => turns.push(to), unlock: () => turns.push('freely') };
    vi.stubGlobal('screen', { orientation });
    lockOrientation('landscape');
    expect(turns).toEqual([]);
    isFull = true;
    tellChange();
    lockOrientation();
    expect(turns).toEqual(['landscape', 'freely']);
  });

  test('can be asked for again after the browser has refused it', async () => {
    const requestFullscreen = vi.fn<() => Promise<void>>().mockRejectedValue(new TypeError('Permissions check failed'));
    Object.assign(document.documentElement, { requestFullscreen });
    for (let touch = 0; touch < 2; touch += 1) ZeltoUtilManager.setImmersive!(true);
    expect(requestFullscreen).toHaveBeenCalledTimes(2);
  });
});

test('the bars of the browser take the colour of the status bar, and turn black without one', () => {
  const themeColor = () => document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')?.content;
  statusBar.setBackgroundColor('#007E6D');
  expect(themeColor()).toBe('#007E6D');
  statusBar.setHidden(true, 'fade');
  expect(themeColor()).toBe('black');
  statusBar.setHidden(false);
  expect(themeColor()).toBe('#007E6D');
});
