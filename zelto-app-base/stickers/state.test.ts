/*
 * Checks the sticker and emoji reducers, mostly by feeding actions to the reducer directly and
 * comparing the resulting history and sticker times. Only the first test goes through the shared
 * store, because loading the albums is an operation that is dispatched. The clock is faked, so
 * creation and use times are exact numbers. Within a test each step builds on the state the
 * previous one left.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import { store } from 'zelto-app-base/store/store';
import { addToRecent, emojiStateReducer, fromJs as fromStoredEmoji, toJs as toStoredEmoji } from './emoji/state';
import { loadStickerAlbums } from './operations';
import { addStickerAlbums, changeStickerTabIndex, fromJs, stickerStateReducer as reduce, toJs, useSticker } from './state';

const pickSticker = useSticker;
const historyOf = ({ stickerAlbums }: ReturnType<typeof reduce>) => stickerAlbums.get('sticker-history')?.stickerIds.toArray();

// Puts the clock back to 1000 ms for each test, so the times expected below depend only on how far
// that test moves it.
beforeEach(() => void vi.useFakeTimers({ now: 1000 }));

it('contains all albums of the sticker host, and at first one sticker of each in the history', () => {
  setConfigs({ stickerUrl: 'https://stickers.test' });
  store.dispatch(loadStickerAlbums(true));
  const { stickerAlbums, stickerMap } = store.getState().stickerState;
  const sizes = Array.from(stickerAlbums.values(), ({ id, stickerIds }) => [id, stickerIds.size]);
  // Nothing has been used yet, so the 5 in the history are the first stickers of the 5 albums.
  expect(Object.fromEntries(sizes)).toEqual({ '007': 30, '003': 30, '008': 30, '002': 25, '001': 8, 'sticker-history': 5 });
  expect(stickerAlbums.get('001')!.coverUrl).toBe('https://stickers.test/sticker/001/008.gif');
  expect(stickerMap.get('007:030')).toMatchObject({ url: 'https://stickers.test/sticker/007/030.png', lastUsingMs: 0 });

  const stored = store.getState().stickerState;
  store.dispatch(loadStickerAlbums(true));
  // Loading again from the same host must leave the very same state object, while the new host
  // below has to reach stickers already held.
  expect(store.getState().stickerState).toBe(stored);
  setConfigs({ stickerUrl: 'https://moved.test' });
  store.dispatch(loadStickerAlbums(true));
  expect(store.getState().stickerState.stickerMap.get('007:030')?.url).toBe('https://moved.test/sticker/007/030.png');
});

const sticker = (id: string) => ({ id, url: `/${id}`, stillUrl: `/${id}` });
const album = (id: string, ...stickers: string[]) => ({ id, priority: 1, coverUrl: null, stickers: stickers.map(sticker) });

it('keeps used stickers after reloads, restarts and signing out, as long as they exist', () => {
  let state = reduce(undefined, addStickerAlbums([album('a', 'a1', 'a2'), album('b', 'b1')]));
  // The first stickers in album order are a1 and b1, and the history takes them reversed.
  expect(historyOf(state)).toEqual(['b1', 'a1']);
  vi.setSystemTime(2000);
  // No sticker has the id "unknown", so the second use changes nothing.
  state = reduce(reduce(state, pickSticker('a2')), pickSticker('unknown'));
  expect(historyOf(state)).toEqual(['b1', 'a1', 'a2']);

  state = reduce(state, addStickerAlbums([album('a', 'a2', 'a3')], true));
  expect(Array.from(state.stickerAlbums.keys()).toSorted()).toEqual(['a', 'sticker-history']);
  // The refresh removed a1 and b1 from the sticker map, so of b1, a1 and a2 only a2 stays.
  expect(historyOf(state)).toEqual(['a2']);
  // a2 was held already and keeps both times; a3 is new at 2000.
  expect(state.stickerMap.toObject()).toMatchObject({
    a2: { createdTimeMs: 1000, lastUsingMs: 2000 },
    a3: { createdTimeMs: 2000, lastUsingMs: 0 },
  });

  state = reduce(state, resetGlobal());
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(reduce(state, changeStickerTabIndex(2))))));
  // Restoring puts the history after the albums, whereas the refresh left it first, hence the
  // reversal. The tab index 2 isn't stored and comes back as 0.
  expect(restored).toEqual({ ...state, stickerAlbums: state.stickerAlbums.reverse() });
});

it('keeps the last 30 used stickers', () => {
  const ids = Array.from({ length: 31 }, (_, index) => `a${index}`);
  let state = reduce(undefined, addStickerAlbums([album('a', ...ids)]));
  // Used backwards, a29 gets the oldest time, 1001, and a0 the newest, 1030.
  for (const id of ids.slice(0, 30).toReversed()) {
    vi.advanceTimersByTime(1);
    state = reduce(state, pickSticker(id));
  }
  expect(reduce(state, trimPersistedData())).toBe(state);
  vi.advanceTimersByTime(1);
  state = reduce(reduce(state, pickSticker('a30')), trimPersistedData());
  // a30 is the 31st, so a29 with the oldest time drops out, and the rest are ordered from the
  // latest use.
  expect(historyOf(state)).toEqual(['a30', ...ids.slice(0, 29)]);
});

it('stores when each emoji was last used', () => {
  const before = emojiStateReducer(undefined, resetGlobal());
  const { recents } = emojiStateReducer(before, addToRecent('🇻🇳'));
  expect(recents.size).toBe(before.recents.size);
  expect(recents.get('🇻🇳')).toEqual({ emoji: '🇻🇳', lastUseTime: 1000 });
  const few = { recents: recents.take(2) };
  expect(fromStoredEmoji(toStoredEmoji(few))).toEqual(few);
});
