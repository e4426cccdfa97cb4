/*
 * Turns the store's state into a deck of cards and shows it in a CardPager, with the post button
 * and the guides on top. Each render derives the deck from the previous one and the current
 * inputs. When a card comes to rest, the pager reports it to `settle`, which stores its index in
 * the deck and tells the store. A refresh marks the deck as changing, which replaces the pager
 * with a spinner until a timer clears the mark.
 */
import { type Ref, Suspense, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { shallowEqual, useDispatch, useSelector, useStore } from 'react-redux';
import { FailureBoundary } from 'common-components/indicators/FailureBoundary';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { CoveredCorner } from 'common-components/media/CoveredCorner';
import { OnlineNotifier } from 'common-components/people/OnlineNotifier';
import { WHITE_90 } from 'common-components/theme/colors';
import {
  FLOATING_BUTTON_GAP,
  FLOATING_BUTTON_SIZE,
  FLOATING_BUTTON_SPACE,
  MARGIN_H,
  MARGIN_H_MEDIUM,
} from 'common-components/theme/dimensions';
import { FULL_FLEX } from 'common-components/theme/styles';
import { currentTime } from 'platform/clock';
import { useAnyKeyboard } from 'platform/keyboard';
import { CoveredEnd } from 'platform/lists';
import { lazyPart } from 'platform/scripts';
import { getAdMobBannerUnitId, isAdMobEnable } from 'zelto-app-base/ads/ads';
import { selectAirVisualLastSeenTime } from 'zelto-app-base/airQuality/selectors';
import { seenAirVisual } from 'zelto-app-base/airQuality/state';
import { selectCameraRollNewPhotos } from 'zelto-app-base/cameraRoll/selectors';
import { loadPosts, loadNextPosts } from 'zelto-app-base/feed/operations';
import { hasLoadFailed, selectPages, withUnpublished } from 'zelto-app-base/feed/selectors';
import { HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { setActivePlayer } from 'zelto-app-base/media/operations';
import { AIR_VISUAL_DISPLAY_INTERVAL } from 'zelto-app-base/model/appConstants';
import { isBeingPublished } from 'zelto-app-base/model/posts';
import { rememberLast } from 'zelto-app-base/model/remember';
import { selectContactPermission, selectNotificationPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNAVAILABLE } from 'zelto-app-base/permissions/state';
import { selectLastPostTime, selectPostInfos, selectUnpublished } from 'zelto-app-base/posts/selectors';
import { isLogin, selectToken } from 'zelto-app-base/session/selectors';
import { isKeyboardVisible, selectInstalledTime, shouldRateApp } from 'zelto-app-base/shell/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { isDoneCoupleFriendTabButtonGuide, isDoneSwipeCardTutorial } from 'zelto-app-base/tutorials/selectors';
import { hasPendingUpdate } from 'zelto-app-base/updater/selectors';
import { CardPager, type CardPagerHandle } from './CardPager';
import { CARD_TYPE_FEED, type DeckInputs, deriveDeck, EMPTY_DECK, type HomeCard } from './deck';
import { isHomeRefreshDue } from './deckHandle';
import { changePage, loadHomePagePosts, viewCard } from './operations';
import { PostButton } from './PostButton';
import { useFirstSight } from './useFirstSight';

export interface HomeCardsHandle {
  /**
   * Scrolls to a card. If the first card is requested while it is shown, reloads the feed, except while a post is being
   * published: it is shown first anyway.
   */
  setTabIndex(index: number): void;
  /**
   * A swipe changes this only after the pager has reported the card on which it came to rest.
   */
  getIndex(): number;
  /** Called when the screen comes to the front. */
  resume(): void;
}

interface HomeCardsProps {
  componentId: string;
  /**
   * While this is false, the cards stay mounted, but settling on a card doesn't view it and no
   * guide is shown.
   */
  isInFront: boolean;
  ref?: Ref<HomeCardsHandle>;
}

/** Height of an empty comment bar. */
const BAR_HEIGHT = 47;

/** How long to show the spinner after the cards were replaced, in ms. */
const CHANGING_TIME = 500;

/**
 * The inputs are compared field by field, so the list must stay the same array while its sources
 * do; a new one each time would redraw the cards after every store change.
 */
const listHomePosts = rememberLast(withUnpublished);

/**
 * Reduces the state to what the deck depends on. Lists of which only the presence matters become
 * booleans: going from 3 new photos to 4 leaves `hasNewPhotos` true and causes no redraw.
 * `isTurning` is left out because it is state of the component, not of the store.
 */
function selectInputs(state: RootState): Omit<DeckInputs, 'isTurning'> {
  return {
    feeds: listHomePosts(selectPages(state)?.get(HOME_PAGE_ID)?.feeds, selectUnpublished(state)),
    postInfos: selectPostInfos(state),
    isSwipeTutorialDone: isDoneSwipeCardTutorial(state),
    isKeyboardVisible: isKeyboardVisible(state),
    firstInstallTime: selectInstalledTime(state),
    hasPendingUpdate: hasPendingUpdate(state),
    hasNewPhotos: Boolean(selectCameraRollNewPhotos(state)?.length),
    lastPostTime: selectLastPostTime(state),
    airSeenTime: selectAirVisualLastSeenTime(state),
    isAuthenticated: isLogin(state),
    isProfileComplete: Boolean(state.authenState.avatarInfo && state.authenState.nameInfo),
    // browsers without this permission must not be asked for it
    areContactsAllowed: [PERMISSION_AUTHORIZED, PERMISSION_UNAVAILABLE].includes(selectContactPermission(state)),
    hasFriendSuggestions: !state.contactState.friendSuggestionIds.isEmpty(),
    areNotificationsAllowed: [PERMISSION_AUTHORIZED, PERMISSION_UNAVAILABLE].includes(selectNotificationPermission(state)),
    isRatingDue: shouldRateApp(state),
    // without an ad unit the ad cards would be empty
    areAdsEnabled: isAdMobEnable() && Boolean(getAdMobBannerUnitId()),
  };
}

/**
 * Rendered in a Suspense without a fallback, so nothing covers the cards while the guide's code
 * loads.
 */
const SwipeGuide = lazyPart(() => import('./SwipeGuide').then((module) => module.SwipeGuide));

const RoomsGuide = lazyPart(() => import('./RoomsGuide').then((module) => module.RoomsGuide));

const LoginCard = lazyPart(() => import('zelto-app-base/login/LoginCard').then((module) => module.LoginCard));

/** By then, a user who is signed in without a question has a session, in ms. */
const SILENT_SIGN_IN = 3000;

/** After a session has expired, nothing loads until the user signs in again. */
function LoginIfNeeded() {
  const [isNeeded, setNeeded] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setNeeded(true), SILENT_SIGN_IN);
    // If a session arrives in time, this component is replaced and the login card must not follow.
    return () => clearTimeout(timer);
  }, []);
  // Used both for the wait and while the login card's code loads, so the change from one to the
  // other isn't visible.
  const indicator = <LoadingIndicator type="primary" />;
  return isNeeded ? (
    <Suspense fallback={indicator}>
      <LoginCard />
    </Suspense>
  ) : (
    indicator
  );
}

/** By this card the reader knows how the cards work. */
const ROOMS_GUIDE_INDEX = 5;

/** The cards of the home feed, without the handling of the screen's life cycle. */
export function HomeCards({ componentId, isInFront, ref }: HomeCardsProps) {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<RootState>();
  const inputs = useSelector(selectInputs, shallowEqual);
  // A page that doesn't exist yet counts as loading, so the first render shows a spinner and not
  // an empty pager.
  const isLoading = useSelector((state: RootState) => selectPages(state)?.get(HOME_PAGE_ID)?.loading ?? true);
  const hasFailed = useSelector((state: RootState) => hasLoadFailed(selectPages(state)?.get(HOME_PAGE_ID)));
  const hasSession = useSelector((state: RootState) => selectToken(state) !== null);
  const isRoomsGuideDone = useSelector(isDoneCoupleFriendTabButtonGuide);
  /** The guides would cover the card, so they wait while the user is writing. */
  const isWriting = useAnyKeyboard();
  const pager = useRef<CardPagerHandle>(null);
  // Set by the pager and passed to `deriveDeck`, so that the deck is derived with the knowledge of
  // whether cards are moving.
  const [isTurning, setTurning] = useState(false);
  const [deck, setDeck] = useState(EMPTY_DECK);
  const current = deriveDeck(deck, { ...inputs, isTurning });
  // Setting state while rendering makes React render again at once, before the children see the
  // old deck. This ends only because `deriveDeck` returns the same object when nothing has
  // changed; a new object each time would loop.
  if (current !== deck) setDeck(current);
  const { cards, index, changing } = current;
  const [barHeights, setBarHeights] = useState<Record<string, number>>({});
  const shownCard = cards[index];
  // A post card that hasn't reported a height yet counts as 47 high, and a card of another type as
  // 0. The post button is placed above this height.
  const barHeight = shownCard?.type === CARD_TYPE_FEED ? (barHeights[shownCard.id] ?? BAR_HEIGHT) : 0;

  // Ends the spinner. Each change of the deck starts the time again: if the deck changes after 400
  // ms, the spinner goes 900 ms after it appeared.
  useEffect(() => {
    if (!deck.changing) return undefined;
    const timer = setTimeout(() => setDeck((shown) => ({ ...shown, changing: false })), CHANGING_TIME);
    return () => clearTimeout(timer);
    // `changing` alone may stay true, if the first card changes again just when the time is over
  }, [deck]);

  useFirstSight(() => {
    if (!isInFront || inputs.isKeyboardVisible) return undefined;
    // Starts from the empty deck, so this is the card that a fresh deck would put first, whatever
    // the reader has swiped to.
    return deriveDeck(EMPTY_DECK, inputs).cards[0]?.id;
  });

  // Shows the spinner first, then loads. The load isn't awaited: the timer above, not the end of
  // the request, clears `changing`.
  function refresh() {
    setDeck((shown) => ({ ...shown, changing: true }));
    void dispatch(loadHomePagePosts());
  }

  // Has no dependency list, so the handle is renewed with each render and its methods see the
  // current `index` and `cards`.
  useImperativeHandle(ref, () => ({
    setTabIndex(target) {
      // From card 3, a request for card 0 scrolls there and reloads only if a refresh is due. At
      // card 0, the same request reloads without asking whether one is due.
      if (target !== index) {
        dispatch(setActivePlayer());
        pager.current?.scrollToIndex(target);
        if (target <= 0 && isHomeRefreshDue()) refresh();
      } else if (target <= 0 && !selectUnpublished(getState()).some(isBeingPublished)) {
        refresh();
      }
    },
    getIndex: () => index,
    resume() {
      // Makes up for `settle`, which doesn't view a card while another screen is in front. An
      // empty deck has no card to view.
      if (cards[index]) dispatch(viewCard(cards[index]));
      if (index <= 0 && isHomeRefreshDue()) refresh();
    },
  }));

  function settle(place: number, card: HomeCard) {
    // Returning the same object for an unchanged index avoids a redraw and doesn't restart the
    // spinner's timer.
    setDeck((shown) => (shown.index === place ? shown : { ...shown, index: place }));
    // Only a move to a card after the first one counts. A report for the same place, as when a
    // removed card is replaced, doesn't.
    if (place > 0 && place !== index && currentTime() - inputs.airSeenTime >= AIR_VISUAL_DISPLAY_INTERVAL) {
      dispatch(seenAirVisual());
    }
    // viewing a card may start its video, which must not happen while another screen is in front
    if (isInFront) dispatch(viewCard(card));
    dispatch(changePage(place, card.id));
  }

  // `changing` hides even existing cards, while ordinary loading shows the spinner only if there
  // are none. A reload in the background therefore leaves the reader's card in place.
  if (changing || (isLoading && !cards.length)) return hasSession ? <LoadingIndicator type="primary" /> : <LoginIfNeeded />;
  // With cards at hand, a failed load isn't shown here and the cards stay.
  if (hasFailed && !cards.length) {
    return <LoadFailure load={() => dispatch(loadPosts({ refreshed: true }))} style={FULL_FLEX} />;
  }
  return (
    <View style={FULL_FLEX}>
      <CoveredCorner value={FLOATING_BUTTON_SIZE + MARGIN_H}>
        <CoveredEnd value={FLOATING_BUTTON_SPACE}>
          <CardPager
            ref={pager}
            data={cards}
            active={isInFront}
            componentId={componentId}
            onChangeIndex={settle}
            onSwipeStart={(left) => {
              // Stops the player as soon as the card is left, without waiting for the next one to
              // settle. Behind another screen the player isn't touched.
              if (isInFront) dispatch(setActivePlayer());
              dispatch(changePage(left));
            }}
            onTurning={setTurning}
            onEndReached={() => void dispatch(loadNextPosts())}
            onBarHeightChange={(id, height) => setBarHeights((held) => ({ ...held, [id]: height }))}
          />
        </CoveredEnd>
      </CoveredCorner>
      <OnlineNotifier style={styles.ticker} />
      <PostButton style={[styles.postButton, { bottom: barHeight + FLOATING_BUTTON_GAP }]} />
      {isInFront && cards.length && !inputs.isSwipeTutorialDone && !isWriting ? (
        <Suspense>
          <SwipeGuide index={index} onTurn={(target, animated) => pager.current?.scrollToIndex(target, animated)} />
        </Suspense>
      ) : null}
      {isInFront && index >= ROOMS_GUIDE_INDEX && !isRoomsGuideDone && inputs.isSwipeTutorialDone && !isWriting ? (
        <FailureBoundary of={index} fallback={null}>
          <Suspense>
            <RoomsGuide />
          </Suspense>
        </FailureBoundary>
      ) : null}
    </View>
  );
}

/**
 * The bottom of `postButton` is set while rendering, because it depends on the comment bar of the
 * shown card.
 */
const styles = StyleSheet.create({
  ticker: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: WHITE_90 },
  postButton: { position: 'absolute', right: MARGIN_H_MEDIUM },
});
