import { sync, type UpdateStatus } from 'platform/updates';
import { addZeltoLog } from 'zelto-app-base/log/log';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { changeDownloadProgress, changeUpdateStatus } from 'zelto-app-base/updater/state';
import { getAppBaseConfigs } from './configuration';

/** Fetches newer scripts, if there are any. Whatever goes wrong, the app goes on with those that it has. */
export function checkZeltoUpdate(staging = false, immediate = false): ThunkAction<Promise<UpdateStatus>> {
  return async (dispatch) => {
    const { codePush } = getAppBaseConfigs();
    if (!codePush) return 'upToDate';
    const system = DeviceInfo.isIos ? 'ios' : 'android';
    try {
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

/** Checks as the app's configuration wants it: either before anything else, which waits for the end, or beside it. */
export function updateScripts(): ThunkAction<Promise<unknown> | undefined> {
  return (dispatch, getState) => {
    const { updateBeforeUse } = getAppBaseConfigs();
    const checking = dispatch(checkZeltoUpdate(isStaging(getState()), updateBeforeUse));
    return updateBeforeUse ? checking : undefined;
  };
}
