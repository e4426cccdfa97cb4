/*
 * Reads the link info map from the store, or null without a state.
 */
import type { RootState } from 'zelto-app-base/store/types';

export const selectLinkInfos = (state: RootState | null | undefined) => state?.linkInfoState.linkInfos ?? null;
