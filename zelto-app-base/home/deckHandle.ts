import { currentTime } from 'platform/clock';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { TIME_MIN } from 'zelto-app-base/model/domain';

/** Index of the first card. */
export const START_INDEX = 0;

type SetTabIndex = (index: number) => void;

let lastHomeRefreshTime = 0;
let setTabIndex: SetTabIndex | undefined;

const REFRESH_INTERVAL = 3 * TIME_MIN;

export const isHomeRefreshDue = (): boolean => elapsedSince(lastHomeRefreshTime) > REFRESH_INTERVAL;

export function markHomeRefreshed(time = currentTime()): void {
  lastHomeRefreshTime = time;
}

/** If there are two home screens, the newer one is used. */
export function registerHomeDeck(move: SetTabIndex): void {
  setTabIndex = move;
}

/** Scrolls the home screen to a card. `refreshed` marks the feed as just loaded, so that it isn't loaded again. */
export function scrollHomeToIndex(index = START_INDEX, refreshed = false): void {
  if (refreshed) markHomeRefreshed();
  setTabIndex?.(index);
}
