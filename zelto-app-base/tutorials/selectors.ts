/*
 * Answers whether a guide is finished, from the marks in the tutorial state. One factory makes a
 * selector for each guide name, and all of them read the marks through selectTutorials. A missing
 * state counts as not finished.
 */
import type { RootState } from 'zelto-app-base/store/types';
import {
  TUT_CHAT_CREATE_TOPIC_BUTTON_GUIDE,
  TUT_CHAT_SWIPE_ROOM,
  TUT_CHAT_SWIPE_TOPIC,
  TUT_COUPLE_FRIEND_AFTER_FIRST_LOVE_PRESS,
  TUT_COUPLE_FRIEND_AROUND_BUTTON_GUIDE,
  TUT_COUPLE_FRIEND_FILTER_GUIDE,
  TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE,
  TUT_COUPLE_FRIEND_USER_GUIDE,
  TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE,
  TUT_POST_BUTTON_GUIDE,
  TUT_ROOM_WARNING,
  TUT_STRANGER_CHAT_WARNING,
  TUT_SWIPE_CARD,
} from './state';

type State = RootState | null | undefined;

/**
 * Gives the marks themselves, for those without a selector below, such as TUT_SYNC_CONTACTS, or
 * when the stored time matters. Only the root state may be missing; once it exists, tutorialState
 * must exist too.
 */
export const selectTutorials = (state: State) => state?.tutorialState.tutorials ?? null;

/**
 * Reduces a mark to a boolean: true or a time such as Date.now() gives true, while false, 0 or no
 * mark at all gives false.
 */
const isDone = (tutorial: string) => (state: State) => Boolean(selectTutorials(state)?.[tutorial]);

export const isDoneSwipeCardTutorial = isDone(TUT_SWIPE_CARD);
export const isDoneCoupleFriendFistLovePress = isDone(TUT_COUPLE_FRIEND_AFTER_FIRST_LOVE_PRESS);
export const isDoneCoupleFriendUserGuide = isDone(TUT_COUPLE_FRIEND_USER_GUIDE);
export const isDoneCoupleFriendFilterGuide = isDone(TUT_COUPLE_FRIEND_FILTER_GUIDE);
export const isDoneCoupleFriendAroundButtonGuide = isDone(TUT_COUPLE_FRIEND_AROUND_BUTTON_GUIDE);
export const isDonePostButtonGuide = isDone(TUT_POST_BUTTON_GUIDE);
export const isDoneCoupleFriendTabButtonGuide = isDone(TUT_COUPLE_FRIEND_TAB_BUTTON_GUIDE);
export const isDoneCreateChatTopicButtonGuide = isDone(TUT_CHAT_CREATE_TOPIC_BUTTON_GUIDE);
export const isDoneCreateFeedTopicButtonGuide = isDone(TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE);
export const isDoneSwipeTopicGuide = isDone(TUT_CHAT_SWIPE_TOPIC);
export const isDoneSwipeRoomGuide = isDone(TUT_CHAT_SWIPE_ROOM);
export const isDoneStrangerChatWarning = isDone(TUT_STRANGER_CHAT_WARNING);
export const isDoneRoomWarning = isDone(TUT_ROOM_WARNING);
