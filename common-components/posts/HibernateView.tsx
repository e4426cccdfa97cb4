import { useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent, type ViewProps, type ViewStyle } from 'react-native';
import type { Size } from 'platform/device';

interface HibernateViewProps extends ViewProps {
  hibernate?: boolean;
  /** Whether to fade in the content. Only the first value is used. */
  useAnimation?: boolean;
  /** In ms. */
  animationDuration?: number;
}

/** While hibernating, removes its content but keeps the space. New content is drawn once invisibly to measure it. */
export function HibernateView({
  hibernate = false,
  useAnimation = true,
  animationDuration = 500,
  style,
  onLayout,
  ...rest
}: HibernateViewProps) {
  const [isAnimated] = useState(useAnimation);
  const [size, setSize] = useState<Size>();
  const [hasSlept, setSlept] = useState(hibernate);
  if (hibernate && !hasSlept) setSlept(true);

  if (hibernate && size?.width && size.height) return <View style={[style, size]} />;

  function measure(event: LayoutChangeEvent) {
    onLayout?.(event);
    const { width, height } = event.nativeEvent.layout;
    if (width !== size?.width || height !== size.height) setSize({ width, height });
  }
  const fade = hibernate ? styles.unseen : hasSlept && [styles.waking, { animationDuration: `${animationDuration}ms` }];
  return <View {...rest} style={[style, isAnimated && (fade as ViewStyle)]} onLayout={measure} />;
}

const styles = StyleSheet.create({
  unseen: { opacity: 0 },
  waking: {
    animationKeyframes: { from: { opacity: 0 }, to: { opacity: 1 } },
    animationTimingFunction: 'ease-in-out',
  },
});
