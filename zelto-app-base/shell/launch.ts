import { fixAppWindows } from 'common-components/device/nativeDevice';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { build } from 'platform/device';
import { onKeyboard } from 'platform/keyboard';
import { Navigation } from 'platform/navigation';
import { type Connection, connection, onConnection } from 'platform/network';
import type { Persistor } from 'platform/storage';
import type { Subscription } from 'platform/subscription';
import { onAppState, onMemoryWarning } from 'platform/system';
import { addZeltoLog } from 'zelto-app-base/log/log';
import { APP_STATE_ACTIVE, NETWORK_STATE_3G, NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo, setNavigationBarHeights } from 'zelto-app-base/model/device';
import { INIT_TAB_INDEX, ROOT_ERROR, ROOT_HOME, ROOT_TERM, type RootName } from 'zelto-app-base/model/screenNames';
import { loadZeltoIcons } from 'zelto-app-base/navigation/iconMap';
import { DEFAULT_PAGE_OPTIONS } from 'zelto-app-base/navigation/options';
import { getCurrentTopNotificationRoute, setCurrentTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { regFirebaseNotifications } from 'zelto-app-base/push/registration';
import { startPersistence } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { watchBadges } from './badges';
import { changeAppState, onAppStart } from './operations';
import { createHomeRoot, ERROR_ROOT, TERM_PAGE_OPTIONS, TERM_ROOT, TOP_NOTIFICATION_OVERLAY } from './roots';
import { changeKeyboardState, changeNetworkType } from './state';

/** The root on the screen, or on its way there. */
export let rootName: RootName | undefined;

let persistor: Persistor | undefined;
let restoring: Promise<void> | undefined;
let hasRunOutOfMemory = false;
let badges: Subscription | undefined;
let deviceListeners: readonly Subscription[] = [];

const ignore = () => undefined;

export function isMemoryRunOut(): boolean {
  return hasRunOutOfMemory;
}

/** Stores at once what has changed. */
export function flushReduxStore(): void {
  void persistor?.flush();
}

/** Once in a run of the scripts, however often the app launches. */
function restoreStore(): Promise<void> {
  restoring ??= new Promise((resolve) => {
    persistor = startPersistence(store, resolve);
  });
  return restoring;
}

function reportConnection({ type, connected }: Connection): void {
  store.dispatch(changeNetworkType(type === 'wifi' ? NETWORK_STATE_WIFI : NETWORK_STATE_3G, connected));
}

function listenToDevice(): void {
  for (const listener of deviceListeners) listener.remove();
  const { dispatch } = store;
  deviceListeners = [
    onAppState((state) => {
      dispatch(changeAppState(state));
      if (state !== APP_STATE_ACTIVE) flushReduxStore();
    }),
    onMemoryWarning(() => {
      hasRunOutOfMemory = true;
      addZeltoLog('***Low Memory***');
    }),
    onKeyboard(DeviceInfo.isIos ? 'willShow' : 'didShow', (height) => dispatch(changeKeyboardState(true, height))),
    onKeyboard(DeviceInfo.isIos ? 'willHide' : 'didHide', () => dispatch(changeKeyboardState(false))),
    onKeyboard('didChangeFrame', (height) => dispatch(changeKeyboardState(undefined, height))),
    onConnection(reportConnection),
  ];
  void connection().then(reportConnection, ignore);
}

/** Runs at every launch, of which one run of the scripts may see several. */
export async function onAppLaunch(): Promise<void> {
  rootName = undefined;
  SoundPlayer.setup();
  await Promise.all([loadZeltoIcons(), restoreStore(), Navigation.constants().then(setNavigationBarHeights)]);
  const language = store.getState().settingState.language || build.PRIMARY_LANGUAGE_CODE;
  if (language) setLanguage(language);
  void store.dispatch(onAppStart());
  listenToDevice();
}

async function showTopNotifications(): Promise<void> {
  const shown = getCurrentTopNotificationRoute();
  if (shown) await Navigation.dismissOverlay(shown.componentId).catch(ignore);
  await Navigation.showOverlay(TOP_NOTIFICATION_OVERLAY).catch(ignore);
}

/** The five tabs. Gives whether they have been built anew. */
export async function showRootHome(): Promise<boolean> {
  if (rootName === ROOT_HOME) {
    fixAppWindows();
    return false;
  }
  rootName = ROOT_HOME;
  try {
    Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
    // the tabs that were there before may have been left at another one
    setCurrentTabIndex(INIT_TAB_INDEX);
    await Navigation.setRoot(createHomeRoot());
    // another root may have been asked for meanwhile: what follows is for tabs that are on the screen
    if (rootName !== ROOT_HOME) return false;
    await showTopNotifications();
    badges?.remove();
    badges = watchBadges();
    void store.dispatch(regFirebaseNotifications());
    return true;
  } catch {
    return false;
  } finally {
    fixAppWindows();
  }
}

export async function showTerm(): Promise<void> {
  if (rootName === ROOT_TERM) return;
  rootName = ROOT_TERM;
  Navigation.setDefaultOptions(TERM_PAGE_OPTIONS);
  await Navigation.setRoot(TERM_ROOT);
}

export function showRootError(): void {
  if (rootName === ROOT_ERROR) return;
  rootName = ROOT_ERROR;
  void Navigation.setRoot(ERROR_ROOT).catch(ignore);
}
