import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { cancelPress } from 'platform/touch/touchable';

const LONG_PRESS_TIME = 500;

/** Adds long presses to a text, since the browser supports only short ones there. */
export function useTextPress(onPress: () => void, onLongPress: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isLongPress = useRef(false);
  const cancel = () => clearTimeout(timer.current);
  useEffect(() => cancel, []);
  return {
    selectable: false,
    onStartShouldSetResponder: () => true,
    onResponderGrant() {
      cancel();
      isLongPress.current = false;
      timer.current = setTimeout(() => {
        isLongPress.current = true;
        cancelPress();
        onLongPress();
      }, LONG_PRESS_TIME);
    },
    // the browser may recognise its own long press a moment earlier
    onResponderTerminationRequest: ({ nativeEvent }: GestureResponderEvent) =>
      (nativeEvent as { type?: string }).type !== 'contextmenu',
    onResponderRelease: cancel,
    onResponderTerminate: cancel,
    onPress() {
      // a mouse also clicks after a long press
      if (!isLongPress.current) onPress();
    },
  };
}
