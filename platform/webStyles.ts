/*
 * Adds browser-only CSS properties to React Native's view style, with the value types that React
 * gives them, by merging an interface into the library's own declaration; nothing of it remains at
 * run time.
 */
import type { CSSProperties } from 'react';
import type { TextStyle } from 'react-native';

/** Properties that the component library passes on to the browser, but that are missing in its types. */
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
  | 'textWrap'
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

/**
 * The path has to be the module that declares ViewStyle, since TypeScript merges interfaces only
 * within the same module.
 */
declare module 'react-native/Libraries/StyleSheet/StyleSheetTypes' {
  interface ViewStyle extends WebStyle {}
}
