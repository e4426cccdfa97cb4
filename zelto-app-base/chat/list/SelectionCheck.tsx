/*
 * Draws a filled or an empty circle whose container grows from zero width when selecting starts.
 */
import { StyleSheet, View } from 'react-native';
import { AntDesign, Feather } from 'common-components/icons/iconSets';
import { ACCENT, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';

/**
 * Width of the visible check, exported so that other layouts can allow for the same space.
 */
export const CHECK_WIDTH = 48;

interface SelectionCheckProps {
  isVisible: boolean;
  isSelected: boolean;
}

/** Check mark at the start of a row. Takes space only while rows are being selected. */
export function SelectionCheck({ isVisible, isSelected }: SelectionCheckProps) {
  const mark = isSelected ? (
    <AntDesign name="checkcircle" size={28} color={ACCENT} />
  ) : (
    <Feather name="circle" size={28} color={TEXT_BLACK_SECONDARY} />
  );
  // The container stays mounted at width 0, since a width transition needs an existing view. The
  // icon itself is removed as soon as the check is hidden.
  return <View style={[styles.check, isVisible && styles.visible]}>{isVisible ? mark : null}</View>;
}

const styles = StyleSheet.create({
  check: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: 0,
    overflow: 'hidden',
    transitionProperty: 'width',
    transitionDuration: '80ms',
  },
  visible: { width: CHECK_WIDTH },
});
