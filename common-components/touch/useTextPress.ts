import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

const LONG_PRESS_TIME = 500;

/** Lets a text be long-pressed as well as pressed: a browser's texts know short presses only. */
export function useTextPress(onPress: () => void, onLongPress: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isLongPress = useRef(false);
  const letGo = () => clearTimeout(timer.current);
  useEffect(() => letGo, []);
  return {
    selectable: false,
    onStartShouldSetResponder: () => true,
    onResponderGrant() {
      letGo();
      isLongPress.current = false;
      timer.current = setTimeout(() => {
        isLongPress.current = true;
        onLongPress();
      }, LONG_PRESS_TIME);
    },
    // the browser may take the same touch for a long press of its own a moment earlier
    onResponderTerminationRequest: ({ nativeEvent }: GestureResponderEvent) =>
      (nativeEvent as { type?: string }).type !== 'contextmenu',
    onResponderRelease: letGo,
    onResponderTerminate: letGo,
    onPress() {
      // a mouse clicks after a long press too
      if (!isLongPress.current) onPress();
    },
  };
}
