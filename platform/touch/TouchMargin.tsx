import { View, type Insets } from 'react-native';
import { madeOnce } from 'platform/styles';

/**
 * A transparent layer below the content that extends it by the touch margin, so that touches there reach the element.
 */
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
