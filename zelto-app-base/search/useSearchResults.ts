import { uniqBy } from 'es-toolkit';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useDispatch } from 'react-redux';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { SearchResults } from 'zelto-app-base/service-client/posts';
import type { Dispatch } from 'zelto-app-base/store/types';
import type { SearchScope } from './openers';
import { search } from './operations';

interface Found<Item> {
  /** In the order they were first loaded. */
  items: readonly Item[];
  /** The service's id for this search, sent with the request for the next page. */
  searchId?: string;
  nextToken?: PagingToken;
  /** Result of the last load: "found" with a page, "empty" with an answer but no page, "failed" without an answer. */
  outcome?: 'found' | 'empty' | 'failed';
}

function addPage<Item extends { id: string }>(found: Found<Item>, page?: SearchResults | null): Found<Item> {
  if (!page) return { ...found, outcome: page === null ? 'empty' : 'failed' };
  const { objects, searchId, nextToken } = page;
  const items = uniqBy([...found.items, ...((objects ?? []) as unknown as Item[])], ({ id }) => id);
  return { items, searchId, nextToken, outcome: 'found' };
}

/** Loads the results for a text page by page. */
export function useSearchResults<Item extends { id: string }>(scope: SearchScope, hint: string | undefined) {
  const dispatch = useDispatch<Dispatch>();
  const [found, setFound] = useState<Found<Item>>({ items: [] });
  const loading = useRef<Promise<void>>(undefined);

  async function load(): Promise<void> {
    if (isBlank(hint)) return;
    const { searchId, nextToken } = found;
    const request = { hint, filters: [scope], searchId, nextToken };
    loading.current ??= dispatch(search(request, (page) => setFound(addPage(found, page)))).finally(() => {
      loading.current = undefined;
    });
    await loading.current;
  }

  const begin = useEffectEvent(() => void load());
  useEffect(() => begin(), []);
  return { ...found, load };
}
