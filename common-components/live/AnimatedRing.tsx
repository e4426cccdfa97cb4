/*
 * Lays an animation behind its children, in a box sized by the caller, without catching touches.
 * The type selects either a dotted ring or growing discs. The ring needs two nested views, because
 * the outer one rotates while the inner one changes its opacity with a different duration. The
 * movements are keyframes in the style sheet, to which each instance adds its duration and delay.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { BADGE_COLOR } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { isMotionReduced } from 'platform/system';

interface AnimatedRingProps {
  /** A rotating dotted ring, or circles that grow and fade. */
  animationType?: 'spin' | 'spread';
  /** Width of the dotted ring. */
  borderWidth?: number;
  borderColor?: string;
  /** Duration of one rotation or growth, in ms. */
  animationDuration?: number;
  /** Must set the size. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** How far the first circle has grown when the second one starts. */
const SECOND_DISC = 0.8;

/** Animation around the picture of a person who is live. */
export function AnimatedRing({
  animationType = 'spin',
  borderWidth = 3,
  borderColor = BADGE_COLOR,
  animationDuration = 20_000,
  style,
  children,
}: AnimatedRingProps) {
  // With reduced motion the ring stands still, and a single faint disc replaces the two growing
  // ones.
  const moves = !isMotionReduced();
  const duration = { animationDuration: `${animationDuration}ms` };
  // With a duration of 2000 ms the second disc starts after 1600 ms. Both repeat every 2000 ms, so
  // this distance stays the same.
  const delay = { animationDelay: `${SECOND_DISC * animationDuration}ms` };
  const disc = [styles.layer, { backgroundColor: borderColor }];
  return (
    <View style={style}>
      <View style={styles.layers}>
        {animationType === 'spin' ? (
          <View style={[styles.layer, moves && styles.turning, moves && duration]}>
            <View style={[styles.layer, styles.ring, { borderWidth, borderColor }, moves && styles.pulsing]} />
          </View>
        ) : null}
        {animationType === 'spread' ? <View style={[disc, moves ? styles.spreading : styles.still, duration]} /> : null}
        {animationType === 'spread' && moves ? <View style={[disc, styles.spreading, duration, delay]} /> : null}
      </View>
      {children}
    </View>
  );
}

const animation = (style: object) => ({ animationIterationCount: 'infinite', ...style });

/**
 * The backwards fill holds the second disc at scale 0 during its delay; otherwise it would cover
 * the full area until it starts. The pulse alternates, so it takes 1 s to brighten and 1 s to
 * fade, whatever duration the caller sets.
 */
const styles = StyleSheet.create({
  layers: { ...FLATTEN_STYLES.fillFull, overflow: 'hidden', pointerEvents: 'none' },
  layer: { ...FLATTEN_STYLES.fillFull, borderRadius: 9999 },
  ring: { borderStyle: 'dotted' },
  turning: animation({
    animationKeyframes: { from: { transform: 'rotate(0deg)' }, to: { transform: 'rotate(360deg)' } },
    animationTimingFunction: 'linear',
  }),
  pulsing: animation({
    animationKeyframes: { from: { opacity: 0.3 }, to: { opacity: 1 } },
    animationDuration: '1000ms',
    animationDirection: 'alternate',
    animationTimingFunction: 'ease-in',
  }),
  spreading: animation({
    animationKeyframes: { from: { opacity: 1, transform: 'scale(0)' }, to: { opacity: 0, transform: 'scale(1)' } },
    animationTimingFunction: 'linear',
    animationFillMode: 'backwards',
  }),
  still: { opacity: 0.3 },
});
