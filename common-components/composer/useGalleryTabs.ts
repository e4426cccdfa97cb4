import { orderBy } from 'es-toolkit';
import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import type { RootState } from 'zelto-app-base/store/types';
import { selectTrendingSection } from 'zelto-app-base/stickers/gifs/selectors';
import { selectStickerAlbums } from 'zelto-app-base/stickers/selectors';
import { GIF_ALBUM_ID } from 'zelto-app-base/stickers/state';

export interface GalleryTab {
  /** Id of the album. */
  key: string;
  coverUrl?: string | null;
}

const GIF_TAB = { id: GIF_ALBUM_ID, coverUrl: null, priority: 2 };

/** The albums sorted by priority, including GIFs if there are any. Empty until the albums are known. */
export function useGalleryTabs(): readonly GalleryTab[] {
  const albums = useSelector(selectStickerAlbums);
  const hasGifs = useSelector((state: RootState) => Boolean(selectTrendingSection(state)?.gifIds.size));
  return useMemo(() => {
    if (!albums?.size) return [];
    const all = [...albums.values(), ...(hasGifs ? [GIF_TAB] : [])];
    return orderBy(all, [({ priority = 0 }) => priority], ['asc']).map(({ id, coverUrl }) => ({ key: id, coverUrl }));
  }, [albums, hasGifs]);
}
