import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { device, type Size } from 'platform/device';
import { cssLength } from '../styles';

interface FloatingAreaProps {
  children(area: Size): ReactNode;
}

/**
 * The area for small floating windows above the app: the screen without the system bars and the keyboard. Touches
 * beside the windows reach the app below.
 */
export function FloatingArea({ children }: FloatingAreaProps) {
  const view = useRef<View>(null);
  const [area, setArea] = useState<Size>();
  function measure() {
    const { offsetWidth: width, offsetHeight: height } = view.current as unknown as HTMLElement;
    if (width !== area?.width || height !== area.height) setArea({ width, height });
  }
  // before the first paint, otherwise the windows would start at wrong positions
  useLayoutEffect(measure);
  return (
    <View ref={view} pointerEvents="box-none" style={styles.area} onLayout={measure}>
      {area && children(area)}
    </View>
  );
}

const styles = StyleSheet.create({
  area: {
    position: 'absolute',
    top: cssLength('env(safe-area-inset-top, 0px)'),
    right: cssLength('env(safe-area-inset-right, 0px)'),
    // on Android the whole page ends above the bar
    bottom: device.system === 'ios' ? cssLength('env(safe-area-inset-bottom, 0px)') : 0,
    left: cssLength('env(safe-area-inset-left, 0px)'),
  },
});
