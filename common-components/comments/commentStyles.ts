import { StyleSheet } from 'react-native';
import { PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';

/** Height of the line with the buttons of a comment. */
export const ACTIONS_HEIGHT = 28;
export const CHAT_BUTTON_SIZE = 24;
export const BUBBLE_GAP = PADDING_V / 2;

/** Shared by the full and the simplified version, so that both have the same height. */
export const commentStyles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: MARGIN_H },
  highlighted: { borderLeftWidth: 2, borderColor: PRIMARY, paddingLeft: PADDING_H / 2 },
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
    ...FLATTEN_STYLES.shadow5,
  },
  name: { ...FLATTEN_STYLES.subtitle2Text, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_PRIMARY },
  time: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
  text: { lineHeight: 22 },
});
