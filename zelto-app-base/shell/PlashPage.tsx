/*
 * Fills the screen with the primary colour and draws the white logo in its centre, without any
 * state, props or text of its own.
 */
import { StyleSheet, View } from 'react-native';
import { LogoIcon } from 'common-components/icons/LogoIcon';
import { PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';

export function PlashPage() {
  return (
    <View style={styles.screen}>
      <LogoIcon name="logo-text" size={72} color="white" />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { ...FLATTEN_STYLES.fullFlexCenterAll, backgroundColor: PRIMARY } });
