const isSpare = (state: unknown): boolean => (state as { isSpare?: boolean } | null)?.isSpare === true;

let isLeaving = false;

/**
 * One spare entry in the page's history turns the browser's back button into the phone's. It is added at a touch, since
 * browsers skip entries that were made without one, and entered again after every press that the app has consumed.
 */
export function listenToBack(press: () => Promise<boolean>): void {
  const addSpareEntry = () => {
    if (!isSpare(history.state)) history.pushState({ isSpare: true }, '');
  };
  addEventListener('pointerup', addSpareEntry, true);
  addEventListener('keydown', addSpareEntry, true);

  addEventListener('popstate', async ({ state }) => {
    if (isSpare(state)) return;
    if (!isLeaving && (await press())) history.forward();
    else history.back();
    isLeaving = false;
  });
}

/** Goes where the browser was before the app. In a new tab there is no such page: then the next press on back leaves it. */
export function leavePage(): void {
  isLeaving = isSpare(history.state);
  history.back();
}
