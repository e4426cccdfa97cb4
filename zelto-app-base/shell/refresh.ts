import { backupAudioConfiguration } from 'common-components/sound/SoundPlayer';
import { push } from 'platform/push';
import { launchItem } from 'platform/shortcuts';
import { appState } from 'platform/system';
import { restartIfIdle } from 'platform/updates';
import { scrollHomeToIndex } from 'zelto-app-base/home/deckHandle';
import { changePlayerMuteMode } from 'zelto-app-base/media/state';
import { APP_STATE_ACTIVE, APP_STATE_BACKGROUND, BACKGROUND_TIME_TO_RESTART } from 'zelto-app-base/model/appConstants';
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

/** Whether the lists still have to be refreshed, because the app was hidden during the last refresh. */
let areListsDue = false;

const refreshLists: ThunkAction<void> = (dispatch, getState) => {
  // the action is written out to avoid loading live video; its slice handles it once it is loaded
  dispatch({ type: 'CHAT_CAM_ACTION/RESET' });
  dispatch(changePlayerMuteMode(true));
  dispatch(trimPersistedData());
  // sets everyone offline until the service reports otherwise
  dispatch(setContactStatus({ status: STATUS_OFFLINE }));
  if (isLogin(getState())) void dispatch(loadAccountLists());
  dispatch({ type: RECORD_APP_LAUNCH });
  dispatch(loadStickerAlbums(true));
};

function showCountOnAppIcon(unseenCount = 0): void {
  if (unseenCount > 0 && appState() === APP_STATE_BACKGROUND) void push.setBadge(unseenCount).catch(() => undefined);
}

/** Refreshes everything, at the start and after a long absence. */
export function launchRefresh(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    void dispatch(regFirebaseCloudMessaging());
    areListsDue = appState() !== APP_STATE_ACTIVE;
    if (!areListsDue) dispatch(refreshLists);
    void dispatch(getNumberOfNotifications()).then(showCountOnAppIcon);

    const action = await launchItem().catch(() => undefined);
    if (action) void dispatch(openFromQuickAction(action));
    backupAudioConfiguration();
  };
}

function refreshAfterLongBackground(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // scroll now, because later the user may already be reading
    if (selectToken(getState())) scrollHomeToIndex();
    await dispatch(updateScripts());
    await dispatch(launchRefresh());
  };
}

/**
 * Refreshes what is outdated after an absence, given in milliseconds. After a long one, a waiting update is installed
 * unless the user was in the middle of something.
 */
export function refreshAfterAbsence(absence: number): ThunkAction<void> {
  return (dispatch, getState) => {
    const isLong = absence >= BACKGROUND_TIME_TO_RESTART;
    if (isLong && hasPendingUpdate(getState()) && isAtTabRoot() && restartIfIdle()) return;
    if (isLong) void dispatch(refreshAfterLongBackground());
    else if (areListsDue) void dispatch(launchRefresh());
  };
}
