/*
 * Shows one waiting account at a time and loads the next one after each decision. The account
 * itself lives in the store, while the component keeps just the outcome of the last load. On
 * mount, `loadNext` fetches an account into the review map, from where `findAccountInReview` picks
 * it for the card. A decision goes the same way: it is stored, sent, and followed by `loadNext`.
 */
import { useCallback, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { TOP_BAR_ACCOUNT_REVIEW_HISTORY_BUTTON_ID } from 'zelto-app-base/model/screenNames';
import { isModerator } from 'zelto-app-base/moderation/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { adminBlockChatFeature, banMemberFromRooms } from 'zelto-app-base/rooms/bans';
import { store } from 'zelto-app-base/store/store';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AccountReviewCard } from './AccountReviewCard';
import { showAccountReviewHistoryModal } from './openers';
import { changeAccountReviewStatus, loadNextAccountReview } from './operations';
import { findAccountInReview, selectAccountReviewMap } from './selectors';

function AccountsToReview() {
  const dispatch = useDispatch<Dispatch>();
  // An account put back from the history turns up here through the store alone.
  // `loadNextAccountReview` then sends no request, as one is already waiting.
  const account = findAccountInReview(useSelector(selectAccountReviewMap));
  const canBan = useSelector(isModerator);
  // Undefined while a load or a decision is under way. 'loaded' means that the request succeeded,
  // even if it brought no account.
  const [outcome, setOutcome] = useState<Outcome>();

  const loadNext = useCallback(
    () => dispatch(loadNextAccountReview()).then((isLoaded) => setOutcome(isLoaded ? 'loaded' : 'failed')),
    [dispatch],
  );
  // `void` keeps the promise from being returned, as React would take it for a cleanup function.
  // `loadNext` is memoized, so the effect doesn't run again on each draw.
  useEffect(() => void loadNext(), [loadNext]);

  if (!outcome || !account) {
    return (
      <EmptyList outcome={outcome} load={loadNext} loading={<ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} />}>
        <Text style={styles.end}>{commonLabels.endOfContent}</Text>
      </EmptyList>
    );
  }
  const { token } = account;
  // The key gives each account a new card, so no state of the card carries over from one account
  // to the next.
  return (
    <AccountReviewCard
      key={token}
      account={account}
      canBan={canBan}
      onDecide={(terms) => {
        // Removes the card at once, so that it can't be used for a second decision. The decision
        // also takes the account out of the waiting ones immediately, and an outcome still at
        // 'loaded' would show the end text while the request is running.
        setOutcome(undefined);
        // wait for the answer, or the service would return the same account again
        void dispatch(changeAccountReviewStatus({ token, terms })).then(loadNext);
      }}
      onBanFromAllRooms={(memberId) => void dispatch(banMemberFromRooms({ memberId }))}
      onBanChat={(userId) => void dispatch(adminBlockChatFeature(userId))}
    />
  );
}

/** Lets reviewers approve or reject new accounts one by one. */
export class AccountReviewPage extends BaseScreen {
  /**
   * A function, so the strings are read when the options are requested and not when the module is
   * loaded.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', passProps: { text: appStrings.reviewAccount } } },
      rightButtons: [{ id: TOP_BAR_ACCOUNT_REVIEW_HISTORY_BUTTON_ID, text: appStrings.reReview }],
    },
  });

  /**
   * Hooks can't be used in a class, so this dispatches on the store directly. The id must be the
   * one given to the button in `options`.
   */
  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === TOP_BAR_ACCOUNT_REVIEW_HISTORY_BUTTON_ID) store.dispatch(showAccountReviewHistoryModal());
  }

  override render() {
    return (
      <View style={[FULL_FLEX_WHITE_BACKGROUND, styles.page]}>
        <AccountsToReview />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center' },
  end: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_HINT_DISABLE },
});
