import { configs } from 'zelto-app-base/model/configs';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { addStickerAlbums, type StickerAlbumContent } from './state';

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

export function loadStickerAlbums(refresh = false): ThunkAction<void> {
  return (dispatch) => void dispatch(addStickerAlbums(ALBUMS.map(buildAlbum), refresh));
}
