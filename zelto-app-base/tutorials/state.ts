/*
 * Keeps one mark for each guide or reminder in a single record, keyed by the names below. A change
 * goes through changeTutorialState to the reducer, which replaces the mark under that name and
 * leaves the others. The conversions at the end pass the state to storage form and back.
 */
import { __TEST_TUTORIAL__ } from 'zelto-app-base/model/testFlags';
import type { StoreAction } from 'zelto-app-base/store/types';

// Guides that are shown once, and reminders that come back after a day.
export const TUT_SWIPE_CARD = 'TUT_SWIPE_CARD';
/**
 * The strings are also the keys of the stored marks. Changing one makes marks stored earlier
 * unreachable, so a finished guide would count as new.
 */
export const TUT_SWIPE_CONVERSATION_ROW = 'TUT_SWIPE_CONVERSATION_ROW';
export const TUT_COUPLE_FRIEND_AFTER_FIRST_LOVE_PRESS = 'TUT_COUPLE_FRIEND_AFTER_FIRST_LOVE_PRESS';
export const TUT_COUPLE_FRIEND_USER_GUIDE = 'TUT_COUPLE_FRIEND_USER_GUIDE';
export const TUT_COUPLE_FRIEND_FILTER_GUIDE = 'TUT_COUPLE_FRIEND_FILTER_GUIDE';
export const TUT_COUPLE_FRIEND_AROUND_BUTTON_GUIDE = 'TUT_COUPLE_FRIEND_AROUND_BUTTON_GUIDE';
export const TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE = 'TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE';
export const TUT_POST_BUTTON_GUIDE = 'TUT_POST_BUTTON_GUIDE';
export const TUT_CHAT_CREATE_TOPIC_BUTTON_GUIDE = 'TUT_CHAT_CREATE_TOPIC_BUTTON_GUIDE';
export const TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE = 'TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE';
export const TUT_CHAT_SWIPE_TOPIC = 'TUT_CHAT_SWIPE_TOPIC';
export const TUT_CHAT_SWIPE_ROOM = 'TUT_CHAT_SWIPE_ROOM';
export const TUT_STRANGER_CHAT_WARNING = 'TUT_STRANGER_CHAT_WARNING';
export const TUT_ROOM_WARNING = 'TUT_ROOM_WARNING';
export const TUT_TURN_ON_NOTIFICATION = 'TUT_TURN_ON_NOTIFICATION';
export const TUT_SYNC_CONTACTS = 'TUT_SYNC_CONTACTS';
/**
 * The video player names share the record with the guides, so they must differ from all the names
 * above.
 */
export const VIDEO_PLAYER_CONTROLS = 'VIDEO_PLAYER_CONTROLS';
export const VIDEO_PLAYER_FREE_DATA = 'VIDEO_PLAYER_FREE_DATA';

/** For a guide: whether it is finished. For a reminder: when it was last shown. */
type TutorialMark = boolean | number;

/**
 * A name that was never marked has no key, and reading it gives undefined.
 */
interface TutorialState {
  tutorials: Record<string, TutorialMark>;
}

export const CHANGE_TUTORIAL_STATE = 'TUTORIAL_ACTION/CHANGE_TUTORIAL_STATE';

export type TutorialAction = { type: typeof CHANGE_TUTORIAL_STATE; tutorial?: string; value: TutorialMark };

export function changeTutorialState(tutorial: string, value: TutorialMark): TutorialAction {
  return { type: CHANGE_TUTORIAL_STATE, tutorial, value };
}

const initialState: TutorialState = { tutorials: {} };

/** Finished guides are kept after signing out, so that the user doesn't see them again. */
export function tutorialStateReducer(state = initialState, action: StoreAction): TutorialState {
  // The record is copied, not changed in place, so comparing references shows the update. Marking
  // B with 5 in { A: true } gives { A: true, B: 5 }. An action without a name, or with an empty
  // one, returns the same state, as do other types.
  return action.type === CHANGE_TUTORIAL_STATE && action.tutorial
    ? { tutorials: { ...state.tutorials, [action.tutorial]: action.value } }
    : state;
}

export const toJs = (state: TutorialState) => state;

/**
 * With the test flag on, stored marks are dropped, so that each start begins with all guides
 * unfinished.
 */
export const fromJs = (stored: TutorialState) => (__TEST_TUTORIAL__ ? initialState : stored);
