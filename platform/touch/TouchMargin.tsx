import { StyleSheet, View, type Insets } from 'react-native';

/** A transparent layer under the content that sticks out by the touch margin: touches on it reach the touchable. */
export function TouchMargin({ margin }: { margin: number | Insets }) {
  const sides = typeof margin === 'number' ? { top: margin, bottom: margin, left: margin, right: margin } : margin;
  const insets = {
    top: -(sides.top ?? 0),
    bottom: -(sides.bottom ?? 0),
    left: -(sides.left ?? 0),
    right: -(sides.right ?? 0),
  };
  return <View style={[styles.margin, insets]} />;
}

const styles = StyleSheet.create({ margin: { position: 'absolute' } });
