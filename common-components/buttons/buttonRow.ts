import { StyleSheet } from 'react-native';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { cssLength } from 'platform/styles';

/** Buttons with the same width in a row. They wrap if a text needs more space. */
export const { BUTTON_ROW, ROW_BUTTON } = StyleSheet.create({
  BUTTON_ROW: { flexDirection: 'row', flexWrap: 'wrap', gap: MARGIN_H },
  ROW_BUTTON: { flexGrow: 1, flexBasis: '40%', minWidth: cssLength('max-content'), maxWidth: '100%' },
});
