/*
 * Checks which cards the home deck holds, in which order, and how it changes when the feed does.
 * Most tests start from settled inputs that call for no extra card and change only a few of them,
 * then compare the ids as one line of text. Tests of updates pass an earlier deck to the next
 * build, because its cards and index decide what may move.
 */
import { Map, Set } from 'immutable';
import { range } from 'es-toolkit';
import { beforeEach, expect, it, vi } from 'vitest';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { type DeckInputs, deriveDeck, EMPTY_DECK, type HomeDeck } from './deck';

const NOW = 1_800_000_000_000;
// The ages of the installation, the last post and the air reading are measured from this fixed
// time.
beforeEach(() => void vi.useFakeTimers({ now: NOW }));

/** P1 is the newest post. */
const feedOf = (...places: number[]) => ({
  feeds: Set(places.map((place) => `P${place}`)),
  postInfos: Map(places.map((place) => [`P${place}`, { id: `P${place}`, sortValue: 1000 - place }])),
});

/**
 * Gives P1 P2 P3 end-card: the air reading was just seen, nothing is left to ask for, and the
 * installation is an hour old, past the first period without a lead card.
 */
const SETTLED: DeckInputs = {
  ...feedOf(1, 2, 3),
  isSwipeTutorialDone: true,
  isKeyboardVisible: false,
  firstInstallTime: NOW - TIME_HOUR,
  hasPendingUpdate: false,
  hasNewPhotos: false,
  lastPostTime: 0,
  airSeenTime: NOW,
  isAuthenticated: true,
  isProfileComplete: true,
  areNotificationsAllowed: true,
  areContactsAllowed: true,
  isRatingDue: false,
  hasFriendSuggestions: false,
  areAdsEnabled: false,
};

const build = (changes: Partial<DeckInputs>, deck: HomeDeck = EMPTY_DECK) => deriveDeck(deck, { ...SETTLED, ...changes });
const idsOf = ({ cards }: HomeDeck) => cards.map(({ id }) => id).join(' ');

it('places the other cards between the posts', () => {
  const deck = build({
    ...feedOf(...range(1, 21)),
    airSeenTime: 0,
    areNotificationsAllowed: false,
    areContactsAllowed: false,
    isRatingDue: true,
    hasFriendSuggestions: true,
    areAdsEnabled: true,
  });
  // Positions follow the number of cards so far. P3 is the fifth, so admob-card:5 comes next; P5
  // is the eighth, which places the rating; P6 is the tenth, which places the suggestions. That
  // makes eleven cards, so there is no ad at ten, and P10 brings the next at 15. Contacts are not
  // asked for, since notifications already were.
  expect(idsOf(deck)).toBe(
    'air-visual-card P1 P2 notification-setting-card P3 admob-card:5 P4 P5 app-rating-card P6 friend-suggestion-card ' +
      'P7 P8 P9 P10 admob-card:15 P11 P12 P13 P14 admob-card:20 P15 P16 P17 P18 admob-card:25 P19 P20 end-card',
  );
});

it.each<[string, Partial<DeckInputs>, string]>([
  ['asks guests to sign in', { isAuthenticated: false }, 'P1 P2 login-card P3 end-card'],
  ['asks for a missing picture or name', { isProfileComplete: false }, 'P1 P2 account-info-card P3 end-card'],
  ['asks for contacts after notifications', { areContactsAllowed: false }, 'P1 P2 contact-setting-card P3 end-card'],
  ['offers an update first', { hasPendingUpdate: true, firstInstallTime: NOW }, 'updater-card P1 P2 P3 end-card'],
  ['has no other card first right after the installation', { airSeenTime: 0, firstInstallTime: NOW }, 'P1 P2 P3 end-card'],
  ['is empty without posts', feedOf(), ''],
  ['is empty before the feed is loaded', { feeds: undefined }, ''],
])('%s', (_, changes, ids) => expect(idsOf(build(changes))).toBe(ids));

it('keeps the cards that were passed, and adds new posts at the end', () => {
  // Index 3 is P3, so the air card, P1 and P2 count as passed.
  const deck = { ...build({ ...feedOf(1, 2, 3, 4, 6), areAdsEnabled: true, airSeenTime: 0 }), index: 3 };
  expect(idsOf(deck)).toBe('air-visual-card P1 P2 P3 P4 admob-card:5 P6 end-card');
  // P1 and P2 stay although the feed no longer has them, P3 because it still does. P4 and P6 go,
  // while the ad stays, since only content cards are checked against the feed.
  expect(idsOf(build(feedOf(3, 8, 9), deck))).toBe('air-visual-card P1 P2 P3 admob-card:5 P8 P9 end-card');
  // The card on screen is not yet passed, so P3 goes as well and the ad moves to index 3.
  expect(idsOf(build(feedOf(8, 9), deck))).toBe('air-visual-card P1 P2 admob-card:5 P8 P9 end-card');
});

it('changes nothing while the user swipes or types, and stays the same object without changes', () => {
  const deck = build({});
  // The same object, not just an equal one, so that a caller can tell by identity that nothing
  // changed.
  expect(build(feedOf(1, 2, 3), deck)).toBe(deck);
  const next = feedOf(0, 1, 2, 3);
  expect(build({ ...next, isTurning: true }, deck)).toBe(deck);
  expect(build({ ...next, isKeyboardVisible: true }, deck)).toBe(deck);
  // On the first card the deck is built anew, and the new first card P0 sets the changing flag.
  expect(build(next, deck)).toMatchObject({ changing: true, cards: [{ id: 'P0' }, {}, {}, {}, {}] });
  expect(deriveDeck({ ...deck, index: 2 }, SETTLED)).toEqual({ ...deck, index: 2 });
});

it('shows the user’s own new post first, even before the swipe guide is done', () => {
  const newcomer = { isSwipeTutorialDone: false };
  const deck = build(newcomer);
  const feed = feedOf(0, 1, 2, 3);
  // A newcomer's deck is not rebuilt, so another person's post goes to the end, even though it is
  // the newest.
  expect(idsOf(build({ ...newcomer, ...feed }, deck)), 'somebody else’s').toBe('P1 P2 P3 P0 end-card');
  // Each of these marks a post as the user's own news, even a progress of 0. The deck then starts
  // anew with P0, and without the changing flag.
  for (const fields of [{ progress: 0 }, { publishError: true }, { justPostTime: NOW }]) {
    const postInfos = feed.postInfos.set('P0', { id: 'P0', sortValue: 1000, ...fields });
    const shown = build({ ...newcomer, ...feed, postInfos }, deck);
    expect([idsOf(shown), shown.changing]).toEqual(['P0 P1 P2 P3 end-card', false]);
  }
});

it('removes a post that was dropped at the start, also before the swipe guide is done', () => {
  const newcomer = { isSwipeTutorialDone: false };
  const { feeds, postInfos } = feedOf(1, 2, 3);
  // P1 leaves postInfos but is still listed in feeds, so the deck has to look in both. The card is
  // at index 0 and not yet passed, so it can be removed without a rebuild.
  expect(idsOf(build({ ...newcomer, feeds, postInfos: postInfos.delete('P1') }, build(newcomer)))).toBe('P2 P3 end-card');
});
