/*
 * Draws a button that is only a label, without border or background of its own. Props that aren't
 * taken out by name, such as `text` and `upperCase`, reach `ButtonText`, whose defaults then
 * apply.
 */
import { memo } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { TEXT_WHITE_HINT_DISABLE } from 'common-components/theme/colors';
import { HIT_SLOP_TEXT } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { ButtonText } from './ButtonText';

interface FlatTextButtonProps<Data> {
  text?: string | null;
  tintColor?: string;
  /**
   * Changes only the colour of the label. The button can still be pressed, for example to close a picker without a
   * choice.
   */
  disabled?: boolean;
  disabledColor?: string;
  upperCase?: boolean;
  numberOfLines?: number;
  textStyle?: StyleProp<TextStyle>;
  data?: Data;
  onPress?(data: Data): void;
  style?: StyleProp<ViewStyle>;
}

function FlatTextButtonView<Data>({
  tintColor = 'white',
  disabled = false,
  disabledColor = TEXT_WHITE_HINT_DISABLE,
  textStyle,
  data,
  onPress,
  style,
  ...label
}: FlatTextButtonProps<Data>) {
  // `disabled` is deliberately not handed to `Touchable`, as it only selects the colour. The
  // colour is set after the spread label props, and `textStyle` can't override it.
  return (
    <Touchable style={style} hitSlop={HIT_SLOP_TEXT} data={data} onPress={onPress}>
      <ButtonText {...label} style={textStyle} color={disabled ? disabledColor : tintColor} />
    </Touchable>
  );
}

export const FlatTextButton = memo(FlatTextButtonView) as typeof FlatTextButtonView;
