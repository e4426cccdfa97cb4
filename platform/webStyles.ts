import type { CSSProperties } from 'react';
import type { TextStyle } from 'react-native';

/** Properties that the component set passes on to the browser, although its types don't know them. */
type WebProperty =
  | 'animationDelay'
  | 'animationDirection'
  | 'animationDuration'
  | 'animationFillMode'
  | 'animationIterationCount'
  | 'animationTimingFunction'
  | 'backgroundClip'
  | 'backgroundImage'
  | 'containIntrinsicSize'
  | 'contentVisibility'
  | 'maskImage'
  | 'overflowX'
  | 'overflowY'
  | 'paintOrder'
  | 'touchAction'
  | 'transition'
  | 'transitionDuration'
  | 'transitionProperty'
  | 'transitionTimingFunction'
  | 'visibility'
  | 'WebkitTextSizeAdjust'
  | 'WebkitTextStroke'
  | 'WebkitTouchCallout'
  | 'whiteSpace';

interface WebStyle extends Pick<CSSProperties, WebProperty> {
  animationKeyframes?: object;
  textSizeAdjust?: string;
  userSelect?: TextStyle['userSelect'];
}

declare module 'react-native/Libraries/StyleSheet/StyleSheetTypes' {
  interface ViewStyle extends WebStyle {}
}
