export { appState, onAppState, onMemoryWarning, onPageEnd, type AppState } from './appState';
export { nativeEvents, type NativeEventName } from './nativeEvents';
export { isMotionReduced, lockOrientation, onLeaveImmersive, setKeepScreenOn, ZeltoUtilManager } from './screen';
export { statusBar, type StatusBarStyle } from './statusBar';
