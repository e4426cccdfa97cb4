/*
 * Read the GIF state and accept a missing root state, giving undefined or null then.
 */
import type { RootState } from 'zelto-app-base/store/types';
import { SECTION_TRENDING } from './state';

type State = RootState | null | undefined;

export const selectTrendingSection = (state: State) => state?.giphyState.sections.get(SECTION_TRENDING);
export const selectGifMap = (state: State) => state?.giphyState.gifMap ?? null;
