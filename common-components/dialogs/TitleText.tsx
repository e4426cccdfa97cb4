/*
 * Draws a centred screen title that screen readers announce as a top-level heading, on one line
 * unless the caller allows more.
 */
import { memo } from 'react';
import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { H5_TEXT } from 'common-components/theme/styles';

interface TitleTextProps {
  text?: string;
  color?: string;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
}

/** The heading in a top bar that a screen draws itself. */
export const TitleText = memo(function TitleText(props: TitleTextProps) {
  const { text, color = TEXT_BLACK_PRIMARY, numberOfLines = 1, style } = props;
  // The caller's style comes last, so it can override the alignment and even `color`.
  return (
    <Text role="heading" aria-level={1} style={[H5_TEXT, styles.centered, { color }, style]} numberOfLines={numberOfLines}>
      {text}
    </Text>
  );
});

const styles = StyleSheet.create({ centered: { textAlign: 'center' } });
