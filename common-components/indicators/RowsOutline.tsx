/*
 * Draws one grey row, a round shape beside two bars, for each opacity in a fixed list. The
 * opacities also serve as React keys, so they must differ from each other.
 */
import { StyleSheet, View } from 'react-native';
import { BLACK_5 } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';

/** Opacity of the rows, which fade towards the end. */
const ROWS = [1, 0.85, 0.7, 0.55, 0.4, 0.28, 0.16];

/** Placeholder with the shape of a list that is loading. */
export function RowsOutline() {
  // The remainders of the index vary the bar widths: the upper bar alternates between 52% and 38%,
  // the lower one has 70% at indexes 0, 3 and 6 and 84% at the others.
  return (
    <View style={styles.list}>
      {ROWS.map((opacity, index) => (
        <View key={opacity} style={[styles.row, { opacity }]}>
          <View style={styles.avatar} />
          <View style={styles.lines}>
            <View style={[styles.line, { width: index % 2 ? '38%' : '52%' }]} />
            <View style={[styles.thinLine, { width: index % 3 ? '84%' : '70%' }]} />
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1, overflow: 'hidden', paddingHorizontal: MARGIN_H_MEDIUM, backgroundColor: 'white' },
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 12, gap: 12 },
  avatar: { width: 48, height: 48, borderRadius: 24, backgroundColor: BLACK_5 },
  lines: { flex: 1, gap: 10 },
  line: { height: 14, borderRadius: 7, backgroundColor: BLACK_5 },
  thinLine: { height: 10, borderRadius: 5, backgroundColor: BLACK_5 },
});
