import { useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import {
  PRIMARY,
  PRIMARY_DARK,
  PRIMARY_LIGHT,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE, FONT_WEIGHT_700_STYLE } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { APP_JS_VERSION } from 'zelto-app-base/model/appConstants';
import { toInlineText } from 'zelto-app-base/model/text';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { startLogin } from './openers';

const selectOwnName = (state: RootState) => state.contactState.contacts.get(selectUserId(state) ?? '')?.name;

function Greeting() {
  const name = useSelector(selectOwnName) || commonLabels.zeltoUser;
  const { formatString, helloSomeone } = commonSentences;
  return (
    <>
      <MaterialCommunityIcons name="check-decagram" size={Math.min(screenSize().width / 2, 200)} color={PRIMARY} />
      <Text style={[styles.title, styles.greeting]}>{formatString(helloSomeone, toInlineText(name))}</Text>
    </>
  );
}

/** A card less high than this, as on a phone held sideways, goes without its picture. */
const LOW = 400;

function LoginOffer({ isLow }: { isLow: boolean }) {
  const dispatch = useDispatch<Dispatch>();
  const { title, message } = tutorials.loginZeltoTutorial;
  const [isBusy, setBusy] = useState(false);

  async function login() {
    setBusy(true);
    await dispatch(startLogin());
    setBusy(false);
  }

  return (
    <>
      {isLow ? null : (
        <View style={styles.mark}>
          <AppIcon name="friends" size={44} color={PRIMARY_DARK} />
        </View>
      )}
      <Text style={styles.title}>{title}</Text>
      <Text style={[styles.message, isLow && styles.lowMessage]}>{message}</Text>
      <PrimaryButton text={commonLabels.login} isBusy={isBusy} style={styles.button} onPress={login} />
      <Text style={styles.version}>{`${commonLabels.appName}: ${APP_JS_VERSION}`}</Text>
    </>
  );
}

/** Offers signing in, and greets who has signed in. */
export function LoginCard({ style }: { style?: StyleProp<ViewStyle> }) {
  const isSignedIn = useSelector(isLogin);
  const [isLow, setLow] = useState(false);
  return (
    <View style={[styles.card, style]} onLayout={({ nativeEvent }) => setLow(nativeEvent.layout.height < LOW)}>
      {isSignedIn ? <Greeting /> : <LoginOffer isLow={isLow} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: MARGIN_H_LARGE },
  mark: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 88,
    height: 88,
    marginBottom: MARGIN_H_LARGE,
    borderRadius: 44,
    backgroundColor: PRIMARY_LIGHT,
  },
  title: { ...FLATTEN_STYLES.h5Text, ...FONT_WEIGHT_700_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  greeting: { marginTop: MARGIN_H_LARGE },
  message: {
    ...FLATTEN_STYLES.body1Text,
    marginTop: 12,
    marginBottom: 32,
    maxWidth: 300,
    lineHeight: 24,
    color: TEXT_BLACK_SECONDARY,
    textAlign: 'center',
  },
  lowMessage: { marginTop: 4, marginBottom: 16, maxWidth: 480 },
  button: { width: '100%', maxWidth: 400 },
  version: {
    position: 'absolute',
    right: MARGIN_H_MEDIUM,
    bottom: MARGIN_H_MEDIUM,
    fontSize: 14,
    ...FONT_WEIGHT_300_STYLE,
    color: TEXT_BLACK_SECONDARY,
  },
});
