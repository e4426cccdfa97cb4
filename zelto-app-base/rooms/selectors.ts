import type { RootState } from 'zelto-app-base/store/types';

/** Nothing before rooms are first needed. */
export const selectRoomState = (state: RootState | null | undefined) => state?.roomState ?? null;
