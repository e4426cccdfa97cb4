/*
 * Shows a message over a darkened page, with a bright circle left open around the target. Once
 * visible, it measures the target asynchronously and keeps the frame in state. The circle is
 * computed from that frame, and the text is placed from the circle. Until a frame is there, the
 * message stands alone on an evenly dark page.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { build, pageSize } from 'platform/device';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { measure, type Measured } from 'platform/layout';
import { TapArea, TouchableOpacity } from 'platform/touch';

export interface FeatureHighlightProps {
  visible: boolean;
  /** The highlighted view (the `current` value of its ref). Without it, only the message is shown. */
  target?: unknown;
  title: string;
  message: string;
  confirmLabel: string;
  onConfirm(): void;
  onBackgroundPress?(): void;
  color?: string;
}

/** Distance from the target to the edge of the bright circle. */
const RIM = 14;
const GAP = 20;

/**
 * Takes the longer side, so that the circle stays round for wide targets. A view of 40 × 20 at
 * (100, 200) gives size 40 + 28 = 68, left 86 and top 176, with the centre still at (120, 210).
 */
function circleAround({ pageX, pageY, width, height }: Measured) {
  const size = Math.max(width, height) + 2 * RIM;
  return {
    left: pageX + width / 2 - size / 2,
    top: pageY + height / 2 - size / 2,
    width: size,
    height: size,
    borderRadius: size / 2,
  };
}

/** Darkens the page around an element and explains it. */
export function FeatureHighlight(props: FeatureHighlightProps) {
  const { visible, target, color = build.APP_PRIMARY_COLOR } = props;
  const [frame, setFrame] = useState<Measured>();
  useEffect(() => {
    if (visible) void measure(target).then(setFrame);
  }, [visible, target]);
  // Comes after the hooks, which have to run in the same order on every render.
  if (!visible) return null;

  const circle = frame && circleAround(frame);
  const page = pageSize().height;
  // The text goes to the side with more room. On a page 800 high, a circle at top 176 with height
  // 68 has its centre at 210, above 400, so the text starts at 176 + 68 + 20 = 264. For a circle
  // at top 600 the text ends 220 above the lower edge.
  const isBelow = circle && circle.top + circle.height / 2 < page / 2;
  const place = !circle
    ? styles.alone
    : isBelow
      ? { top: circle.top + circle.height + GAP }
      : { bottom: page - circle.top + GAP };
  return (
    <ModalWindow visible transparent animation="fade" onRequestClose={props.onBackgroundPress}>
      <TapArea onTap={props.onBackgroundPress} style={[styles.page, !circle && styles.dark]}>
        {circle ? <View style={[styles.circle, circle]} /> : null}
        <View style={[styles.text, place]}>
          <Text role="heading" style={styles.title}>
            {props.title}
          </Text>
          <Text style={styles.message}>{props.message}</Text>
          <TouchableOpacity hitSlop={8} onPress={props.onConfirm} style={[styles.button, { backgroundColor: color }]}>
            <Text style={styles.label}>{props.confirmLabel}</Text>
          </TouchableOpacity>
        </View>
      </TapArea>
    </ModalWindow>
  );
}

const SHADE = 'rgba(10, 22, 28, 0.94)';

/**
 * The shade around the circle is its own shadow, spread by 2000 pixels and cut off by the page's
 * `overflow`. That's why `dark` applies only without a circle: a background on the page would also
 * darken the target.
 */
const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden' },
  dark: { backgroundColor: SHADE },
  circle: { position: 'absolute', boxShadow: `0 0 0 2000px ${SHADE}` },
  text: { position: 'absolute', left: 28, right: 28, alignItems: 'flex-start', gap: 10 },
  alone: { top: 0, bottom: 0, justifyContent: 'center' },
  title: { color: 'white', fontSize: 22, fontWeight: '600' },
  message: { color: 'rgba(255, 255, 255, 0.86)', fontSize: 16, lineHeight: 23 },
  button: { marginTop: 8, paddingHorizontal: 24, minHeight: 48, borderRadius: 24, justifyContent: 'center' },
  label: { color: 'white', fontSize: 16, fontWeight: '700', letterSpacing: 0.15, textTransform: 'uppercase' },
});
