/*
 * Brings the app from loaded scripts to a running state, and connects the phone's events to the
 * store. A launch first prepares the roots, then waits for icons, stored state and navigation
 * sizes, then sets the language, and only then starts the app and listens to the phone. The
 * listeners and the memory flag live in the module, so they outlast a single launch.
 */
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { build } from 'platform/device';
import { onKeyboard } from 'platform/keyboard';
import { Navigation } from 'platform/navigation';
import { type Connection, connection, onConnection } from 'platform/network';
import type { Subscription } from 'platform/subscription';
import { loadOnceReachable } from 'platform/scripts';
import { onAppState, onMemoryWarning } from 'platform/system';
import { addZeltoLog } from 'zelto-app-base/log/log';
import { APP_STATE_ACTIVE, NETWORK_STATE_3G, NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo, setNavigationBarHeights } from 'zelto-app-base/model/device';
import { loadZeltoIcons } from 'zelto-app-base/navigation/iconMap';
import { flushReduxStore, restoreStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { loadLanguage, setLanguage } from 'zelto-app-base/strings/language';
import { feature } from './features';
import { changeAppState, onAppStart } from './operations';
import { beginRoots } from './rootScreens';
import { changeKeyboardState, changeNetworkType } from './state';

/**
 * The name of the operation used below doesn't begin with open or show, so a failed load shows the
 * user no message.
 */
const push = feature(() => loadOnceReachable(() => import('zelto-app-base/push/registration')));

let hasRunOutOfMemory = false;
/**
 * Kept so that the next launch can remove them; otherwise each event would be handled once per
 * launch.
 */
let deviceListeners: readonly Subscription[] = [];

const ignore = () => undefined;

export function isMemoryRunOut(): boolean {
  return hasRunOutOfMemory;
}

/**
 * The store knows two kinds of network here: wifi, and 3G for everything else.
 */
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
  // Asks for the present connection too, without waiting for a change. If that fails, the store
  // keeps what it has.
  void connection().then(reportConnection, ignore);
}

/** Called at every launch of the app. The scripts may stay loaded for several launches. */
export async function onAppLaunch(): Promise<void> {
  beginRoots(() => void store.dispatch(push('regFirebaseNotifications')()));
  SoundPlayer.setup();
  await Promise.all([loadZeltoIcons(), restoreStore(), Navigation.constants().then(setNavigationBarHeights)]);
  // Read after the state is restored, or the user's own choice would be missed.
  const language = store.getState().settingState.language || build.PRIMARY_LANGUAGE_CODE;
  if (language) {
    await loadLanguage(language);
    setLanguage(language);
  }
  // Not awaited, so the launch counts as done while the start operations may still be running.
  void store.dispatch(onAppStart());
  listenToDevice();
}
