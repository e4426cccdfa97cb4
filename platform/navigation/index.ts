export { onBack } from './back';
export { findTab } from './BottomTabs';
export { wholeStore } from './heldStore';
export { Navigation } from './operations';
export type * from './options';
export { start } from './start';
export type * from './types';
