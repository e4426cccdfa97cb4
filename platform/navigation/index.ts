export { onBack } from './back';
export { findTab } from './BottomTabs';
export { useSelectorAlways } from './heldStore';
export { Navigation } from './operations';
export type * from './options';
export { start } from './start';
export type * from './types';
