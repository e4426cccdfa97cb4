import { useEffect, useRef, useState, type ReactNode } from 'react';
import { Animated, PanResponder, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { TapArea } from 'platform/touch';
import { cssLength } from '../styles';

export interface DialogProps {
  visible: boolean;
  height: number;
  /** Prevents closing the dialog by dragging it down. */
  disablePan?: boolean;
  /** Shows the dialog above the whole page instead of the containing view. */
  useModal?: boolean;
  /** Called when the user wants to close the dialog. It stays open until `visible` changes. */
  onDismiss?(): void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const SLIDE_TIME = 220;
/** Dragging the sheet by this share of its height, or flinging it this fast (in pixels per ms), closes it. */
const FAR = 0.35;
const FAST = 0.5;

function Sheet({ visible, height, disablePan, onDismiss, onGone, style, children }: DialogProps & { onGone(): void }) {
  const [offset] = useState(() => new Animated.Value(height));
  const latest = useRef({ height, onDismiss, onGone });
  useEffect(() => {
    latest.current = { height, onDismiss, onGone };
  });

  useEffect(() => {
    const toValue = visible ? 0 : latest.current.height;
    const slide = Animated.timing(offset, { toValue, duration: SLIDE_TIME, useNativeDriver: false });
    slide.start(({ finished }) => finished && !visible && latest.current.onGone());
    return () => slide.stop();
  }, [visible, offset]);

  // oxlint-disable-next-line react/refs -- read while dragging, not while rendering
  const [pan] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (_event, { dy, dx }) => dy > 6 && dy > Math.abs(dx),
      onPanResponderMove: (_event, { dy }) => offset.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_event, { dy, vy }) => {
        if (dy > latest.current.height * FAR || vy > FAST) latest.current.onDismiss?.();
        Animated.spring(offset, { toValue: 0, useNativeDriver: false }).start();
      },
      onPanResponderTerminate: () => offset.setValue(0),
    }),
  );
  const opacity = offset.interpolate({ inputRange: [0, height], outputRange: [1, 0], extrapolate: 'clamp' });

  return (
    <View style={styles.frame}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, { opacity }]}>
        <TapArea onTap={onDismiss} style={StyleSheet.absoluteFill} />
      </Animated.View>
      <Animated.View
        role="dialog"
        aria-modal
        {...(disablePan ? undefined : pan.panHandlers)}
        style={[styles.sheet, { transform: [{ translateY: offset }] }]}
      >
        {disablePan ? null : <View style={styles.grip} />}
        <View style={[{ height }, style]}>{children}</View>
      </Animated.View>
    </View>
  );
}

/** A sheet that slides in from the bottom. */
export function Dialog(props: DialogProps) {
  const [isDrawn, setDrawn] = useState(props.visible);
  if (props.visible && !isDrawn) setDrawn(true);
  if (!isDrawn) return null;
  const sheet = <Sheet {...props} onGone={() => setDrawn(false)} />;
  if (!props.useModal) return sheet;
  return (
    <ModalWindow visible transparent onRequestClose={props.onDismiss}>
      {sheet}
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', overflow: 'hidden' },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  sheet: {
    backgroundColor: 'white',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    paddingBottom: cssLength('env(safe-area-inset-bottom)'),
    touchAction: 'none',
  },
  grip: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2, marginTop: 8, backgroundColor: '#CFD8DC' },
});
