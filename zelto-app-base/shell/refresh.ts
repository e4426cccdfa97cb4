import { backupAudioConfiguration } from 'common-components/sound/SoundPlayer';
import { isPageHeld } from 'platform/frontPage';
import { push } from 'platform/push';
import { launchItem } from 'platform/shortcuts';
import { appState } from 'platform/system';
import { restart } from 'platform/updates';
import { scrollHomeToIndex } from 'zelto-app-base/home/deckHandle';
import { changePlayerMuteMode } from 'zelto-app-base/media/state';
import {
  APP_STATE_ACTIVE,
  APP_STATE_BACKGROUND,
  BACKGROUND_TIME_TO_RESTART,
} from 'zelto-app-base/model/appConstants';
import { STATUS_OFFLINE } from 'zelto-app-base/model/domain';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import { isAtTabRoot } from 'zelto-app-base/navigation/routeTracker';
import { getNumberOfNotifications } from 'zelto-app-base/notifications/operations';
import { setContactStatus } from 'zelto-app-base/people/state';
import { regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import { loadStickerAlbums } from 'zelto-app-base/stickers/operations';
import { loadAccountLists } from 'zelto-app-base/session/feature';
import { isLogin, selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { hasPendingUpdate } from 'zelto-app-base/updater/selectors';
import { feature } from './features';
import { RECORD_APP_LAUNCH } from './state';
import { updateScripts } from './updates';

const openFromQuickAction = feature(() => import('./quickActions'))('openFromQuickAction');

/** Whether the last refresh left the lists out, as it does while nobody looks. */
let areListsDue = false;

const refreshLists: ThunkAction<void> = (dispatch, getState) => {
  // without the scripts of live video, which have it in the store once they are there
  dispatch({ type: 'CHAT_CAM_ACTION/RESET' });
  dispatch(changePlayerMuteMode(true));
  dispatch(trimPersistedData());
  // everybody, until the service says otherwise
  dispatch(setContactStatus({ status: STATUS_OFFLINE }));
  if (isLogin(getState())) void dispatch(loadAccountLists());
  dispatch({ type: RECORD_APP_LAUNCH });
  dispatch(loadStickerAlbums(true));
};

function showCountOnAppIcon(unseenCount = 0): void {
  if (unseenCount > 0 && appState() === APP_STATE_BACKGROUND) void push.setBadge(unseenCount).catch(() => undefined);
}

/** Brings everything up to date, at a start and after a long absence. */
export function launchRefresh(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    void dispatch(regFirebaseCloudMessaging());
    areListsDue = appState() !== APP_STATE_ACTIVE;
    if (!areListsDue) dispatch(refreshLists);
    void dispatch(getNumberOfNotifications(showCountOnAppIcon));

    const action = await launchItem().catch(() => undefined);
    if (action) void dispatch(openFromQuickAction(action));
    backupAudioConfiguration();
  };
}

function refreshAfterLongBackground(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // at once: whoever has begun to read stays where they are
    if (selectToken(getState())) scrollHomeToIndex();
    await dispatch(updateScripts());
    await dispatch(launchRefresh());
  };
}

/**
 * Makes up for the time in which the app was away, in milliseconds. After a long one, newer scripts take over unless the
 * user was in the middle of something.
 */
export function refreshAfterAbsence(absence: number): ThunkAction<void> {
  return (dispatch, getState) => {
    const isLong = absence >= BACKGROUND_TIME_TO_RESTART;
    if (isLong && hasPendingUpdate(getState()) && isAtTabRoot() && !isPageHeld()) restart();
    else if (isLong) void dispatch(refreshAfterLongBackground());
    else if (areListsDue) void dispatch(launchRefresh());
  };
}
