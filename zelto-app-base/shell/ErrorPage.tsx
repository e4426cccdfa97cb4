import { StyleSheet, Text, View } from 'react-native';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE } from 'common-components/theme/styles';
import { Image } from 'platform/images';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { sentences } from 'zelto-app-base/strings/app';
import drawing from './maintenance.svg?raw';

/** An animated picture. Part of the script, because the service can't be reached when it is shown. */
const ANIMATION = { uri: `data:image/svg+xml,${encodeURIComponent(drawing.replaceAll('currentColor', PRIMARY))}` };

/** Replaces the whole app while signing in fails, even as a guest. */
export class ErrorPage extends BaseScreen {
  override isStatusBarHidden() {
    return true;
  }

  override render() {
    return (
      <View style={styles.screen}>
        <Image source={ANIMATION} resizeMode="contain" style={styles.animation} />
        <Text style={styles.message}>{sentences.systemMaitainancing}</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  screen: {
    ...FLATTEN_STYLES.fullFlexCenterAll,
    backgroundColor: 'white',
    paddingHorizontal: 4 * PADDING_H,
    paddingVertical: 4 * PADDING_V,
  },
  animation: { width: '40%', height: '40%' },
  message: {
    ...FONT_WEIGHT_300_STYLE,
    fontSize: 14,
    lineHeight: 21,
    color: TEXT_BLACK_SECONDARY,
    textAlign: 'center',
  },
});
