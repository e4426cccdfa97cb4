/*
 * Draws the label of a button, by default white, in capitals and on one line.
 */
import { memo } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';
import { BUTTON_TEXT, ONE_LINE_TEXT } from 'common-components/theme/styles';

export interface ButtonTextProps {
  text?: string | null;
  color?: string;
  numberOfLines?: number;
  upperCase?: boolean;
  style?: StyleProp<TextStyle>;
}

export const ButtonText = memo(function ButtonText(props: ButtonTextProps) {
  const { text, color = 'white', numberOfLines = 1, upperCase = true, style } = props;
  // `color` follows `style`, so a colour in `style` has no effect, while a size or weight there
  // replaces the shared one.
  return (
    <Text style={[BUTTON_TEXT, style, { color }, numberOfLines === 1 && ONE_LINE_TEXT]} numberOfLines={numberOfLines}>
      {upperCase ? text?.toUpperCase() : text}
    </Text>
  );
});
