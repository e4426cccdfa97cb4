/** So many pages in a row may bring nothing new. Their tokens may go round. */
const MOST_PAGES = 5;

/**
 * Loads a list's next pages until one has news, since a list asks only once for more at its end. `loadPage` tells whether
 * its reader has to wait no longer. Gives false for a list that doesn't get on: it counts as complete.
 */
export async function loadUntilNews(loadPage: () => Promise<boolean>): Promise<boolean> {
  for (let pages = 0; pages < MOST_PAGES; pages += 1) {
    if (await loadPage()) return true;
  }
  return false;
}
