/*
 * Remembers when each emoji was last used. Using one, and filling the initial list, both go
 * through `record`; `toJs` and `fromJs` carry the map to storage and back.
 */
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';

interface RecentEmoji {
  emoji: string;
  /** In ms since 1970. */
  lastUseTime: number;
}

interface EmojiState {
  /** Keyed by emoji; unsorted. */
  recents: Map<string, RecentEmoji>;
}

export const ADD_TO_RECENT = 'EMOJI_ACTIONS/ADD_TO_RECENT';

export type EmojiAction = { type: typeof ADD_TO_RECENT; emoji?: string };

export function addToRecent(emoji: string): EmojiAction {
  return { type: ADD_TO_RECENT, emoji };
}

/**
 * Setting an existing key replaces its record, so an emoji used again gets a new time and no
 * second entry.
 */
const record = (recents: EmojiState['recents'], emoji: string) => recents.set(emoji, { emoji, lastUseTime: currentTime() });

const FIRST_EMOJI = ['😃', '😀', '😁', '😛', '😝', '😆', '😭', '😔', '😘', '🇻🇳', '❤️', '💔', '👍'];

const initialState: EmojiState = { recents: FIRST_EMOJI.reduce(record, Map<string, RecentEmoji>()) };

/** Recently used emoji belong to the phone, so they survive signing out. */
export function emojiStateReducer(state = initialState, action: StoreAction): EmojiState {
  // A missing or empty emoji returns the same state.
  return action.type === ADD_TO_RECENT && action.emoji ? { recents: record(state.recents, action.emoji) } : state;
}

export const toJs = ({ recents }: EmojiState) => toEntries({ recents: recents.toObject() });

/**
 * Stored data without recents gives an empty map; the first emoji are not filled in again.
 */
export const fromJs = (stored: object): EmojiState => ({
  recents: Map(Object.entries(fromEntries<RecentEmoji>(stored).recents ?? {})),
});
