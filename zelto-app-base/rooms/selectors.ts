import type { RootState } from 'zelto-app-base/store/types';

/** Null until rooms are first used. */
export const selectRoomState = (state: RootState | null | undefined) => state?.roomState ?? null;
