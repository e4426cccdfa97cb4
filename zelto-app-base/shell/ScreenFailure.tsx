import { StyleSheet, Text, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { restart } from 'platform/updates';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Takes the place of a screen that can't be drawn. What led to that may be anywhere in the state, so the app starts anew. */
export function ScreenFailure() {
  return (
    <View style={styles.screen}>
      <Text style={styles.text}>{sentences.errorContent}</Text>
      <BorderedButton text={commonLabels.retry} onPress={restart} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: MARGIN_H_MEDIUM, padding: MARGIN_H_MEDIUM },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
