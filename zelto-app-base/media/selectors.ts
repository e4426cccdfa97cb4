import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectActivePlayerId = (state: State) => state?.mediaState.activePlayerId ?? null;
export const selectMediaMap = (state: State) => state?.mediaState.mediaMap ?? null;
export const selectUploadedMap = (state: State) => state?.mediaState.uploadedMap ?? null;
