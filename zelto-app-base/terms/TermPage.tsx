/*
 * Shows the terms of use with two buttons, and lets the user accept them and choose a language
 * with a single tap. A button dispatches a thunk that loads the texts of its language, switches to
 * that language, and then records the choice and the acceptance in the store. The screen keeps no
 * state of its own: whether the terms are accepted is read from the store.
 */
import { SafeAreaView, StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { PRIMARY, WHITE_30 } from 'common-components/theme/colors';
import { STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_700_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { build } from 'platform/device';
import { awaitScript } from 'platform/scripts';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { HIDDEN_TOP_BAR, PORTRAIT_LAYOUT } from 'zelto-app-base/navigation/options';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { acceptTerm } from 'zelto-app-base/shell/operations';
import { isTermAccepted } from 'zelto-app-base/shell/selectors';
import { ServicePage } from 'zelto-app-base/shell/ServicePage';
import type { Dispatch, ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { loadLanguage, setLanguage } from 'zelto-app-base/strings/language';

/** Ignores another tap while the texts are loaded. */
function agree(language: string): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // The texts must be there before setLanguage switches to them. If this wait fails, nothing
    // below runs and the terms stay unaccepted.
    await awaitScript(loadLanguage(language));
    // The check has to follow the wait. Two quick taps would both pass it beforehand; here the
    // second one finds the terms accepted and stops. If the two buttons are tapped in turn, the
    // language that finishes loading first wins.
    if (isTermAccepted(getState())) return;
    // The language is switched before the dispatches, so that store subscribers they notify
    // already run with the new one.
    setLanguage(language);
    dispatch(changeLanguage(language));
    dispatch(acceptTerm());
  };
}

/**
 * The label and the language are passed separately, because the label must be readable before the
 * texts of that language are loaded.
 */
interface AgreeButtonProps {
  text: string;
  language: string;
}

function AgreeButton({ text, language }: AgreeButtonProps) {
  // The app's own Dispatch type is needed here, since agree returns a thunk and not a plain
  // action.
  const dispatch = useDispatch<Dispatch>();
  return (
    <Touchable style={styles.button} hitSlop={0} accessibilityRole="button" onPress={() => dispatch(agree(language))}>
      <Text style={styles.label}>{text}</Text>
    </Touchable>
  );
}

/**
 * The first screen after the installation. Accepting the terms also chooses the language: the build's own or English.
 */
export class TermPage extends BaseScreen {
  static options = { layout: PORTRAIT_LAYOUT, topBar: HIDDEN_TOP_BAR };

  /**
   * The address is read from the configuration on each render, not at import. An empty or missing
   * primary language code falls back to 'vi', and the second button's label is fixed in English
   * whatever language is current.
   */
  override render() {
    return (
      <SafeAreaView style={styles.screen}>
        <ServicePage address={getAppBaseConfigs().termUrl} title={spokenLabels.terms} />
        <View style={styles.buttons}>
          <AgreeButton text={commonLabels.agree} language={build.PRIMARY_LANGUAGE_CODE || 'vi'} />
          <View style={styles.divider} />
          <AgreeButton text="Agree" language="en" />
        </View>
      </SafeAreaView>
    );
  }
}

/**
 * Equal flex values give both buttons the same width beside the hairline divider. In label,
 * lineHeight and color come after the spread styles, so they override them.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, paddingTop: STATUS_BAR_HEIGHT, backgroundColor: PRIMARY },
  buttons: { flexDirection: 'row', alignItems: 'center', height: 56 },
  button: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  label: { ...FLATTEN_STYLES.subtitle1Text, ...FONT_WEIGHT_700_STYLE, lineHeight: 24, color: 'white' },
  divider: { width: StyleSheet.hairlineWidth, height: 24, backgroundColor: WHITE_30 },
});
