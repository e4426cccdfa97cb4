/*
 * Collects a star rating and passes the outcome on in up to three ways: a store prompt for the
 * best rating, an analytics event and a store action. The card then turns into a thank-you, which
 * also appears when no rating is due.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import background from 'common-components/res/bg/bg_04.png';
import { logEvent } from 'platform/events';
import { Image } from 'platform/images';
import { Stars } from 'platform/kit';
import { askRating } from 'platform/share';
import { EVENT_LOG_BAD_RATING, EVENT_LOG_GOOD_RATING } from 'zelto-app-base/model/analytics';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { shouldRateApp } from 'zelto-app-base/shell/selectors';
import { rateApp } from 'zelto-app-base/shell/state';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings, hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CardPage, type HomeCardProps } from './CardPage';

const BEST_RATING = 5;

/** Asks for a rating. Five stars open the app store; with fewer the user is asked again later. */
export function AppRatingCard({ style }: HomeCardProps) {
  const isDue = useSelector(shouldRateApp);
  const dispatch = useDispatch<Dispatch>();
  const [rating, setRating] = useState(0);
  // Local, so the thanks appear right after the vote, whatever shouldRateApp answers next.
  const [isDone, setDone] = useState(false);

  // With 4 stars goodRating is false: the event carries the rating 4 and no prompt opens. The
  // action is dispatched in both cases.
  function vote() {
    setDone(true);
    const goodRating = rating === BEST_RATING;
    if (goodRating) {
      // Not awaited, and a failure is swallowed, so the vote counts even if the prompt can't open.
      void askRating(getAppBaseConfigs()).catch(() => undefined);
      logEvent(EVENT_LOG_GOOD_RATING);
    } else {
      logEvent(EVENT_LOG_BAD_RATING, { rating });
    }
    dispatch(rateApp({ goodRating }));
  }

  if (isDone || !isDue) {
    return (
      <CardPage style={style}>
        <Image source={{ uri: background }} resizeMode="cover" style={StyleSheet.absoluteFill} />
        <Offer title={appStrings.thanksForVoting} message={hints.promiseAfterVoting} color="#0e65a4" />
      </CardPage>
    );
  }
  // The rating starts at 0, which keeps the button disabled until a star is chosen.
  return (
    <CardPage style={style}>
      <Offer title={appStrings.voteZelto} message={hints.voteZeltoGoodHint}>
        <Stars size={44} onChoose={setRating} />
        <OfferButton text={commonLabels.vote} disabled={!rating} onPress={vote} />
      </Offer>
    </CardPage>
  );
}
