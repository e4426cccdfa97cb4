/*
 * Keeps the searches, visited people, bookmarks and opened links of the user. An action goes
 * through `reduce`, which returns only the changed fields, and `historyStateReducer` merges them
 * into the state. The ordered histories share `add`, which keeps each key once with the newest at
 * the end; searches are an unordered map with a limit applied only on trimming. `toJs` and
 * `fromJs` convert the state for storage, and the order is rebuilt from the update times.
 */
import { orderBy, sortBy } from 'es-toolkit';
import { Map, OrderedMap } from 'immutable';
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';

/** A searched text, or a person opened from the results. */
export type SearchHistoryEntry = {
  /** For a person it is their own id, so that each is listed only once. */
  id: string;
  /**
   * For a person opened again this is the latest time, because `addSearch` replaces the whole
   * entry.
   */
  createdTimeMs: number;
} & ({ type: 'search'; payload: { text: string } } | { type: 'user'; payload: { contactId: string } });

/**
 * The conditional type is applied to each member of the union separately, so `type` stays tied to
 * its own payload. A plain `Omit` on the union would lose that link. `id` is optional because
 * `addSearch` can make one from the time.
 */
type NewSearchEntry<Entry = SearchHistoryEntry> = Entry extends SearchHistoryEntry
  ? Omit<Entry, 'id' | 'createdTimeMs'> & { id?: string }
  : never;

interface Times {
  /** Time of the first visit. */
  createdTimeMs: number;
  /** Time of the latest visit. */
  updateTimeMs: number;
}

export interface HistoryEntry extends Times {
  id: string;
}

export interface LinkEntry extends Times {
  link: string;
}

/** What the user has searched for, opened and bookmarked. Ordered lists end with the newest entry. */
export interface HistoryState {
  /**
   * Has no order of its own; whoever needs one has to sort by `createdTimeMs`.
   */
  searchHistory: Map<string, SearchHistoryEntry>;
  bookmarkedFeeds: OrderedMap<string, HistoryEntry>;
  userPageHistory: OrderedMap<string, HistoryEntry>;
  linkHistory: OrderedMap<string, LinkEntry>;
  mediaHistory: OrderedMap<string, HistoryEntry>;
}

/**
 * The reducer receives the actions of the whole store, so these strings must differ from the types
 * used elsewhere.
 */
export const ADD_USER_PAGE_ENTRY = 'HISTORY_ACTIONS/ADD_USER_PAGE_ENTRY';
export const REMOVE_USER_PAGE_ENTRY = 'HISTORY_ACTIONS/REMOVE_USER_PAGE_ENTRY';
export const ADD_FEED_BOOKMARK = 'HISTORY_ACTIONS/ADD_FEED_BOOKMARK';
export const REMOVE_FEED_BOOKMARK = 'HISTORY_ACTIONS/REMOVE_FEED_BOOKMARK';
export const ADD_LINK_ENTRY = 'HISTORY_ACTIONS/ADD_LINK_ENTRY';
export const REMOVE_LINK_ENTRY = 'HISTORY_ACTIONS/REMOVE_LINK_ENTRY';
export const ADD_SEARCH_ENTRY = 'HISTORY_ACTIONS/ADD_SEARCH_ENTRY';
export const REMOVE_SEARCH_ENTRY = 'HISTORY_ACTIONS/REMOVE_SEARCH_ENTRY';

interface IdField {
  id: string;
}

interface LinkField {
  link: string;
}

export type HistoryAction =
  | ({ type: typeof ADD_USER_PAGE_ENTRY | typeof REMOVE_USER_PAGE_ENTRY } & IdField)
  | ({ type: typeof ADD_FEED_BOOKMARK | typeof REMOVE_FEED_BOOKMARK } & IdField)
  | ({ type: typeof ADD_LINK_ENTRY | typeof REMOVE_LINK_ENTRY } & LinkField)
  | { type: typeof ADD_SEARCH_ENTRY; searchEntry?: NewSearchEntry }
  | { type: typeof REMOVE_SEARCH_ENTRY; searchHistoryId: string };

export const addUserPageEntry = ({ id }: IdField): HistoryAction => ({ type: ADD_USER_PAGE_ENTRY, id });
export const removeUserPageEntry = ({ id }: IdField): HistoryAction => ({ type: REMOVE_USER_PAGE_ENTRY, id });
export const addFeedBookmark = ({ id }: IdField): HistoryAction => ({ type: ADD_FEED_BOOKMARK, id });
export const removeFeedBookmark = ({ id }: IdField): HistoryAction => ({ type: REMOVE_FEED_BOOKMARK, id });
export const addLinkEntry = ({ link }: LinkField): HistoryAction => ({ type: ADD_LINK_ENTRY, link });
export const removeLinkEntry = ({ link }: LinkField): HistoryAction => ({ type: REMOVE_LINK_ENTRY, link });

/**
 * Without an entry the action leaves the searches as they are.
 */
export function addSearchHistory(searchEntry?: NewSearchEntry): HistoryAction {
  return { type: ADD_SEARCH_ENTRY, searchEntry };
}

export function removeSearchHistory(searchHistoryId: string): HistoryAction {
  return { type: REMOVE_SEARCH_ENTRY, searchHistoryId };
}

const initialState: HistoryState = {
  searchHistory: Map(),
  bookmarkedFeeds: OrderedMap(),
  userPageHistory: OrderedMap(),
  linkHistory: OrderedMap(),
  mediaHistory: OrderedMap(),
};

/** Adds the entry at the end, or moves it there. */
function add<Entry extends Times>(
  entries: OrderedMap<string, Entry>,
  key: string,
  name: Omit<Entry, keyof Times>,
): OrderedMap<string, Entry> {
  // An empty key names nothing that could be opened or removed, so the entries are returned
  // unchanged.
  if (!key) return entries;
  const now = currentTime();
  // A known entry keeps the time of its first visit. The cast is needed because `updateTimeMs` is
  // still missing from a new entry; the next statement sets it.
  const held = entries.get(key) ?? ({ ...name, createdTimeMs: now } as Entry);
  // Setting an existing key in an OrderedMap keeps its old position, so it is deleted first. With
  // a, b, c held, adding a gives b, c, a.
  return entries.delete(key).set(key, { ...held, updateTimeMs: now });
}

function addSearch(searches: HistoryState['searchHistory'], entry?: NewSearchEntry): HistoryState['searchHistory'] {
  if (!entry) return searches;
  const createdTimeMs = currentTime();
  // A text searched at 1002 gets the id "1002", so the same text searched later becomes an entry
  // of its own. `||` also replaces an empty id.
  const id = entry.id || String(createdTimeMs);
  return searches.set(id, { ...entry, id, createdTimeMs });
}

/**
 * More entries can gather while the app runs, as only `trim` applies this limit.
 */
const MOST_SEARCHES = 200;

function trim(searches: HistoryState['searchHistory']): HistoryState['searchHistory'] {
  if (searches.size <= MOST_SEARCHES) return searches;
  // Sorts pairs of key and entry, newest first, and keeps the first 200; with 201 searches the
  // oldest one goes. An entry without a time counts as 0 and is thus among the first to be
  // dropped.
  const latest = orderBy([...searches], [([, { createdTimeMs = 0 }]) => createdTimeMs], ['desc']);
  return Map(latest.slice(0, MOST_SEARCHES));
}

/**
 * Returns just the fields that an action replaces. For an action that is not handled here it
 * returns `state` itself, which the caller recognizes by identity.
 */
function reduce(state: HistoryState, action: StoreAction): Partial<HistoryState> {
  const { searchHistory, bookmarkedFeeds, userPageHistory, linkHistory } = state;
  switch (action.type) {
    case ADD_USER_PAGE_ENTRY:
      return { userPageHistory: add(userPageHistory, action.id, { id: action.id }) };
    case REMOVE_USER_PAGE_ENTRY:
      return { userPageHistory: userPageHistory.delete(action.id) };
    case ADD_FEED_BOOKMARK:
      return { bookmarkedFeeds: add(bookmarkedFeeds, action.id, { id: action.id }) };
    case REMOVE_FEED_BOOKMARK:
      return { bookmarkedFeeds: bookmarkedFeeds.delete(action.id) };
    case ADD_LINK_ENTRY:
      return { linkHistory: add(linkHistory, action.link, { link: action.link }) };
    case REMOVE_LINK_ENTRY:
      return { linkHistory: linkHistory.delete(action.link) };
    case ADD_SEARCH_ENTRY:
      return { searchHistory: addSearch(searchHistory, action.searchEntry) };
    case REMOVE_SEARCH_ENTRY:
      return { searchHistory: searchHistory.delete(action.searchHistoryId) };
    case TRIM_PERSISTED_DATA:
      return { searchHistory: trim(searchHistory) };
    default:
      return state;
  }
}

export function historyStateReducer(state = initialState, action: StoreAction): HistoryState {
  const changes = reduce(state, action);
  // Returning the same object tells the store's readers that nothing changed, which is the case
  // for actions of other parts of the app.
  return changes === state ? state : change(state, changes);
}

/**
 * Plain objects do not preserve the order of the maps: JavaScript lists keys that look like whole
 * numbers first, in ascending order. `fromJs` therefore sorts by time and does not rely on the
 * stored order.
 */
export const toJs = (state: HistoryState) =>
  toEntries({
    searchHistory: state.searchHistory.toObject(),
    bookmarkedFeeds: state.bookmarkedFeeds.toObject(),
    userPageHistory: state.userPageHistory.toObject(),
    linkHistory: state.linkHistory.toObject(),
    mediaHistory: state.mediaHistory.toObject(),
  });

/**
 * Ascending by latest visit, so the newest entry ends up last, as `add` expects. Times of 1004 for
 * a, 1002 for b and 1003 for c give b, c, a. A history missing from the stored data becomes an
 * empty map.
 */
const order = <Entry extends Times>(entries: Record<string, Entry> = {}): OrderedMap<string, Entry> =>
  OrderedMap(sortBy(Object.entries(entries), [([, { updateTimeMs }]) => updateTimeMs]));

/**
 * The type arguments have no effect at run time; the separate calls only give each field its own
 * type of entry.
 */
export function fromJs(stored: object): HistoryState {
  // The default is needed because `Object.entries` throws on undefined.
  const { searchHistory = {} } = fromEntries<SearchHistoryEntry>(stored);
  const { bookmarkedFeeds, userPageHistory, mediaHistory } = fromEntries<HistoryEntry>(stored);
  return {
    searchHistory: Map(Object.entries(searchHistory)),
    bookmarkedFeeds: order(bookmarkedFeeds),
    userPageHistory: order(userPageHistory),
    linkHistory: order(fromEntries<LinkEntry>(stored).linkHistory),
    mediaHistory: order(mediaHistory),
  };
}
