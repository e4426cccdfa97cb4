// Texts for live video, loaded together with it.
export { liveStrings } from './tables/liveStrings';
