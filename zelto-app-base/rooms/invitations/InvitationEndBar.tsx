import { StyleSheet, View } from 'react-native';
import { ButtonCaption } from 'common-components/buttons/ButtonCaption';
import { BORDER, PRIMARY } from 'common-components/theme/colors';
import { PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { cssLength } from 'platform/styles';

interface InvitationEndBarProps {
  text: string;
  /** Whether to fill the bar with the brand colour. */
  isFilled?: boolean;
  /** Without it the bar only shows the text. */
  onPress?(): void;
}

/** The main action for an invitation, at the bottom of the screen. */
export function InvitationEndBar({ text, isFilled = false, onPress }: InvitationEndBarProps) {
  const caption = <ButtonCaption text={text} color={isFilled ? 'white' : PRIMARY} />;
  const style = [styles.bar, { backgroundColor: isFilled ? PRIMARY : 'white' }];
  if (!onPress) return <View style={style}>{caption}</View>;
  return (
    <Touchable hitSlop={null} style={style} onPress={onPress}>
      {caption}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  bar: {
    ...FLATTEN_STYLES.centerAllContainer,
    minHeight: 48,
    paddingTop: PADDING_V,
    paddingBottom: cssLength(`calc(${PADDING_V}px + ${SCREEN_END_HEIGHT})`),
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: BORDER,
  },
});
