import { __STAGING__ } from 'zelto-app-base/model/testFlags';
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

/** Whether the tools for testers are shown. */
export const isStaging = (state: State): boolean => (state ? __STAGING__ || state.updaterState.staging : false);

/** Whether an update is waiting for the next restart. */
export const hasPendingUpdate = (state: State): boolean => state?.updaterState.updateStatus === 'installed';

export const getCurrentPackageLabel = (state: State): string | null => state?.updaterState.packageLabel ?? null;
