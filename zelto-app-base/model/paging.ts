import type { PagingToken } from './records';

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

/**
 * Returns a function that adds the page for `token` to its list. If the list was reloaded meanwhile, it does nothing,
 * because the page would leave a gap. The page can be added again, from a newer answer.
 */
export function addingPage(readToken: () => PagingToken, token: PagingToken) {
  let expected: PagingToken = token || undefined;
  return (add: () => void): void => {
    if (expected !== undefined && readToken() !== expected) return;
    add();
    expected = readToken();
  };
}
