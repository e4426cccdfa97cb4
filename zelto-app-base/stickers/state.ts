/*
 * Keeps each sticker once in a map by id, while albums hold only ordered ids that point into it.
 * The history is an album in the same collection, under an id of its own. Actions go through
 * `stickerStateReducer`, and whatever alters the history ends in `changeHistory`, which also
 * creates that album when it is missing. For storage, `toJs` takes the history out of the albums
 * and writes it as times of use by sticker id, from which `fromJs` rebuilds both the history and
 * each sticker's `lastUsingMs`.
 */
import { omit, orderBy, sortBy } from 'es-toolkit';
import { Map, OrderedMap, OrderedSet } from 'immutable';
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';

/** The album of recently used stickers. */
export const STICKER_HISTORY_ALBUM_ID = 'sticker-history';
/** The GIF tab beside the albums. Its pictures are in another slice. */
export const GIF_ALBUM_ID = 'gif';

export interface Sticker {
  id: string;
  url: string | null;
  /** Still picture, shown where nothing should move. */
  stillUrl: string | null;
  /** Width divided by height. */
  ratio?: number;
  /** When this phone first loaded it, in ms. */
  createdTimeMs: number;
  /** When the user last used it, in ms; 0 means never. */
  lastUsingMs: number;
}

export interface StickerAlbum {
  id: string;
  coverUrl: string | null;
  /**
   * Keys of `stickerMap`. Adding an id that is already here leaves it in its place, so the order
   * of the history doesn't tell which sticker was used last.
   */
  stickerIds: OrderedSet<string>;
  /** The albums are sorted by this value. */
  priority: number;
}

/**
 * An album as it is loaded, with whole stickers in it; `addAlbums` splits it into ids and entries
 * of the map.
 */
export interface StickerAlbumContent extends Pick<StickerAlbum, 'id' | 'coverUrl' | 'priority'> {
  /**
   * The two times are left out, so that loaded content doesn't carry values that would replace the
   * phone's own.
   */
  stickers: readonly Pick<Sticker, 'id' | 'url' | 'stillUrl' | 'ratio'>[];
}

interface StickerState {
  /** Index of the selected tab. Starts at 0 after each launch. */
  index: number;
  /**
   * Kept in the order of insertion, which `chooseFirst` follows, and includes the history.
   */
  stickerAlbums: OrderedMap<string, StickerAlbum>;
  /** All stickers of all albums. */
  stickerMap: Map<string, Sticker>;
}

export const ADD_STICKER_ALBUMS_ACTION = 'STICKER_ACTIONS/ADD_STICKER_ALBUMS_ACTION';
export const CHANGE_STICKER_TAB_INDEX_ACTION = 'STICKER_ACTIONS/CHANGE_STICKER_TAB_INDEX_ACTION';
export const USE_STICKER_ACTION = 'STICKER_ACTIONS/USE_STICKER_ACTION';

/**
 * When `albums` is missing nothing is added: with `refresh` the albums other than the history go,
 * and otherwise the state stays the same.
 */
export type StickerAction =
  | { type: typeof ADD_STICKER_ALBUMS_ACTION; albums?: readonly StickerAlbumContent[]; refresh?: boolean }
  | { type: typeof CHANGE_STICKER_TAB_INDEX_ACTION; index: number }
  | { type: typeof USE_STICKER_ACTION; stickerId: string };

/** With `refresh`, other albums are removed, except the history. */
export function addStickerAlbums(albums: readonly StickerAlbumContent[], refresh = false): StickerAction {
  return { type: ADD_STICKER_ALBUMS_ACTION, albums, refresh };
}

export function changeStickerTabIndex(index: number): StickerAction {
  return { type: CHANGE_STICKER_TAB_INDEX_ACTION, index };
}

/**
 * Only builds an action, so despite its prefix it isn't a React hook and may be called anywhere.
 */
export function useSticker(stickerId: string): StickerAction {
  return { type: USE_STICKER_ACTION, stickerId };
}

const initialState: StickerState = { index: 0, stickerAlbums: OrderedMap(), stickerMap: Map() };

/**
 * Stands in while the state has no history album; it gets into the state only through
 * `changeHistory`.
 */
const HISTORY: StickerAlbum = { id: STICKER_HISTORY_ALBUM_ID, coverUrl: null, stickerIds: OrderedSet(), priority: 0 };

const historyOf = ({ stickerAlbums }: StickerState) => stickerAlbums.get(STICKER_HISTORY_ALBUM_ID) ?? HISTORY;

function changeHistory(state: StickerState, stickerIds: StickerAlbum['stickerIds']): StickerState {
  const history = change(historyOf(state), { stickerIds });
  return { ...state, stickerAlbums: state.stickerAlbums.set(history.id, history) };
}

/** One sticker of each album, so that the history isn't empty at first. */
function chooseFirst({ stickerAlbums }: StickerState): StickerAlbum['stickerIds'] {
  // An empty album adds nothing here, and that includes a history that is still empty.
  const first = stickerAlbums.valueSeq().flatMap(({ stickerIds }) => stickerIds.take(1));
  // With a1 first in one album and b1 in the next, the result is b1, a1. The set drops a sticker
  // that begins several albums.
  return first.reverse().toOrderedSet();
}

function addAlbums(state: StickerState, albums: readonly StickerAlbumContent[]): StickerState {
  const now = currentTime();
  const stickerMap = state.stickerMap.withMutations((stickers) => {
    for (const sticker of albums.flatMap((album) => album.stickers)) {
      const { id } = sticker;
      // A held sticker keeps its creation and use times across reloads. The lookup reads the map
      // being changed, so a sticker in two of the albums still gets one entry.
      const held = stickers.get(id) ?? { id, url: null, stillUrl: null, createdTimeMs: now, lastUsingMs: 0 };
      stickers.set(id, change<Sticker>(held, sticker));
    }
  });
  const stickerAlbums = state.stickerAlbums.withMutations((held) => {
    for (const { stickers, ...album } of albums) {
      // Replaces the album as a whole. Ids that are no longer listed leave it, but their stickers
      // stay in the map unless `keepOnly` runs afterwards.
      held.set(album.id, { ...album, stickerIds: OrderedSet(stickers.map(({ id }) => id)) });
    }
  });
  return { ...state, stickerAlbums, stickerMap };
}

/**
 * Also removes used stickers that none of the loaded albums contain, so the history must be
 * filtered after this.
 */
function keepOnly(state: StickerState, albums: readonly StickerAlbumContent[]): StickerState {
  const ids = new Set(albums.flatMap(({ stickers }) => stickers.map(({ id }) => id)));
  return { ...state, stickerMap: state.stickerMap.filter((_, id) => ids.has(id)) };
}

/**
 * The order matters: old albums go first, then the new ones are added, then stickers without an
 * album are dropped, and only then can the history be checked against the map.
 */
function updateAlbums(state: StickerState, albums?: readonly StickerAlbumContent[], refresh = false): StickerState {
  const kept = refresh
    ? { ...state, stickerAlbums: state.stickerAlbums.filter((_, id) => id === STICKER_HISTORY_ALBUM_ID) }
    : state;
  if (!albums) return kept;
  const added = addAlbums(kept, albums);
  const updated = refresh ? keepOnly(added, albums) : added;
  const { stickerIds } = historyOf(updated);
  const known = stickerIds.filter((id) => updated.stickerMap.has(id));
  // Tests the history as it was before filtering. If it held only a1 and a1 is gone, it becomes
  // empty now, and first stickers are chosen at the next load.
  return changeHistory(updated, stickerIds.isEmpty() ? chooseFirst(updated) : known);
}

function recordUse(state: StickerState, stickerId: string): StickerState {
  const sticker = state.stickerMap.get(stickerId);
  // Without this the history could hold an id that has no sticker.
  if (!sticker) return state;
  const stickerMap = state.stickerMap.set(stickerId, { ...sticker, lastUsingMs: currentTime() });
  // A sticker used again keeps its place in the set; only its new time shows that it is recent.
  return changeHistory({ ...state, stickerMap }, historyOf(state).stickerIds.add(stickerId));
}

/**
 * Applied only on `TRIM_PERSISTED_DATA`, so the history may grow longer in between.
 */
const LONGEST_HISTORY = 30;

function trimHistory(state: StickerState): StickerState {
  // Ids without a sticker don't count: 32 ids of which 2 are unknown give 30, and the state stays
  // as it is.
  const picked = Array.from(historyOf(state).stickerIds, (id) => state.stickerMap.get(id)).filter((one) => one !== undefined);
  if (picked.length <= LONGEST_HISTORY) return state;
  // Sorts by time because the set's order doesn't show repeated use. Stickers never used have 0
  // and are the first to be cut.
  const latest = orderBy(picked, [({ lastUsingMs = 0 }) => lastUsingMs], ['desc']).slice(0, LONGEST_HISTORY);
  return changeHistory(state, OrderedSet(latest.map(({ id }) => id)));
}

/** Albums and history belong to the phone, so they survive signing out. */
export function stickerStateReducer(state = initialState, action: StoreAction): StickerState {
  switch (action.type) {
    case ADD_STICKER_ALBUMS_ACTION:
      return updateAlbums(state, action.albums, action.refresh);
    case USE_STICKER_ACTION:
      return recordUse(state, action.stickerId);
    case CHANGE_STICKER_TAB_INDEX_ACTION:
      return change(state, { index: action.index });
    case TRIM_PERSISTED_DATA:
      return trimHistory(state);
    default:
      return state;
  }
}

/**
 * JSON has no sets, so the ids are stored as an array; if it is missing, the album is restored
 * empty.
 */
type StoredAlbum = Omit<StickerAlbum, 'stickerIds'> & { stickerIds?: string[] };

interface StoredStickers {
  stickerAlbums?: Record<string, StoredAlbum>;
  stickerMap?: Record<string, Omit<Sticker, 'lastUsingMs'>>;
}

/** Only the phone knows when a sticker was used, so each has a field of its own. */
export function toJs({ stickerAlbums, stickerMap }: StickerState): StoredStickers {
  const albums = stickerAlbums.map((album) => ({ ...album, stickerIds: album.stickerIds.toArray() }));
  // The order of the history isn't stored as such. Each id is written with its time, 0 if never
  // used, and `fromJs` derives an order from that.
  const recent = stickerAlbums.get(STICKER_HISTORY_ALBUM_ID)?.stickerIds.toArray() ?? [];
  return {
    stickerAlbums: albums.delete(STICKER_HISTORY_ALBUM_ID).toObject(),
    stickerMap: stickerMap.map((sticker) => omit(sticker, ['lastUsingMs'])).toObject(),
    ...toEntries({ recent: Object.fromEntries(recent.map((id) => [id, stickerMap.get(id)?.lastUsingMs ?? 0])) }),
  };
}

export function fromJs({ stickerAlbums = {}, stickerMap = {}, ...stored }: StoredStickers): StickerState {
  // `stored` is whatever `toEntries` wrote beside the two named fields, here put together again as
  // times by id.
  const { recent = {} } = fromEntries<number>(stored);
  const albums = OrderedMap(Object.entries(stickerAlbums)).map((album) => ({
    ...album,
    stickerIds: OrderedSet(album.stickerIds),
  }));
  const stickers = Map(Object.entries(stickerMap)).map((sticker) => ({ ...sticker, lastUsingMs: recent[sticker.id] ?? 0 }));
  const state = { ...initialState, stickerAlbums: albums, stickerMap: stickers };
  // Ascending, so the latest use comes last: times of 0 for b1 and a1 and 2000 for a2 give b1, a1,
  // a2.
  const used = sortBy(Object.entries(recent), [([, time]) => time]).map(([id]) => id);
  // those that were never used keep the order of their albums
  const history = chooseFirst(state)
    .filter((id) => id in recent)
    .union(used);
  // Without any history the album stays absent, and the next load of albums chooses the first
  // stickers.
  return history.isEmpty() ? state : changeHistory(state, history);
}
