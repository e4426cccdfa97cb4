import type { Map, Set } from 'immutable';
import { currentTime } from 'platform/clock';
import {
  __SUGGEST_POST_PHOTO_ENABLE__,
  AIR_VISUAL_DISPLAY_INTERVAL,
  SUGGEST_NEW_POST_INTERVAL,
  UNLOCK_TIME_AFTER_INSTALL_INTERVAL,
} from 'zelto-app-base/model/appConstants';
import type { PostInfo } from 'zelto-app-base/model/records';
import { isOwnNews, sortFeeds } from 'zelto-app-base/model/sorting';
import { __SHOW_AIR_VISUAL__, __TEST_NEW_PHOTOS__ } from 'zelto-app-base/model/testFlags';

export const CARD_TYPE_UPDATER = 'updater-card';
export const CARD_TYPE_NEW_PHOTOS = 'new-photos-card';
export const CARD_TYPE_AIR_VISUAL = 'air-visual-card';
export const CARD_TYPE_FEED = 'feed-card';
export const CARD_TYPE_ACCOUNT_INFO = 'account-info-card';
export const CARD_TYPE_NOTIFICATION_SETTING = 'notification-setting-card';
export const CARD_TYPE_CONTACT_SETTING = 'contact-setting-card';
export const CARD_TYPE_LOGIN = 'login-card';
export const CARD_TYPE_FRIEND_SUGGESTION = 'friend-suggestion-card';
export const CARD_TYPE_APP_RATING = 'app-rating-card';
export const CARD_TYPE_ADMOB = 'admob-card';
export const CARD_TYPE_END = 'end-card';

export type HomeCardType =
  | typeof CARD_TYPE_UPDATER
  | typeof CARD_TYPE_NEW_PHOTOS
  | typeof CARD_TYPE_AIR_VISUAL
  | typeof CARD_TYPE_FEED
  | typeof CARD_TYPE_ACCOUNT_INFO
  | typeof CARD_TYPE_NOTIFICATION_SETTING
  | typeof CARD_TYPE_CONTACT_SETTING
  | typeof CARD_TYPE_LOGIN
  | typeof CARD_TYPE_FRIEND_SUGGESTION
  | typeof CARD_TYPE_APP_RATING
  | typeof CARD_TYPE_ADMOB
  | typeof CARD_TYPE_END;

export interface HomeCard {
  /** The id of the post. Other cards use their type, and ads also their original position. */
  id: string;
  type: HomeCardType;
}

const CONTENT_CARDS: ReadonlySet<HomeCardType> = new globalThis.Set([
  CARD_TYPE_UPDATER,
  CARD_TYPE_NEW_PHOTOS,
  CARD_TYPE_FEED,
  CARD_TYPE_END,
]);

/** Whether the card shows content by other people. */
export const isContentCard = (type?: HomeCardType): boolean => type !== undefined && CONTENT_CARDS.has(type);

const RATING_PLACE = 8;
const SUGGESTION_PLACE = 10;
const SUGGESTION_STEP = 50;
const AD_STEP = 5;

export interface HomeDeck {
  /** Ends with the end card, unless the deck is empty. */
  cards: readonly HomeCard[];
  /** Index of the card on screen. */
  index: number;
  /** Whether to show the deck from the start, because its first card has changed. */
  changing: boolean;
}

export const EMPTY_DECK: HomeDeck = { cards: [], index: 0, changing: false };

/** Everything that determines the cards. */
export interface DeckInputs {
  feeds?: Set<string> | null;
  postInfos?: Map<string, PostInfo> | null;
  /** Whether the cards are moving. Changes then wait. */
  isTurning?: boolean;
  isSwipeTutorialDone: boolean;
  isKeyboardVisible: boolean;
  firstInstallTime: number;
  hasPendingUpdate: boolean;
  hasNewPhotos: boolean;
  lastPostTime: number;
  airSeenTime: number;
  isAuthenticated: boolean;
  isProfileComplete: boolean;
  areNotificationsAllowed: boolean;
  areContactsAllowed: boolean;
  isRatingDue: boolean;
  hasFriendSuggestions: boolean;
  areAdsEnabled: boolean;
}

const single = (type: HomeCardType): HomeCard => ({ id: type, type });
const END_CARD = single(CARD_TYPE_END);

/** The card to show before the posts, if any. */
function findLeadCard(inputs: DeckInputs, now: number): HomeCardType | undefined {
  if (inputs.hasPendingUpdate) return CARD_TYPE_UPDATER;
  if (now - inputs.firstInstallTime < UNLOCK_TIME_AFTER_INSTALL_INTERVAL) return undefined;
  const isPostDue = inputs.lastPostTime > 0 && now - inputs.lastPostTime >= SUGGEST_NEW_POST_INTERVAL;
  if (__SUGGEST_POST_PHOTO_ENABLE__ && inputs.hasNewPhotos && (__TEST_NEW_PHOTOS__ || isPostDue)) return CARD_TYPE_NEW_PHOTOS;
  if (__SHOW_AIR_VISUAL__ || now - inputs.airSeenTime >= AIR_VISUAL_DISPLAY_INTERVAL) return CARD_TYPE_AIR_VISUAL;
  return undefined;
}

/** Adds posts, with other cards between them. */
function addPosts(held: readonly HomeCard[], posts: readonly PostInfo[], inputs: DeckInputs): HomeCard[] {
  const cards = [...held];
  const ids = new globalThis.Set(cards.map(({ id }) => id));
  function add(card: HomeCard): boolean {
    if (ids.has(card.id)) return false;
    ids.add(card.id);
    cards.push(card);
    return true;
  }

  posts.forEach(({ id }, place) => {
    add({ id, type: CARD_TYPE_FEED });
    if (place === 1 && inputs.isAuthenticated) {
      if (!inputs.isProfileComplete) add(single(CARD_TYPE_ACCOUNT_INFO));
      const isAsked = !inputs.areNotificationsAllowed && add(single(CARD_TYPE_NOTIFICATION_SETTING));
      if (!isAsked && !inputs.areContactsAllowed) add(single(CARD_TYPE_CONTACT_SETTING));
    } else if (place === 1) {
      add(single(CARD_TYPE_LOGIN));
    }
    if (inputs.isRatingDue && cards.length === RATING_PLACE) add(single(CARD_TYPE_APP_RATING));
    const isSuggestionPlace = cards.length === SUGGESTION_PLACE || cards.length % SUGGESTION_STEP === 0;
    if (inputs.hasFriendSuggestions && isSuggestionPlace) add(single(CARD_TYPE_FRIEND_SUGGESTION));
    if (inputs.areAdsEnabled && cards.length % AD_STEP === 0) {
      add({ id: `${CARD_TYPE_ADMOB}:${cards.length}`, type: CARD_TYPE_ADMOB });
    }
  });
  return cards;
}

const isSame = (one: readonly HomeCard[], other: readonly HomeCard[]) =>
  one.length === other.length && one.every(({ id }, place) => id === other[place]!.id);

/** Whether the user has just written a post, which is then shown first. */
const hasOwnNews = (feeds: DeckInputs['feeds'], postInfos: DeckInputs['postInfos']) =>
  Boolean(feeds?.some((id) => isOwnNews(postInfos?.get(id))));

/**
 * Returns the updated deck, or the same object if nothing changed. On the first card the deck is built again from the
 * feed, unless the user has yet to learn how to swipe. Otherwise the cards that the user has passed stay in place,
 * removed posts disappear and new ones are added at the end.
 */
export function deriveDeck(deck: HomeDeck, inputs: DeckInputs): HomeDeck {
  const { feeds, postInfos } = inputs;
  const isAtStart = deck.index <= 0;
  if (inputs.isTurning || (isAtStart && inputs.isKeyboardVisible)) return deck;

  const startsAnew = isAtStart && (inputs.isSwipeTutorialDone || hasOwnNews(feeds, postInfos));
  if (!feeds || !postInfos) return startsAnew && deck.cards.length ? { ...deck, cards: [] } : deck;

  const before = deck.cards.filter(({ type }) => type !== CARD_TYPE_END);
  // a start drops posts that were deleted, but the feed still lists them
  const exists = (id: string) => feeds.has(id) && postInfos.has(id);
  const held = startsAnew ? [] : before.filter(({ id, type }, place) => place < deck.index || !isContentCard(type) || exists(id));
  const heldIds = new globalThis.Set(held.map(({ id }) => id));
  const newIds = feeds.filter((id) => !heldIds.has(id));
  if (newIds.isEmpty() && !startsAnew && held.length === before.length) return deck;

  let cards: HomeCard[] = [...held];
  if (!newIds.isEmpty()) {
    const lead = inputs.isSwipeTutorialDone && !held.length ? findLeadCard(inputs, currentTime()) : undefined;
    cards = addPosts(lead ? [single(lead)] : held, sortFeeds(newIds, postInfos), inputs);
  }
  const isEmpty = startsAnew && newIds.isEmpty();
  const all = isEmpty ? [] : [...cards, END_CARD];
  const first = before[0];
  const hasOtherFirst = Boolean(first && !isEmpty && all[0]!.id !== first.id);
  // the user's own new post appears without a spinner, and again when the service has given it its final id
  const changing = deck.changing || (hasOtherFirst && !isOwnNews(postInfos.get(all[0]!.id)));
  const index = cards.length ? Math.max(deck.index, 0) : 0;
  if (isSame(all, deck.cards)) return index === deck.index && changing === deck.changing ? deck : { ...deck, index, changing };
  return { cards: all, index, changing };
}
