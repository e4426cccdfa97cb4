/*
 * Draws a close button as an icon or as the word itself, depending on `appearanceType`. The
 * component keeps no state: the press properties go straight to `Touchable`, and the caller's
 * `onPress` has to do the closing.
 */
import { memo } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { AntDesign } from 'common-components/icons/iconSets';
import { NAVIGATION_BAR_TINT_COLOR } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Two appearances share a glyph and look the same here; the caller's style can set them apart.
 */
const GLYPHS = {
  icon: 'close',
  'icon-outline': 'closecircleo',
  'icon-background': 'closecircle',
  'icon-border': 'closecircle',
} as const;

type PressProps<Data> = Pick<TouchableProps<Data>, 'accessibilityLabel' | 'hitSlop' | 'data' | 'onPress'>;

interface CloseButtonProps<Data> extends PressProps<Data> {
  appearanceType?: keyof typeof GLYPHS | 'text';
  tintColor?: string;
  /** Size of the icon. */
  size?: number;
  style?: StyleProp<ViewStyle>;
}

function CloseButtonView<Data>({
  appearanceType = 'icon-outline',
  tintColor = NAVIGATION_BAR_TINT_COLOR,
  size = 24,
  style,
  ...rest
}: CloseButtonProps<Data>) {
  // Without a glyph the label is drawn as text, in the same tint. `size` then has no effect.
  const glyph = appearanceType === 'text' ? undefined : GLYPHS[appearanceType];
  // The default label comes before the caller's properties, so a more exact one can replace it. An
  // icon alone gives a screen reader nothing to read.
  return (
    <Touchable
      accessibilityLabel={commonLabels.close}
      {...rest}
      style={[styles.surface, style]}
      soundEnabled
      intervalPress={2000}
    >
      {glyph ? (
        <AntDesign name={glyph} size={size} color={tintColor} />
      ) : (
        <ButtonText text={commonLabels.close} color={tintColor} />
      )}
    </Touchable>
  );
}

/**
 * `memo` would lose the type parameter. The cast keeps it, so `data` and the argument of `onPress`
 * are still checked against each other.
 */
export const CloseButton = memo(CloseButtonView) as typeof CloseButtonView;

const styles = StyleSheet.create({
  // together with the enlarged touch area wide enough for a finger, even with a small icon
  surface: { ...FLATTEN_STYLES.centerAllContainer, minWidth: 24, minHeight: 24 },
});
