import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { device, type Size } from 'platform/device';

interface FloatingAreaProps {
  children(area: Size): ReactNode;
}

/**
 * Where small windows float over an overlay: all of the screen that neither the phone's own bars nor its keyboard take.
 * What lies beside the windows can be touched.
 */
export function FloatingArea({ children }: FloatingAreaProps) {
  const view = useRef<View>(null);
  const [area, setArea] = useState<Size>();
  function measure() {
    const { offsetWidth: width, offsetHeight: height } = view.current as unknown as HTMLElement;
    if (width !== area?.width || height !== area.height) setArea({ width, height });
  }
  // before anything is seen, or the windows would begin beside their places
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
    top: 'env(safe-area-inset-top, 0px)',
    right: 'env(safe-area-inset-right, 0px)',
    // on Android the whole page ends above it
    bottom: device.system === 'ios' ? 'env(safe-area-inset-bottom, 0px)' : 0,
    left: 'env(safe-area-inset-left, 0px)',
  } as unknown as ViewStyle,
});
