import { Suspense, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import { StyleSheet, Text, View, type Animated, type StyleProp, type ViewStyle } from 'react-native';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { PRIMARY } from 'common-components/theme/colors';
import { RATIO_WIDE } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER, H5_TEXT, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { addKeyboard, useAnyKeyboard, useKeyboardHeight } from 'platform/keyboard';
import { heightOf } from 'platform/layout';
import { cssLength } from 'platform/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CUSTOM_KEYBOARDS, type CustomKeyboardProps } from './customKeyboards';

/** The text field that the keyboards belong to. */
interface Field {
  blur(): void;
  isFocused(): boolean;
}

export interface KeyboardAccessoryHostProps extends CustomKeyboardProps {
  /** The bar above the open keyboard. */
  renderContent(): ReactNode;
  /** Name of the custom keyboard to show instead of the phone's. */
  kbComponent?: string | null;
  kbInitialProps?: object;
  kbInputRef?: RefObject<Field | null>;
  /** Assumed height of the phone's keyboard until it has been measured. */
  initKeyboardHeight?: number;
  /** Background of the phone's gesture area below the bar. */
  safeViewBackgroundColor?: string;
  /** Both receive the total height of bar and keyboard. */
  animatedHeight?: Animated.Value;
  onHeightChange?(height: number): void;
  /** Called to close all keyboards, including the custom one. */
  onRequestClose?(): void;
  /** Called when the custom keyboard has closed. */
  onDismissAccessoryKeyboard?(): void;
}

const LEAST_PANEL_HEIGHT = DeviceInfo.screenWidth / RATIO_WIDE;

/** How long the phone's keyboard stays open while a custom one replaces it, in ms. */
const BLUR_DELAY = 300;

/**
 * Removes the focus from the field when a custom keyboard opens, which closes the phone's keyboard. If the field kept
 * the focus, touching it again would not be reported.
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

/** Reports the height before it is drawn, so that the content above changes at the same time. */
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

/** Keeps a bar at the bottom of the page, above the phone's keyboard or a custom one. */
export function KeyboardAccessoryHost(props: KeyboardAccessoryHostProps) {
  const { renderContent, kbComponent, kbInitialProps, routeKey, initKeyboardHeight = 0 } = props;
  const { safeViewBackgroundColor: backgroundColor = 'white', onRequestClose, onDismissAccessoryKeyboard } = props;
  const shownHeight = useKeyboardHeight();
  const [keyboardHeight, setKeyboardHeight] = useState(initKeyboardHeight);
  if (shownHeight && shownHeight !== keyboardHeight) setKeyboardHeight(shownHeight);
  useBlur(props, shownHeight > 0);

  // before the effects that change the height of the page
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

/** Height of the phone's gesture area at the bottom of the screen. */
const GESTURE_HEIGHT = 'env(safe-area-inset-bottom, 0px)';

/** A custom keyboard reaches the bottom of the screen. On Android the page ends above the gesture area. */
const panelStyle = (height: number) =>
  [
    styles.panel,
    DeviceInfo.isIos ? { height, paddingBottom: GESTURE_HEIGHT } : { height: `calc(${height}px - ${GESTURE_HEIGHT})` },
  ] as StyleProp<ViewStyle>;

const styles = StyleSheet.create({
  host: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  screenEnd: { height: cssLength(SCREEN_END_HEIGHT) },
  panel: { backgroundColor: 'white' },
  unknown: { flex: 1, backgroundColor: PRIMARY },
  message: { color: 'white' },
});
