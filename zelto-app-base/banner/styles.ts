/*
 * Shared measurements and styles for banner contents: a picture size, a box that fills the card
 * below the status bar, and a secondary text style.
 */
import { StyleSheet } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';

export const PICTURE_SIZE = 52;

export const { BANNER_CONTENT, NOTICE_TEXT } = StyleSheet.create({
  // the card starts under the phone's status bar
  BANNER_CONTENT: { flex: 1, paddingTop: STATUS_BAR_HEIGHT },
  NOTICE_TEXT: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
