const isSpare = (state: unknown): boolean => (state as { isSpare?: boolean } | null)?.isSpare === true;

let isLeaving = false;

/**
 * An extra entry in the browser's history lets the app handle the back button. It is added on a touch, since browsers
 * skip entries that were added without one, and restored after each press that the app has handled.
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

/** Returns to the page before the app. In a new tab there is none, so the next press on back closes the tab. */
export function leavePage(): void {
  isLeaving = isSpare(history.state);
  history.back();
}
