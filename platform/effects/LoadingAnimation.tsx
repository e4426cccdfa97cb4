import { StyleSheet, View } from 'react-native';
import { build } from 'platform/device';

export interface LoadingAnimationProps {
  size?: number;
  type?: 'gray' | 'primary';
}

const DOTS = [0, 1, 2];
const ROUND_TRIP = 1200;
const GRAY = '#B0B7BC';

/** Three dots that grow one after the other. Animated by CSS, so it runs without scripts. */
export function LoadingAnimation({ size = 84, type = 'gray' }: LoadingAnimationProps) {
  const color = type === 'primary' ? (build.APP_PRIMARY_COLOR ?? GRAY) : GRAY;
  const dot = { width: size * 0.18, height: size * 0.18, borderRadius: size * 0.09, backgroundColor: color };
  return (
    <View role="progressbar" style={[styles.row, { width: size, height: size, gap: size * 0.08 }]}>
      {DOTS.map((index) => (
        <View key={index} style={[styles.dot, dot, { animationDelay: `${(index * ROUND_TRIP) / 6 - ROUND_TRIP}ms` }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // centred in the available space
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    margin: 'auto',
    // animates only when visible, because a hidden animation would keep the phone busy
    contentVisibility: 'auto',
  },
  dot: {
    animationKeyframes: {
      '0%, 60%, 100%': { transform: 'scale(0.6)', opacity: 0.45 },
      '30%': { transform: 'scale(1)', opacity: 1 },
    },
    animationDuration: `${ROUND_TRIP}ms`,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  },
});
