/** Number of pages in a row that may bring nothing new. The service may repeat its page tokens. */
const MOST_PAGES = 5;

/**
 * Loads pages until one brings something new, because a list requests more only once when its end is reached.
 * `loadPage` returns true when the list can stop waiting. Returns false if no page brought anything; the list then
 * counts as complete.
 */
export async function loadUntilNews(loadPage: () => Promise<boolean>): Promise<boolean> {
  for (let pages = 0; pages < MOST_PAGES; pages += 1) {
    if (await loadPage()) return true;
  }
  return false;
}
