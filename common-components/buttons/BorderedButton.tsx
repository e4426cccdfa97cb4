/*
 * Draws a button with a border that shows a label, other children or both. The label is either
 * `ButtonText` in capitals or, with `upperText` off, a plain text that keeps its case. Everything
 * that concerns touch passes through to `Touchable` unchanged.
 */
import { memo } from 'react';
import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';
import { PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_HUGE, BUTTON_HEIGHT, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { BUTTON_TEXT, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { ButtonText } from './ButtonText';

interface BorderedButtonProps<Data> extends TouchableProps<Data> {
  /** Without a text, the button shows only its children. */
  text?: string | null;
  textColor?: string;
  textStyle?: StyleProp<TextStyle>;
  /** Whether to show capital letters. By default the text has one line. */
  upperText?: boolean;
  /**
   * Has an effect only if `upperText` is false, since the label in capitals doesn't receive it.
   */
  numberOfLines?: number;
  backgroundColor?: string;
  borderColor?: string;
  borderRadius?: number;
}

function BorderedButtonView<Data>({
  text,
  textColor = PRIMARY,
  textStyle,
  upperText = true,
  numberOfLines,
  backgroundColor = 'transparent',
  borderColor = PRIMARY,
  borderRadius = BORDER_RADIUS_HUGE,
  style,
  children,
  ...rest
}: BorderedButtonProps<Data>) {
  const label = upperText ? (
    <ButtonText text={text} color={textColor} style={textStyle} />
  ) : (
    <Text style={[BUTTON_TEXT, { color: textColor, textAlign: 'center' }, textStyle]} numberOfLines={numberOfLines}>
      {text}
    </Text>
  );
  // The order of the styles decides what a caller can change: `style` may replace the padding and
  // `borderRadius`, but colours of border and background count only as props because they come
  // last. A child of `false`, as `PrimaryButton` passes while it isn't busy, leaves the surface
  // unclipped.
  return (
    <Touchable
      {...rest}
      style={[styles.surface, children ? styles.clipped : null, { borderRadius }, style, { borderColor, backgroundColor }]}
    >
      {text ? label : null}
      {children}
    </Touchable>
  );
}

/**
 * `memo` would lose the type parameter, so the cast restores it and `data` keeps its type.
 */
export const BorderedButton = memo(BorderedButtonView) as typeof BorderedButtonView;

const styles = StyleSheet.create({
  surface: {
    ...FLATTEN_STYLES.centerAllContainer,
    minHeight: BUTTON_HEIGHT,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V / 2,
    borderWidth: StyleSheet.hairlineWidth,
  },
  // only with children: `overflow` would cut off the enlarged touch area
  clipped: { overflow: 'hidden' },
});
