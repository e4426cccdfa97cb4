/*
 * Reads the camera roll slice, giving null for the lists and 0 for the time while there is no
 * state.
 */
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectCameraRollPhotos = (state: State) => state?.cameraRollState.photos ?? null;
export const selectCameraRollNewPhotos = (state: State) => state?.cameraRollState.newPhotos ?? null;
export const selectCameraRollLastSeenTime = (state: State) => state?.cameraRollState.lastSeen ?? 0;
