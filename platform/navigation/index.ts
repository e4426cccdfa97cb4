export { addPopup, onBack } from './back';
export { findTab } from './BottomTabs';
export { SCREEN_FAILURE } from './components';
export { useSelectorAlways } from './heldStore';
export { Navigation } from './operations';
export type * from './options';
export { start } from './start';
export type * from './types';
