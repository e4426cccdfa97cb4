import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** Animates changes of its height, so that the content below doesn't jump. */
export function GrowingView({ children }: { children: ReactNode }) {
  const [height, setHeight] = useState<number>();
  return (
    <View style={[styles.frame, { height }]}>
      <View onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    overflow: 'hidden',
    transitionProperty: 'height',
    transitionDuration: '250ms',
    transitionTimingFunction: 'ease-in-out',
  },
});
