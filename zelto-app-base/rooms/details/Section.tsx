/*
 * Builds the shared pieces of a details section: a heading, the cut of a long list to its first
 * rows, and the row that asks for the rest. It keeps no state: the caller owns the collapsed flag,
 * passes it to both list helpers and clears it when the last row is pressed.
 */
import { StyleSheet, Text } from 'react-native';
import { PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { commonLabels } from 'zelto-app-base/strings/common';
import { DETAIL_ROW } from './DetailRow';

/** Number of rows shown before the user asks for all. */
const FIRST_ROWS = 3;

/**
 * Tells whether rows are really hidden, so a short list never offers to show more. With a limit of
 * 3, a collapsed list of 3 gives false and one of 4 gives true.
 */
export const isCut = (rows: readonly unknown[], isCollapsed: boolean) => isCollapsed && rows.length > FIRST_ROWS;

/** The visible rows of a list that may be collapsed. */
export const shownRows = <Row,>(rows: readonly Row[], isCollapsed: boolean): readonly Row[] =>
  isCut(rows, isCollapsed) ? rows.slice(0, FIRST_ROWS) : rows;

export function SectionTitle({ text }: { text: string }) {
  return (
    <Text role="heading" aria-level={2} style={styles.title}>
      {text.toUpperCase()}
    </Text>
  );
}

/** Shown below a collapsed list. */
export function ViewAllRow({ onPress }: { onPress(): void }) {
  return (
    <Touchable hitSlop={null} style={[DETAIL_ROW, styles.all]} onPress={onPress}>
      <Text style={styles.allText}>{commonLabels.viewAll}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  title: {
    ...FLATTEN_STYLES.subtitle2Text,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingTop: 3 * MARGIN_V,
    paddingBottom: MARGIN_V,
    color: TEXT_BLACK_SECONDARY,
  },
  all: { justifyContent: 'flex-end' },
  allText: { ...FLATTEN_STYLES.subtitle2Text, color: PRIMARY_DARK },
});
