// Comes with live video, after the app's first load.
export { liveStrings } from './tables/liveStrings';
