/*
 * Launches the app against a fake phone and a fake storage, and checks what happens once per
 * launch, once per loaded script, or once per root screen. The store, route tracker and root
 * screens are the real ones, while the start operations are replaced so that just their calls
 * count. Modules keep their state from test to test, as they do on a phone that launches the app
 * again without reloading its scripts, so the order of the tests matters.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { Navigation } from 'platform/navigation';
import { push } from 'platform/push';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import {
  appearRoute,
  getCurrentComponentId,
  getCurrentTabIndex,
  setCurrentTabIndex,
} from 'zelto-app-base/navigation/routeTracker';
import { openSession } from 'zelto-app-base/session/state';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { isMemoryRunOut, onAppLaunch } from './launch';
import { changeAppState, onAppStart } from './operations';
import { canNotify, showRootError, showRootHome, showTerm } from './rootScreens';

/**
 * Hoisted above the imports: the fake phone has to exist before the platform modules are loaded,
 * and the mock of the storage below needs these functions.
 */
const storage = vi.hoisted(() => {
  globalThis.phoneTest = {};
  return { restored: vi.fn(), flush: vi.fn() };
});

// Only the primary store is followed. It finishes after 50 ms, so a launch that didn't wait for it
// would start the app too early and fail the order check below.
vi.mock('platform/storage', () => ({
  persist(_store: unknown, { name }: { name: string }, done: () => void) {
    if (name !== 'primary') return { flush: vi.fn() };
    setTimeout(() => {
      storage.restored();
      done();
    }, 50);
    return storage;
  },
}));
// idle loading would continue after the tests have ended
vi.mock('platform/idle', () => ({ whenIdle: vi.fn() }));
// Both return thunks that do nothing, so they can be dispatched like the real ones.
vi.mock('./operations', () => ({
  onAppStart: vi.fn(() => async () => undefined),
  changeAppState: vi.fn(() => () => undefined),
}));

const phone = globalThis.phoneTest!;

beforeEach(() => void vi.clearAllMocks());

// Has to run before the first launch, because from then on the state counts as restored.
it('stores nothing before the state was restored', () => {
  flushReduxStore();
  expect(storage.flush).not.toHaveBeenCalled();
});

describe('when the app is launched twice without reloading the scripts', () => {
  beforeEach(async () => {
    await onAppLaunch();
    await onAppLaunch();
  });

  // Must be the first test that launches the app. Restoring isn't repeated, so after another
  // launch this would count none.
  it('restores the state only once, and handles each event of the phone only once', () => {
    expect(storage.restored).toHaveBeenCalledTimes(1);
    expect(onAppStart).toHaveBeenCalledTimes(2);
    expect(storage.restored).toHaveBeenCalledBefore(vi.mocked(onAppStart));

    phone.changeAppState!('background');
    phone.changeAppState!('active');
    expect(vi.mocked(changeAppState).mock.calls).toEqual([['background'], ['active']]);
    // Going to the background stores the state; coming back doesn't.
    expect(storage.flush).toHaveBeenCalledTimes(1);
  });

  it('gets network, keyboard and low memory from the phone', async () => {
    phone.network!.connection = { type: 'wifi', connected: true };
    await onAppLaunch();
    expect(store.getState().appState.networkType).toBe('wifi');
    // Any type other than wifi is taken as 3g, even an unusual one.
    phone.network!.change!({ type: 'wimax', connected: false });
    phone.keyboard!.show(300);
    expect(store.getState().appState).toMatchObject({
      networkType: '3g',
      isConnected: false,
      keyboardVisible: true,
      keyboardHeight: 300,
    });
    phone.keyboard!.hide();
    // Hiding sends no height, so the last one is kept.
    expect(store.getState().appState).toMatchObject({ keyboardVisible: false, keyboardHeight: 300 });

    // The flag isn't taken back once set, so no earlier test may warn of low memory.
    expect(isMemoryRunOut()).toBe(false);
    phone.warnOfMemory!();
    expect(isMemoryRunOut()).toBe(true);
  });

  it('creates each root only once until another replaces it or the app is launched again', async () => {
    const setRoot = vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
    // The result tells whether this call put up the root: the second finds the tabs already there.
    expect([await showRootHome(), await showRootHome()]).toEqual([true, false]);
    await showTerm();
    await showTerm();
    showRootError();
    showRootError();
    setCurrentTabIndex(3);
    expect(await showRootHome()).toBe(true);
    expect(getCurrentTabIndex()).toBe(0);
    await onAppLaunch();
    expect(await showRootHome()).toBe(true);
    // Home, terms, error, home again, and home after the new launch. The repeated calls add
    // nothing.
    expect(setRoot).toHaveBeenCalledTimes(5);
  });

  it('closes the user’s screens when their session ends or another one signs in, but not those of guests', async () => {
    const setRoot = vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
    const signIn = (userId: string) => store.dispatch(openSession({ userId, token: `${userId}.1` }, false));
    await showRootHome();
    appearRoute('post', 'FEED_DETAIL_PAGE');
    // A guest signs in while reading a post. The post stays open, so the one root is still that of
    // `showRootHome`.
    signIn('lan');
    expect([setRoot.mock.calls.length, getCurrentComponentId()]).toEqual([1, 'post']);
    // Both ways for a session to end: signing out, and another user taking over directly. Each
    // must put up the tabs once and leave no chat open.
    for (const end of [() => store.dispatch(resetGlobal()), () => signIn('minh')]) {
      signIn('lan');
      appearRoute('chat', 'CHAT_PAGE');
      setRoot.mockClear();
      end();
      expect([setRoot.mock.calls.length, getCurrentComponentId()]).toEqual([1, 'HOME_PAGE']);
    }
  });

  it('opens the notification that started the app after the tabs are shown', async () => {
    vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
    // Lets imports begun by earlier launches finish first, so that they can't call the spy.
    await vi.dynamicImportSettled();
    const launchNotification = vi.spyOn(push, 'launchNotification');
    // Not awaited on purpose: the error page replaces the tabs before they are done, so the call
    // yields false and the notification is left for the next time the tabs appear.
    const home = showRootHome();
    showRootError();
    expect(await home).toBe(false);
    await vi.dynamicImportSettled();
    expect(launchNotification).not.toHaveBeenCalled();
    await showRootHome();
    await vi.dynamicImportSettled();
    expect(launchNotification).toHaveBeenCalledOnce();
  });

  it('shows banners only on the tabs, and never on top of a video or a text prompt', async () => {
    vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
    await showTerm();
    expect(canNotify()).toBe(false);
    await showRootHome();
    expect(canNotify()).toBe(true);
    // The screens are opened on top of each other, and each one in turn becomes the current one.
    for (const name of ['VIDEO_VIEWER_PAGE', 'TEXT_INPUT_MODAL', 'CHAT_TOPIC_EDITOR_MODAL']) {
      appearRoute(name, name);
      expect(canNotify(), name).toBe(false);
    }
  });
});
