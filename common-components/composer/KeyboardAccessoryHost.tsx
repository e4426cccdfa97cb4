import { Suspense, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { StyleSheet, Text, View, type Animated, type StyleProp, type ViewStyle } from 'react-native';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { PRIMARY } from 'common-components/theme/colors';
import { RATIO_WIDE } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER, H5_TEXT, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { addKeyboard, useAnyKeyboard, useKeyboardHeight } from 'platform/keyboard';
import { heightOf } from 'platform/layout';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CUSTOM_KEYBOARDS, type CustomKeyboardProps } from './customKeyboards';

/** The field under which the keyboards open. */
interface Field {
  blur(): void;
  isFocused(): boolean;
}

export interface KeyboardAccessoryHostProps extends CustomKeyboardProps {
  /** The bar that stays above whichever keyboard is open. */
  renderContent(): ReactNode;
  /** The name of what stands in place of the phone's keyboard. */
  kbComponent?: string | null;
  kbInitialProps?: object;
  kbInputRef?: RefObject<Field | null>;
  /** What is assumed of the phone's keyboard until it has shown itself. */
  initKeyboardHeight?: number;
  /** Of the strip below the bar that some phones keep for gestures. */
  safeViewBackgroundColor?: string;
  /** Both get the height that bar and keyboard take of the page. */
  animatedHeight?: Animated.Value;
  onHeightChange?(height: number): void;
  /** Every keyboard is dismissed, the one here too. */
  onRequestClose?(): void;
  /** The keyboard here has gone. */
  onDismissAccessoryKeyboard?(): void;
}

const LEAST_PANEL_HEIGHT = DeviceInfo.screenWidth / RATIO_WIDE;

/** How long the phone's keyboard stays over one that takes its place, in ms. */
const BLUR_DELAY = 300;

/**
 * Leaves the field, once, when another keyboard is opened while it has the focus, and with that sends the phone's keyboard
 * away. A field that kept the focus would tell nobody that it is touched again.
 */
function useBlur({ kbComponent, kbInputRef }: KeyboardAccessoryHostProps, isKeyboardShown: boolean): void {
  const isWritten = useRef(false);
  useEffect(() => {
    isWritten.current = Boolean(kbComponent && kbInputRef?.current?.isFocused());
  }, [kbComponent, kbInputRef]);
  useEffect(() => {
    if (!kbComponent || !isWritten.current) return undefined;
    const leave = () => {
      isWritten.current = false;
      kbInputRef?.current?.blur();
    };
    const timer = setTimeout(leave, isKeyboardShown ? BLUR_DELAY : 0);
    return () => clearTimeout(timer);
  }, [kbComponent, isKeyboardShown, kbInputRef]);
}

/** Tells how much of the page the host takes, before that is seen: what stands above changes with it. */
function useHeightReports({ animatedHeight, onHeightChange }: KeyboardAccessoryHostProps) {
  const host = useRef<View>(null);
  const reported = useRef(0);
  function report() {
    const height = heightOf(host.current);
    if (height === reported.current || !height) return;
    reported.current = height;
    animatedHeight?.setValue(height);
    onHeightChange?.(height);
  }
  useLayoutEffect(report);
  return { ref: host, onLayout: report };
}

function Panel({ name, ...props }: CustomKeyboardProps & { name: string }) {
  const Keyboard = CUSTOM_KEYBOARDS[name];
  if (!Keyboard) {
    return (
      <View style={[styles.unknown, CENTER_ALL_CONTAINER]}>
        <Text style={[H5_TEXT, styles.message]}>Oops! Error</Text>
      </View>
    );
  }
  return (
    <Suspense fallback={<LoadingIndicator />}>
      <Keyboard {...props} />
    </Suspense>
  );
}

/** Keeps a bar at the end of the page, above the phone's keyboard or one of the app's own. */
export function KeyboardAccessoryHost(props: KeyboardAccessoryHostProps) {
  const { renderContent, kbComponent, kbInitialProps, routeKey, initKeyboardHeight = 0 } = props;
  const { safeViewBackgroundColor: backgroundColor = 'white', onRequestClose, onDismissAccessoryKeyboard } = props;
  const shownHeight = useKeyboardHeight();
  const [keyboardHeight, setKeyboardHeight] = useState(initKeyboardHeight);
  if (shownHeight && shownHeight !== keyboardHeight) setKeyboardHeight(shownHeight);
  useBlur(props, shownHeight > 0);

  // goes before the page gets its new height
  const heightReports = useHeightReports(props);
  const isOpen = Boolean(kbComponent);
  const requestClose = useEffectEvent(() => onRequestClose?.());
  const reportEnd = useEffectEvent(() => onDismissAccessoryKeyboard?.());
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    const keyboard = addKeyboard(() => requestClose());
    return () => {
      keyboard.remove();
      reportEnd();
    };
  }, [isOpen]);

  const hasKeyboard = useAnyKeyboard();
  return (
    <View {...heightReports} style={styles.host}>
      {renderContent()}
      {hasKeyboard ? null : <View style={[styles.screenEnd, { backgroundColor }]} />}
      {kbComponent ? (
        <View style={panelStyle(Math.max(keyboardHeight, LEAST_PANEL_HEIGHT))}>
          <Panel {...kbInitialProps} routeKey={routeKey} name={kbComponent} />
        </View>
      ) : null}
    </View>
  );
}

/** The strip at the end of the screen that a phone keeps for its gestures. */
const GESTURE_HEIGHT = 'env(safe-area-inset-bottom, 0px)';

/** A keyboard reaches the end of the screen. On Android the page ends before. */
const panelStyle = (height: number) =>
  [
    styles.panel,
    DeviceInfo.isIos ? { height, paddingBottom: GESTURE_HEIGHT } : { height: `calc(${height}px - ${GESTURE_HEIGHT})` },
  ] as StyleProp<ViewStyle>;

const styles = StyleSheet.create({
  host: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  screenEnd: { height: SCREEN_END_HEIGHT } as unknown as ViewStyle,
  panel: { backgroundColor: 'white' },
  unknown: { flex: 1, backgroundColor: PRIMARY },
  message: { color: 'white' },
});
