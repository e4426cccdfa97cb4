/*
 * A hook that feeds a paged list from the content search, limited to one scope. Each page carries
 * the service's search id and next token, which `loadPage` sends back to get the page after it.
 * Pages of the scope 'user' are also written to the contacts in the store.
 */
import { useDispatch } from 'react-redux';
import { usePagedList } from 'common-components/lists/usePagedList';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { updateContacts } from 'zelto-app-base/people/state';
import { searchContent } from 'zelto-app-base/service-client/posts';
import type { Dispatch } from 'zelto-app-base/store/types';
import type { SearchScope } from './openers';

interface ResultPage<Item> {
  items: readonly Item[];
  /** The service's id for this search, sent with the request for the next page. */
  searchId?: string;
  nextToken?: PagingToken;
  isLast: boolean;
}

/** Loads the results for a text page by page. */
export function useSearchResults<Item extends { id: string }>(scope: SearchScope, hint = '') {
  const dispatch = useDispatch<Dispatch>();
  return usePagedList<Item, ResultPage<Item>>({
    async loadPage(token, last) {
      // A blank hint gives one empty, final page without asking the service.
      if (isBlank(hint)) return { items: [], isLast: true };
      const request = { hint, filters: [scope], searchId: last?.searchId, nextToken: last?.nextToken };
      const { payload } = await searchContent(token, request);
      const { objects, searchId, nextToken } = payload?.results?.[0] ?? {};
      // An answer without results becomes an empty page instead of an error.
      return { items: (objects ?? []) as unknown as Item[], searchId, nextToken, isLast: isBlank(nextToken) };
    },
    keyOf: ({ id }) => id,
    onPage({ items }) {
      if (scope === 'user') dispatch(updateContacts([...items]));
    },
  });
}
