import { onChange } from 'platform/mediaLibrary/changes';
import type { Subscription } from 'platform/subscription';
import { CAMERAROLL_FETCH_SIZE } from 'zelto-app-base/model/appConstants';
import { MEDIA_PROVIDER_LOCAL } from 'zelto-app-base/model/domain';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { addCameraRollPhotos } from './state';

/** Keeps the current photos if none can be loaded. */
export function loadCameraRoll(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    // loaded on demand, because the first post is more urgent
    const load = async () => (await import('platform/mediaLibrary')).newest(CAMERAROLL_FETCH_SIZE);
    const photos = await load().catch(() => []);
    if (photos.length) dispatch(addCameraRollPhotos(photos.map((photo) => ({ ...photo, provider: MEDIA_PROVIDER_LOCAL }))));
  };
}

export function autoRefreshCameraRoll(): ThunkAction<void> {
  return (dispatch, getState) => {
    if (getState().permissionState.photo === PERMISSION_AUTHORIZED) void dispatch(loadCameraRoll());
  };
}

let changes: Subscription | undefined;

/** Reloads the photos whenever the phone's photos change. */
export function watchCameraRoll(): ThunkAction<void> {
  return (dispatch) => {
    changes?.remove();
    changes = onChange(() => dispatch(autoRefreshCameraRoll()));
  };
}
