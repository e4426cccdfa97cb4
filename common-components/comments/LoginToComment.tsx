import { StyleSheet, View } from 'react-native';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { useOperation } from 'common-components/registries';
import { BLACK_10 } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { hints } from 'zelto-app-base/strings/app';

/** Stands below comments where signed-in people write theirs. */
export function LoginToComment() {
  const startLogin = useOperation('startLogin');
  return (
    <View style={styles.bar}>
      <PrimaryButton text={hints.loginToWriteComment} onPress={() => void startLogin()} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    paddingHorizontal: PADDING_H,
    paddingTop: PADDING_V,
    paddingBottom: PADDING_V + BOTTOM_SAFE_SPACE_HEIGHT,
    backgroundColor: 'white',
    shadowColor: BLACK_10,
    shadowOffset: { width: 0, height: -5 },
    shadowOpacity: 1,
    shadowRadius: 12,
  },
});
