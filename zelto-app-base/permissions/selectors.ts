/*
 * Reads device permissions from the root state and also accepts a state that is null or undefined.
 * The selectors for single permissions then answer undetermined, while the one for the whole slice
 * answers null.
 */
import type { RootState } from 'zelto-app-base/store/types';
import { PERMISSION_UNDETERMINED, type PermissionKind } from './state';

type State = RootState | null | undefined;

/**
 * The fallback also covers a status missing from the slice, so callers needn't handle undefined.
 */
const select = (state: State, kind: PermissionKind) => state?.permissionState[kind] || PERMISSION_UNDETERMINED;

export const selectPermissionState = (state: State) => state?.permissionState ?? null;
export const selectLocationPermission = (state: State) => select(state, 'location');
export const selectNotificationPermission = (state: State) => select(state, 'notification');
export const selectContactPermission = (state: State) => select(state, 'contacts');
export const selectCameraPermission = (state: State) => select(state, 'camera');
export const selectMicrophonePermission = (state: State) => select(state, 'microphone');
