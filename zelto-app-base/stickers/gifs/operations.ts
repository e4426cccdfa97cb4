/*
 * Loads trending GIFs and stickers into the store when the held list is empty or too old. The
 * operations look at the state first, ask the GIF service through `ask`, and dispatch a page only
 * if one arrived, so a failure leaves the held list as it was.
 */
import { currentTime } from 'platform/clock';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { getTrending, getTrendingStickers } from 'zelto-app-base/service-client/gifs';
import type { Operation } from 'zelto-app-base/store/types';
import { addGifs, addStickers, SECTION_TRENDING, STICKER_PACKAGE_TRENDING } from './state';

/** How long a list of trending GIFs counts as current. */
const LIST_LIFETIME = 15 * TIME_MIN;

/**
 * The defaults make a list that was never loaded due at once. An empty list is due whatever its
 * age; one of exactly 15 minutes still counts as current.
 */
const isDue = (size = 0, lastUpdate = 0) => size === 0 || currentTime() - lastUpdate > LIST_LIFETIME;

/** Returns null without a key or after a failure. No error is shown, because the stickers still work. */
async function ask<Page>(call: () => Promise<Page | null>): Promise<Page | null> {
  return configs.gifKey ? call().catch(() => null) : null;
}

function loadGifs(section: string, offset?: number): Operation {
  return async (dispatch) => {
    const page = await ask(() => getTrending(25, 'G', offset));
    // Without an offset the page replaces the list; with one, such as 25, it is appended.
    if (page) dispatch(addGifs(section, page.gifs, { nextOffset: page.nextOffset, refresh: !offset }));
  };
}

export function refreshTrending(): Operation {
  return async (dispatch, getState) => {
    const section = getState().giphyState.sections.get(SECTION_TRENDING);
    if (isDue(section?.gifIds.size, section?.lastUpdate)) await dispatch(loadGifs(SECTION_TRENDING));
  };
}

export function loadMoreTrending(): Operation {
  return async (dispatch, getState) => {
    const nextOffset = getState().giphyState.sections.get(SECTION_TRENDING)?.nextOffset;
    // Null at the end of the list and undefined before the first page both stop here, so
    // `refreshTrending` has to come first.
    if (nextOffset) await dispatch(loadGifs(SECTION_TRENDING, nextOffset));
  };
}

export function refreshTrendingStickers(): Operation {
  return async (dispatch, getState) => {
    const pack = getState().giphyState.stickerPacks.get(STICKER_PACKAGE_TRENDING);
    if (!isDue(pack?.stickerIds?.size, pack?.lastUpdate)) return;
    const page = await ask(() => getTrendingStickers(25));
    if (page) dispatch(addStickers(STICKER_PACKAGE_TRENDING, page.stickers, { refresh: true }));
  };
}
