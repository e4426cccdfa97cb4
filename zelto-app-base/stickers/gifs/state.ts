/*
 * Keeps loaded GIFs and stickers as flat maps of records, and beside them ordered lists of IDs for
 * sections and packs. Adding a page updates both: records are merged by ID, and the list is
 * extended or replaced. Records that have dropped out of every list stay in memory, but `toJs`
 * leaves them out of storage. `fromJs` turns the stored arrays back into ordered maps.
 */
import { Map, OrderedMap } from 'immutable';
import { currentTime } from 'platform/clock';
import type { Gif, TrendingSticker } from 'zelto-app-base/service-client/gifs';
import type { StoreAction } from 'zelto-app-base/store/types';

export const SECTION_TRENDING = 'trending';
export const STICKER_PACKAGE_TRENDING = 'trending';

/** In the order they were loaded. */
type Ids = OrderedMap<string, { id: string }>;

export interface GifSection {
  id: string;
  /**
   * The order of display comes from here; the records themselves are looked up in `gifMap` by ID.
   */
  gifIds: Ids;
  /** Position of the next page. Null: the list is complete; undefined: unknown. */
  nextOffset?: number | null;
  /** When a page was last loaded, in ms. */
  lastUpdate?: number;
}

interface StickerPack {
  id: string;
  stickerIds?: Ids;
  lastUpdate?: number;
}

interface GiphyState {
  gifMap: Map<string, Gif>;
  sections: Map<string, GifSection>;
  stickerMap: Map<string, TrendingSticker>;
  stickerPacks: Map<string, StickerPack>;
}

export const ADD_GIFS = 'GIPHY_ACTIONS/ADD_GIFS';
export const ADD_STICKERS = 'GIPHY_ACTIONS/ADD_STICKERS';
export const CLEAR_GIFS = 'GIPHY_ACTIONS/CLEAR_GIFS';

interface Page {
  /** Undefined keeps the current value. */
  nextOffset?: number | null;
  /** Whether to replace the list. */
  refresh?: boolean;
}

export type GiphyAction =
  | ({ type: typeof ADD_GIFS; section?: string; gifs?: readonly Gif[] } & Page)
  | ({ type: typeof ADD_STICKERS; stickerPack?: string; stickers?: readonly TrendingSticker[] } & Page)
  | { type: typeof CLEAR_GIFS; section?: string };

export function addGifs(section: string, gifs?: readonly Gif[], { nextOffset, refresh = false }: Page = {}): GiphyAction {
  return { type: ADD_GIFS, section, gifs, nextOffset, refresh };
}

export function addStickers(
  stickerPack: string,
  stickers?: readonly TrendingSticker[],
  { nextOffset, refresh = false }: Page = {},
): GiphyAction {
  return { type: ADD_STICKERS, stickerPack, stickers, nextOffset, refresh };
}

/** Without a section, clears everything. */
export function clearGifs(section?: string): GiphyAction {
  return { type: CLEAR_GIFS, section };
}

/**
 * Also what a full clear returns, which is fine because the maps are immutable.
 */
const initialState: GiphyState = { gifMap: Map(), sections: Map(), stickerMap: Map(), stickerPacks: Map() };

/**
 * An ID that occurs twice in a page takes one entry, at its first position.
 */
const listIds = (items: Iterable<{ id: string }>): Ids => OrderedMap(Array.from(items, ({ id }) => [id, { id }]));

/** GIFs that are already listed keep their position. */
const addIds = (held: Ids = OrderedMap(), items: readonly { id: string }[] = [], refresh = false): Ids =>
  refresh ? listIds(items) : held.merge(listIds(items));

function mergeItems<Item extends { id: string }>(held: Map<string, Item>, items: readonly Item[]): Map<string, Item> {
  // Collects all changes in one temporary copy instead of creating a new map for each item.
  return held.withMutations((records) => {
    // Fields of the new item win, and those it lacks are kept from the held record. For an unknown
    // ID the first spread adds nothing.
    for (const item of items) records.set(item.id, { ...records.get(item.id), ...item });
  });
}

/**
 * Picks the member of the action union with this type, so the helpers below see exactly its
 * fields.
 */
type Adding<Type> = Extract<GiphyAction, { type: Type }>;

function addToSection(state: GiphyState, action: Adding<typeof ADD_GIFS>): GiphyState {
  const { section: id, gifs, nextOffset } = action;
  if (!id) return state;
  const held = state.sections.get(id) ?? { id, gifIds: OrderedMap() };
  // An undefined offset must not be spread, because it would overwrite the held one; null does get
  // through and marks the list as complete. Without GIFs the list stays as it is, but the time is
  // still renewed.
  const section: GifSection = {
    ...held,
    ...(nextOffset !== undefined && { nextOffset }),
    gifIds: gifs ? addIds(held.gifIds, gifs, action.refresh) : held.gifIds,
    lastUpdate: currentTime(),
  };
  // For a list of `a`, `b` and a next page of `c`, `a`, the section becomes `a`, `b`, `c`, and the
  // record of `a` takes the newer values.
  return { ...state, gifMap: mergeItems(state.gifMap, gifs ?? []), sections: state.sections.set(id, section) };
}

function addToPack(state: GiphyState, action: Adding<typeof ADD_STICKERS>): GiphyState {
  const { stickerPack: id, stickers } = action;
  if (!id) return state;
  const held = state.stickerPacks.get(id) ?? { id, stickerIds: OrderedMap() };
  // A pack restored from storage may have no list; `addIds` then starts with an empty one.
  const stickerIds = stickers ? addIds(held.stickerIds, stickers, action.refresh) : held.stickerIds;
  const pack = { ...held, stickerIds, lastUpdate: currentTime() };
  return {
    ...state,
    stickerMap: mergeItems(state.stickerMap, stickers ?? []),
    stickerPacks: state.stickerPacks.set(id, pack),
  };
}

function clear(state: GiphyState, id?: string): GiphyState {
  // Without an ID the stickers go too, not just the GIF sections.
  if (!id) return initialState;
  const section = state.sections.get(id);
  if (!section) return state;
  // The records are removed together with the section that lists them. Sticker packs are
  // untouched, as the ID is looked up among the sections alone.
  return { ...state, gifMap: state.gifMap.deleteAll(section.gifIds.keys()), sections: state.sections.delete(id) };
}

/** Trending GIFs don't belong to a user, so they survive signing out. */
export function giphyStateReducer(state = initialState, action: StoreAction): GiphyState {
  switch (action.type) {
    case ADD_GIFS:
      return addToSection(state, action);
    case ADD_STICKERS:
      return addToPack(state, action);
    case CLEAR_GIFS:
      return clear(state, action.section);
    default:
      return state;
  }
}

type StoredIds = { id: string }[];

interface StoredGifs {
  gifMap?: Record<string, Gif>;
  sections?: Record<string, Omit<GifSection, 'gifIds'> & { gifIds?: StoredIds }>;
  stickerMap?: Record<string, TrendingSticker>;
  stickerPacks?: Record<string, Omit<StickerPack, 'stickerIds'> & { stickerIds?: StoredIds }>;
}

/** Removes records that no list contains any more. Otherwise the storage would grow with every refresh. */
function keepListed<Item>(records: Map<string, Item>, lists: readonly (Ids | undefined)[]): Record<string, Item> {
  // A record stays if at least one list has its ID. Packs without a list are skipped.
  return records.filter((_, id) => lists.some((ids) => ids?.has(id))).toObject();
}

/**
 * Lists are stored as arrays to keep their order: a plain object would move keys that look like
 * integers to the front.
 */
export function toJs({ gifMap, sections, stickerMap, stickerPacks }: GiphyState): StoredGifs {
  return {
    gifMap: keepListed(
      gifMap,
      Array.from(sections.values(), ({ gifIds }) => gifIds),
    ),
    sections: sections.map((section) => ({ ...section, gifIds: section.gifIds.toList().toArray() })).toObject(),
    stickerMap: keepListed(
      stickerMap,
      Array.from(stickerPacks.values(), ({ stickerIds }) => stickerIds),
    ),
    stickerPacks: stickerPacks.map((pack) => ({ ...pack, stickerIds: pack.stickerIds?.toList().toArray() })).toObject(),
  };
}

/**
 * Any part missing in storage becomes an empty map. A section always gets a list, even an empty
 * one, whereas a pack stored without a list stays without it, as `StickerPack` allows.
 */
export function fromJs({ gifMap = {}, sections = {}, stickerMap = {}, stickerPacks = {} }: StoredGifs): GiphyState {
  return {
    gifMap: Map(Object.entries(gifMap)),
    sections: Map(Object.entries(sections)).map((section) => ({ ...section, gifIds: listIds(section.gifIds ?? []) })),
    stickerMap: Map(Object.entries(stickerMap)),
    stickerPacks: Map(Object.entries(stickerPacks)).map(({ stickerIds, ...pack }) =>
      stickerIds ? { ...pack, stickerIds: listIds(stickerIds) } : pack,
    ),
  };
}
