/*
 * Renders one of two cards, chosen by the session in the Redux store: a greeting with the user's
 * name, or an offer whose button starts signing in. The button dispatches the thunk from
 * startLogin and shows itself busy until that has ended. No result is handed back to the card;
 * when the session in the store changes, the isLogin selector makes it render the other branch.
 */
import { useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { Offer, OFFER_ICON_SIZE, OfferButton, OfferMark } from 'common-components/offers/Offer';
import { PRIMARY, PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_300_STYLE, FULL_FLEX } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { APP_JS_VERSION } from 'zelto-app-base/model/appConstants';
import { toInlineText } from 'zelto-app-base/model/text';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { startLogin } from './openers';

/**
 * Gives undefined while the user's own contact isn't in the map, so the caller needs a fallback.
 */
const selectOwnName = (state: RootState) => state.contactState.contacts.get(selectUserId(state) ?? '')?.name;

function Greeting() {
  // The || also replaces an empty name, which ?? would let through.
  const name = useSelector(selectOwnName) || commonLabels.zeltoUser;
  const { formatString, helloSomeone } = commonSentences;
  // The icon takes half the screen width, up to 200: a width of 360 gives 180, a width of 500
  // gives 200.
  return (
    <Offer
      picture={<MaterialCommunityIcons name="check-decagram" size={Math.min(screenSize().width / 2, 200)} color={PRIMARY} />}
      title={formatString(helloSomeone, toInlineText(name))}
    />
  );
}

function LoginOffer() {
  const dispatch = useDispatch<Dispatch>();
  const [isBusy, setBusy] = useState(false);

  async function login() {
    // Signing in also resolves after a failure or a closed form, so the button becomes usable
    // again for another try.
    setBusy(true);
    await dispatch(startLogin());
    setBusy(false);
  }

  return (
    <>
      <Offer
        picture={
          <OfferMark>
            <AppIcon name="friends" size={OFFER_ICON_SIZE} color={PRIMARY_DARK} />
          </OfferMark>
        }
        {...tutorials.loginZeltoTutorial}
      >
        <OfferButton text={commonLabels.login} isBusy={isBusy} onPress={login} />
      </Offer>
      <Text style={styles.version}>{`${commonLabels.appName}: ${APP_JS_VERSION}`}</Text>
    </>
  );
}

/** Lets guests sign in, and greets signed-in users. */
export function LoginCard({ style }: { style?: StyleProp<ViewStyle> }) {
  return <View style={[FULL_FLEX, style]}>{useSelector(isLogin) ? <Greeting /> : <LoginOffer />}</View>;
}

const styles = StyleSheet.create({
  version: {
    alignSelf: 'flex-end',
    margin: MARGIN_H_MEDIUM,
    fontSize: 14,
    ...FONT_WEIGHT_300_STYLE,
    color: TEXT_BLACK_SECONDARY,
  },
});
