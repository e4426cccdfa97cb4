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
 * Returns a function that adds the page for `token` to its list, and later perhaps the same page from a newer answer. If
 * the list was reloaded or continued meanwhile, it does nothing and returns false, because that would leave a gap.
 */
export function createPageAdder(readToken: () => PagingToken, token?: PagingToken) {
  let expected: PagingToken = token || undefined;
  return (add: () => void): boolean => {
    if (expected !== undefined && readToken() !== expected) return false;
    add();
    expected = readToken();
    return true;
  };
}
