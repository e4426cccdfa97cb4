/*
 * Reads the sticker slice from a root state that may be absent; without it the tab index is 0 and
 * the rest are null.
 */
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectStickerState = (state: State) => state?.stickerState ?? null;
export const selectStickerTabIndex = (state: State) => selectStickerState(state)?.index ?? 0;
export const selectStickerAlbums = (state: State) => selectStickerState(state)?.stickerAlbums ?? null;
export const selectStickerMap = (state: State) => selectStickerState(state)?.stickerMap ?? null;
