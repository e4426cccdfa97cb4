import { configs } from 'zelto-app-base/model/configs';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { addStickerAlbums, STICKER_HISTORY_ALBUM_ID, type StickerAlbumContent } from './state';

/** The albums on the sticker host. */
const ALBUMS = [
  { id: '007', priority: 6, size: 30, extension: 'png' },
  { id: '003', priority: 5, size: 30, extension: 'png' },
  { id: '008', priority: 4, size: 30, extension: 'gif' },
  { id: '002', priority: 3, size: 25, extension: 'png' },
  { id: '001', priority: 1, size: 8, extension: 'gif' },
];

function buildAlbum({ id, priority, size, extension }: (typeof ALBUMS)[number]): StickerAlbumContent {
  const stickers = Array.from({ length: size }, (_, index) => {
    const number = String(index + 1).padStart(3, '0');
    const url = `${configs.stickerUrl}/sticker/${id}/${number}.${extension}`;
    return { id: `${id}:${number}`, url, stillUrl: url };
  });
  return { id, priority, coverUrl: stickers.at(-1)!.url, stickers };
}

/** Does nothing if the phone has stored the same albums, since they change only with the app. */
export function loadStickerAlbums(refresh = false): ThunkAction<void> {
  return (dispatch, getState) => {
    const albums = ALBUMS.map(buildAlbum);
    const { stickerAlbums } = getState().stickerState;
    // the URL of the cover contains the number of stickers
    const isStored = albums.every(({ id, priority, coverUrl }) => {
      const stored = stickerAlbums.get(id);
      return stored?.priority === priority && stored.coverUrl === coverUrl;
    });
    const othersStored = stickerAlbums.size - albums.length - Number(stickerAlbums.has(STICKER_HISTORY_ALBUM_ID));
    if (!isStored || (refresh && othersStored > 0)) dispatch(addStickerAlbums(albums, refresh));
  };
}
