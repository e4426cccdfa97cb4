import { memo } from 'react';
import { Text } from 'react-native';
import { BUTTON_TEXT, ONE_LINE_TEXT } from 'common-components/theme/styles';
import type { ButtonTextProps } from './ButtonText';

/** Like `ButtonText` in capitals, but the style can't change its size and weight. */
export const ButtonCaption = memo(function ButtonCaption(props: Omit<ButtonTextProps, 'upperCase'>) {
  const { text, color = 'white', numberOfLines = 1, style } = props;
  return (
    <Text style={[style, BUTTON_TEXT, { color }, numberOfLines === 1 && ONE_LINE_TEXT]} numberOfLines={numberOfLines}>
      {text?.toUpperCase()}
    </Text>
  );
});
