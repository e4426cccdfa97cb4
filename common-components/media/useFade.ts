import { useEffect, useState } from 'react';
import { Animated } from 'react-native';

const FADE_TIME = 300;
/** How long the controls stay visible, in ms. */
const SHOWN_TIME = 3000;

/** Fades without redrawing components. Visible until it is shown for the first time. */
function createFade() {
  const opacity = new Animated.Value(1);
  let isVisible = true;
  let hiding: ReturnType<typeof setTimeout> | undefined;

  function setVisibility(visible: boolean): void {
    clearTimeout(hiding);
    isVisible = visible;
    Animated.timing(opacity, { toValue: visible ? 1 : 0, duration: FADE_TIME, useNativeDriver: false }).start();
    if (visible) hiding = setTimeout(() => setVisibility(false), SHOWN_TIME);
  }
  return { opacity, isVisible: () => isVisible, setVisibility, end: () => clearTimeout(hiding) };
}

export function useFade() {
  const [fade] = useState(createFade);
  useEffect(() => fade.end, [fade]);
  return fade;
}
