/*
 * Fetches newer scripts through the platform's `sync` and mirrors its status and progress in the
 * store. `updateScripts` reads the staging flag and the configuration, then starts the check and
 * decides whether its caller gets a promise to wait for.
 */
import { sync, type UpdateStatus } from 'platform/updates';
import { addZeltoLog } from 'zelto-app-base/log/log';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { changeDownloadProgress, changeUpdateStatus } from 'zelto-app-base/updater/state';
import { getAppBaseConfigs } from './configuration';

/** Downloads newer scripts, if there are any. On any failure the app continues with the current ones. */
export function checkZeltoUpdate(staging = false, immediate = false): ThunkAction<Promise<UpdateStatus>> {
  return async (dispatch) => {
    const { codePush } = getAppBaseConfigs();
    // Without keys there is nothing to ask for, so callers see the same result as after a check
    // that found nothing.
    if (!codePush) return 'upToDate';
    const system = DeviceInfo.isIos ? 'ios' : 'android';
    try {
      // The key's name is put together from system and stage, for example `iosStagging`; the
      // spelling has to match the configuration.
      const status = await sync({
        deploymentKey: codePush[staging ? (`${system}Stagging` as const) : system],
        installMode: immediate ? 'immediate' : 'nextRestart',
        onStatus: (reported) => dispatch(changeUpdateStatus(reported)),
        onProgress: ({ receivedBytes, totalBytes }) => dispatch(changeDownloadProgress(receivedBytes, totalBytes)),
        onMismatch: (update) => addZeltoLog(`****Sync Mismatch Package: ${update ? JSON.stringify(update) : ''}`),
      });
      addZeltoLog(`Install New Code result: ${status}`);
      if (status === 'installed') dispatch(changeUpdateStatus(status));
      return status;
    } catch {
      return 'upToDate';
    }
  };
}

/** Checks for updates. Depending on the configuration, the start waits for it or continues meanwhile. */
export function updateScripts(): ThunkAction<Promise<unknown> | undefined> {
  return (dispatch, getState) => {
    const { updateBeforeUse } = getAppBaseConfigs();
    // One setting decides both things: a start that waits installs immediately, while one that
    // continues leaves the new scripts for the next restart.
    const checking = dispatch(checkZeltoUpdate(isStaging(getState()), updateBeforeUse));
    return updateBeforeUse ? checking : undefined;
  };
}
