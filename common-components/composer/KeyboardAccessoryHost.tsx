import { Suspense, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { StyleSheet, Text, View, type Animated, type StyleProp, type ViewStyle } from 'react-native';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { PRIMARY } from 'common-components/theme/colors';
import { RATIO_WIDE } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER, H5_TEXT, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { addKeyboard, useAnyKeyboard, useKeyboardHeight, useShortening } from 'platform/keyboard';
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

/** Sends the phone's keyboard away, once, when another is opened while the field is being written in. */
function useBlur({ kbComponent, kbInputRef }: KeyboardAccessoryHostProps, isKeyboardShown: boolean): void {
  const isWritten = useRef(false);
  useEffect(() => {
    isWritten.current = Boolean(kbComponent && kbInputRef?.current?.isFocused());
  }, [kbComponent, kbInputRef]);
  useEffect(() => {
    if (!kbComponent || !isKeyboardShown || !isWritten.current) return undefined;
    const timer = setTimeout(() => {
      isWritten.current = false;
      kbInputRef?.current?.blur();
    }, BLUR_DELAY);
    return () => clearTimeout(timer);
  }, [kbComponent, isKeyboardShown, kbInputRef]);
}

/** Tells how much of the page the host takes, whether its size changes or its place. */
function useHeightReports({ animatedHeight, onHeightChange }: KeyboardAccessoryHostProps, hiddenHeight: number) {
  const [size, setSize] = useState(0);
  const height = size - hiddenHeight;
  const reported = useRef(0);
  useLayoutEffect(() => {
    if (height === reported.current || !size) return;
    reported.current = height;
    animatedHeight?.setValue(height);
    onHeightChange?.(height);
  });
  return setSize;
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

  // The page ends above the phone's keyboard. What takes its place lies below that end until the keyboard has gone.
  const shortening = useShortening();
  const hiddenHeight = isOpen ? shortening : 0;
  const setSize = useHeightReports(props, hiddenHeight);
  const hasKeyboard = useAnyKeyboard();
  return (
    <View
      style={[styles.host, { bottom: -hiddenHeight }]}
      onLayout={({ nativeEvent }) => setSize(nativeEvent.layout.height)}
    >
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
  host: { position: 'absolute', left: 0, right: 0 },
  screenEnd: { height: SCREEN_END_HEIGHT } as unknown as ViewStyle,
  panel: { backgroundColor: 'white' },
  unknown: { flex: 1, backgroundColor: PRIMARY },
  message: { color: 'white' },
});
