// Texts for screen readers that are needed only after the app's first load.
export { spokenNames } from './tables/spokenNames';
