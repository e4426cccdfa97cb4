/*
 * Shows the gallery in a pager, with the GIF grid or a sticker grid chosen by the key of the tab.
 * The page index lives in the store, so a swipe here and a press in the tab bar change the same
 * value.
 */
import { useCallback, useEffect } from 'react';
import { useSelector } from 'react-redux';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { useOperation } from 'common-components/registries';
import { Pager } from 'platform/pager';
import { selectStickerTabIndex } from 'zelto-app-base/stickers/selectors';
import { GIF_ALBUM_ID, STICKER_HISTORY_ALBUM_ID } from 'zelto-app-base/stickers/state';
import type { CustomKeyboardProps } from './customKeyboards';
import { StickerAlbumGrid, type StickerAlbumGridProps } from './StickerAlbumGrid';
import { TrendingGifGrid, type TrendingGifGridProps } from './TrendingGifGrid';
import { useGalleryTabs, type GalleryTab } from './useGalleryTabs';

export interface StickerGalleryProps
  extends CustomKeyboardProps, TrendingGifGridProps, Pick<StickerAlbumGridProps, 'onPickSticker'> {}

/** One page for each sticker album, and one for GIFs. */
export function StickerGallery({ onPickSticker, onPickGif }: StickerGalleryProps) {
  const tabs = useGalleryTabs();
  const index = useSelector(selectStickerTabIndex);
  const changeIndex = useOperation('changeStickerTabIndex');
  const refreshGifs = useOperation('refreshTrending');
  // Asks for the popular GIFs on mount, whichever page is shown. void keeps the operation's result
  // from React, which would take a returned value for the cleanup function.
  useEffect(() => void refreshGifs(), [refreshGifs]);

  const renderPage = useCallback(
    ({ key }: GalleryTab) => {
      if (key === GIF_ALBUM_ID) return <TrendingGifGrid onPickGif={onPickGif} />;
      // The history album is ordered by last use, the others by creation time. Its key serves as
      // an album id like the rest.
      const sortField = key === STICKER_HISTORY_ALBUM_ID ? 'lastUsingMs' : 'createdTimeMs';
      return <StickerAlbumGrid albumId={key} sortField={sortField} onPickSticker={onPickSticker} />;
    },
    [onPickSticker, onPickGif],
  );
  // Has to come after the hooks, because React needs the same hooks to run on each render.
  if (!tabs.length) return <LoadingIndicator />;
  return <Pager pages="all" routes={tabs} index={index} renderPage={renderPage} onIndexChange={changeIndex} />;
}
