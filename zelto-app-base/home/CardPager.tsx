import {
  type ComponentType,
  type Ref,
  Suspense,
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { FailureBoundary } from 'common-components/indicators/FailureBoundary';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { FeedCard } from 'common-components/posts/FeedCard';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FULL_FLEX, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { PagedList, type PagedListHandle } from 'platform/lists';
import { lazyPart } from 'platform/scripts';
import { commonLabels } from 'zelto-app-base/strings/common';
import {
  CARD_TYPE_ACCOUNT_INFO,
  CARD_TYPE_ADMOB,
  CARD_TYPE_AIR_VISUAL,
  CARD_TYPE_APP_RATING,
  CARD_TYPE_CONTACT_SETTING,
  CARD_TYPE_END,
  CARD_TYPE_FEED,
  CARD_TYPE_FRIEND_SUGGESTION,
  CARD_TYPE_LOGIN,
  CARD_TYPE_NEW_PHOTOS,
  CARD_TYPE_NOTIFICATION_SETTING,
  CARD_TYPE_UPDATER,
  type HomeCard,
  type HomeCardType,
} from './deck';

interface CardProps {
  id: string;
  style: StyleProp<ViewStyle>;
  /** Whether the screen is in front. */
  active: boolean;
  componentId: string;
  routeKey: string;
  /** Index of the card to show. */
  index: number;
}

/** Post cards are part of the first load of the app; all others are loaded when first shown. */
const CARDS: Record<Exclude<HomeCardType, typeof CARD_TYPE_FEED>, ComponentType<CardProps>> = {
  [CARD_TYPE_UPDATER]: lazyPart(() => import('./cards/UpdaterCard').then((module) => module.UpdaterCard)),
  [CARD_TYPE_NEW_PHOTOS]: lazyPart(() => import('./cards/NewPhotosCard').then((module) => module.NewPhotosCard)),
  [CARD_TYPE_AIR_VISUAL]: lazyPart(() => import('./cards/AirVisualCard').then((module) => module.AirVisualCard)),
  [CARD_TYPE_ACCOUNT_INFO]: lazyPart(() => import('./cards/AccountInfoCard').then((module) => module.AccountInfoCard)),
  [CARD_TYPE_NOTIFICATION_SETTING]: lazyPart(() =>
    import('./cards/NotificationSettingCard').then((module) => module.NotificationSettingCard),
  ),
  [CARD_TYPE_CONTACT_SETTING]: lazyPart(() => import('./cards/ContactSettingCard').then((module) => module.ContactSettingCard)),
  [CARD_TYPE_LOGIN]: lazyPart(() => import('./cards/LoginCardPage').then((module) => module.LoginCardPage)),
  [CARD_TYPE_FRIEND_SUGGESTION]: lazyPart(() =>
    import('./cards/FriendSuggestionCard').then((module) => module.FriendSuggestionCard),
  ),
  [CARD_TYPE_APP_RATING]: lazyPart(() => import('./cards/AppRatingCard').then((module) => module.AppRatingCard)),
  [CARD_TYPE_ADMOB]: lazyPart(() => import('./cards/AdMobCard').then((module) => module.AdMobCard)),
  [CARD_TYPE_END]: lazyPart(() => import('./cards/EndCard').then((module) => module.EndCard)),
};

export interface CardPagerHandle {
  scrollToIndex(index: number, animated?: boolean): void;
}

export interface CardPagerProps {
  data: readonly HomeCard[];
  active: boolean;
  componentId: string;
  /** Called when a card has stopped moving. */
  onChangeIndex(index: number, card: HomeCard): void;
  /** Called when the user starts to swipe to another card. */
  onSwipeStart(index: number): void;
  /** Called when the cards start or stop moving. */
  onTurning(isTurning: boolean): void;
  onEndReached(): void;
  /** Called when the height of a card's comment bar changes. */
  onBarHeightChange(id: string, height: number): void;
  ref?: Ref<CardPagerHandle>;
}

const SETTLING_TIME = 100;
const TOUCH_TIME = 300;
/** The share of a card that must be swiped away for it to count as left. */
const LEFT_SHARE = 0.25;

/** Shows one card at a time. The user swipes between them. */
export function CardPager(props: CardPagerProps) {
  const { data, active, componentId, onEndReached, ref } = props;
  const list = useRef<PagedListHandle>(null);
  /** Index of the resting card; undefined while the cards move. */
  const current = useRef<number>(undefined);
  const reported = useRef<HomeCard>(undefined);
  const report = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });
  useEffect(() => () => clearTimeout(report.current), []);
  const [editedId, setEditedId] = useState<string>();
  const ending = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(ending.current), []);

  /** Delayed, so that the touch that closes the keyboard doesn't also turn the page. */
  const edit = useCallback((id: string | undefined) => {
    clearTimeout(ending.current);
    if (id) setEditedId(id);
    else ending.current = setTimeout(() => setEditedId(undefined), TOUCH_TIME);
  }, []);

  function settle(index: number) {
    current.current = index;
    clearTimeout(report.current);
    report.current = setTimeout(() => {
      latest.current.onTurning(false);
      const card = latest.current.data[index];
      reported.current = card;
      if (card) latest.current.onChangeIndex(index, card);
    }, SETTLING_TIME);
  }

  /** When the current card was removed, reports the one that takes its place. */
  const findNext = useEffectEvent(() => {
    if (current.current === undefined || !reported.current) return;
    const index = Math.min(current.current, data.length - 1);
    if (data[index]?.id !== reported.current.id) settle(index);
  });
  useEffect(() => findNext(), [data]);

  function move(position: number) {
    const index = current.current;
    if (index === undefined) return;
    props.onTurning(true);
    if (Math.abs(position - index) < LEFT_SHARE) return;
    current.current = undefined;
    clearTimeout(report.current);
    props.onSwipeStart(index);
  }

  useImperativeHandle(ref, () => ({
    scrollToIndex: (index, animated = true) => list.current?.scrollToIndex({ index, animated }),
  }));

  /** Kept the same unless the look of the cards changes, so that other changes don't redraw them. */
  const renderCard = useCallback(
    (shown: HomeCard, index: number) => {
      const { id, type } = shown;
      const card = { id, active, componentId, routeKey: componentId, style: FULL_FLEX };
      const Card = type === CARD_TYPE_FEED ? undefined : CARDS[type];
      return (
        <FailureBoundary of={shown} fallback={<FailedCard />}>
          <Suspense fallback={<LoadingIndicator />}>
            {Card ? (
              <Card {...card} index={index} />
            ) : (
              <FeedCard
                {...card}
                keyboardDismissMode="none"
                dismissKeyboardOnTouch
                onToolbarHeightChange={(height) => latest.current.onBarHeightChange(id, height)}
                onEditing={() => edit(id)}
                onEndEditing={() => edit(undefined)}
              />
            )}
          </Suspense>
        </FailureBoundary>
      );
    },
    [active, componentId, edit],
  );

  // prevent swiping by accident while the user writes; check that the card still exists
  const isEditing = editedId !== undefined && data.some(({ id }) => id === editedId);
  return (
    <PagedList
      ref={list}
      data={data}
      keyOf={({ id }) => id}
      scrollEnabled={!isEditing}
      style={FULL_FLEX}
      renderItem={renderCard}
      onScroll={move}
      onSettled={settle}
      onEndReached={onEndReached}
    />
  );
}

function FailedCard() {
  return (
    <View style={FULL_FLEX_CENTER_ALL}>
      <Text style={styles.failed}>{commonLabels.contentNotFound}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ failed: { color: TEXT_BLACK_SECONDARY } });
