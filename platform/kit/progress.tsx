/*
 * Shows progress as a bar or as a ring around some content. Both limit the percentage before
 * drawing it, announce it rounded to screen readers, and glide to a new value by a CSS transition.
 * Neither holds any progress of its own.
 */
import { useId, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

/**
 * Keeps the drawing within its track: -5 becomes 0 and 130 becomes 100.
 */
const limit = (percent: number) => Math.min(100, Math.max(0, percent));

export interface ProgressBarProps {
  /** From 0 to 100. */
  progress: number;
  height?: number;
  progressColor: string;
  backgroundColor: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

export function ProgressBar(props: ProgressBarProps) {
  const { progress, height = 5, progressColor, backgroundColor, accessibilityLabel, style } = props;
  const percent = limit(progress);
  return (
    <View
      role="progressbar"
      aria-label={accessibilityLabel}
      aria-valuenow={Math.round(percent)}
      style={[styles.track, { height, borderRadius: height / 2, backgroundColor }, style]}
    >
      <View style={[styles.bar, { width: `${percent}%`, borderRadius: height / 2, backgroundColor: progressColor }]} />
    </View>
  );
}

export interface CircularProgressProps {
  /** The diameter. */
  size: number;
  /** Thickness of the ring. */
  width: number;
  /** From 0 to 100. */
  percent: number;
  tintColor: string;
  /** The colour at the end of the gradient. By default the whole ring has `tintColor`. */
  tintColorSecondary?: string;
  trackColor?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A ring around its content that fills clockwise from the top. */
export function CircularProgress(props: CircularProgressProps) {
  const { size, width, percent, tintColor, tintColorSecondary, trackColor = 'transparent', style, children } = props;
  // The gradient is found by its id in the whole document, so two rings with the same id could end
  // up with the same colours.
  const gradient = useId();
  // A stroke lies half on each side of its path, hence the smaller radius. Size 56 and width 4
  // give 26, and the outer edge is at 28, just inside the box.
  const ring = { cx: size / 2, cy: size / 2, r: (size - width) / 2, fill: 'none', strokeWidth: width };
  // SVG circles start at the right, so the drawing is turned back by 90 degrees to start at the
  // top. A `pathLength` of 100 lets dashes count in percent: at 40 the dash covers 40 and the gap
  // of 100 hides the rest. At 0 the round cap would still leave a dot, so the circle is hidden.
  return (
    <View
      role="progressbar"
      aria-valuenow={Math.round(limit(percent))}
      style={[styles.ring, { width: size, height: size }, style]}
    >
      <svg width={size} height={size} style={{ position: 'absolute', transform: 'rotate(-90deg)' }}>
        <linearGradient id={gradient}>
          <stop stopColor={tintColor} />
          <stop offset="1" stopColor={tintColorSecondary ?? tintColor} />
        </linearGradient>
        <circle {...ring} stroke={trackColor} />
        <circle
          {...ring}
          stroke={`url(#${gradient})`}
          strokeLinecap="round"
          pathLength={100}
          strokeDasharray={`${limit(percent)} 100`}
          visibility={percent > 0 ? 'visible' : 'hidden'}
          style={{ transition: 'stroke-dasharray 0.25s' }}
        />
      </svg>
      {children}
    </View>
  );
}

/**
 * The track clips the bar, so that a very short bar doesn't stick out of the rounded end.
 */
const styles = StyleSheet.create({
  track: { overflow: 'hidden' },
  bar: { height: '100%', transitionProperty: 'width', transitionDuration: '0.25s' },
  ring: { alignItems: 'center', justifyContent: 'center' },
});
