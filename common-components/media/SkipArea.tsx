import { useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { BLACK_60 } from 'common-components/theme/colors';
import { FILL_FULL_CENTER_ALL, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { TapArea } from 'platform/touch';

interface SkipAreaProps {
  /** Text shown after a double tap, such as "+5 s". */
  mark: string;
  /** Whether a double tap has an effect now. */
  isActive: boolean;
  onTap(): void;
  onSkip?(): void;
}

/** One half of a video. A double tap skips, and shows a text in case the picture doesn't change visibly. */
export function SkipArea({ mark, isActive, onTap, onSkip }: SkipAreaProps) {
  const [opacity] = useState(() => new Animated.Value(0));
  function skip() {
    if (!isActive) return;
    onSkip?.();
    opacity.setValue(1);
    Animated.timing(opacity, { toValue: 0, delay: 250, duration: 350, useNativeDriver: false }).start();
  }
  return (
    <TapArea onTap={onTap} onDoubleTap={skip} style={FULL_FLEX}>
      <Animated.View aria-hidden pointerEvents="none" style={[FILL_FULL_CENTER_ALL, { opacity }]}>
        <Animated.Text style={styles.mark}>{mark}</Animated.Text>
      </Animated.View>
    </TapArea>
  );
}

const styles = StyleSheet.create({
  mark: {
    ...FLATTEN_STYLES.subtitle2Text,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 24,
    color: 'white',
    backgroundColor: BLACK_60,
  },
});
