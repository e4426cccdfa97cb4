/*
 * Renders a bottom bar with one button that runs the `startLogin` operation. Each layout of the
 * bar passes its measured height, padding included, to the optional `onHeightChange`.
 */
import { StyleSheet, View } from 'react-native';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { useOperation } from 'common-components/registries';
import { PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { BOTTOM_BAR_SHADOW, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { cssLength } from 'platform/styles';
import { hints } from 'zelto-app-base/strings/app';

/** Shown to guests instead of the input bar. */
export function LoginToComment({ onHeightChange }: { onHeightChange?(height: number): void }) {
  const startLogin = useOperation('startLogin');
  return (
    <View style={styles.bar} onLayout={({ nativeEvent }) => onHeightChange?.(nativeEvent.layout.height)}>
      <PrimaryButton text={hints.loginToWriteComment} onPress={() => void startLogin()} />
    </View>
  );
}

/**
 * The bottom padding adds two lengths in a CSS `calc`. PADDING_V is a plain number and gets its
 * `px` here, while SCREEN_END_HEIGHT must already carry a unit.
 */
const styles = StyleSheet.create({
  bar: {
    ...BOTTOM_BAR_SHADOW,
    paddingHorizontal: PADDING_H,
    paddingTop: PADDING_V,
    paddingBottom: cssLength(`calc(${PADDING_V}px + ${SCREEN_END_HEIGHT})`),
    backgroundColor: 'white',
  },
});
