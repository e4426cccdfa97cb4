// Comes with the screens on which it is read out, after the app's first load.
export { spokenNames } from './tables/spokenNames';
