/** The first card. */
export const START_INDEX = 0;

type SetTabIndex = (index: number) => void;

let lastHomeRefreshTime = 0;
let setTabIndex: SetTabIndex | undefined;

/** When the home feed was last loaded anew, or counts as if it had been. */
export const getLastHomeRefreshTime = (): number => lastHomeRefreshTime;

export function markHomeRefreshed(time = Date.now()): void {
  lastHomeRefreshTime = time;
}

/** Of two home screens the one made last is moved. */
export function registerHomeDeck(move: SetTabIndex): void {
  setTabIndex = move;
}

/** Takes the home screen to a card. With `refreshed` the feed counts as just loaded, so that it isn't loaded again. */
export function scrollHomeToIndex(index = START_INDEX, refreshed = false): void {
  if (refreshed) markHomeRefreshed();
  setTabIndex?.(index);
}
