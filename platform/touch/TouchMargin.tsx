import { View, type Insets } from 'react-native';
import { madeOnce } from 'platform/styles';

/** A transparent layer under the content that sticks out by the touch margin: touches on it reach the touchable. */
export function TouchMargin({ margin }: { margin: number | Insets }) {
  const sides = typeof margin === 'number' ? { top: margin, bottom: margin, left: margin, right: margin } : margin;
  const margins = madeOnce({
    position: 'absolute',
    top: -(sides.top ?? 0),
    bottom: -(sides.bottom ?? 0),
    left: -(sides.left ?? 0),
    right: -(sides.right ?? 0),
  });
  return <View style={margins} />;
}
