import { uniqBy } from 'es-toolkit';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { loadUntilNews } from 'zelto-app-base/model/paging';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

interface Page<Item> {
  items: readonly Item[];
  /** Whether no other page follows. */
  isLast: boolean;
}

interface PagedListOptions<Item, Loaded> {
  /** Loads the page after `last`, or the first one. */
  loadPage(token: string, last?: Loaded): Promise<Loaded>;
  keyOf(item: Item): string;
  /** Called with each page before its items are shown. */
  onPage?(page: Loaded): void;
  /** Time before the first page is loaded, in ms. */
  delay?: number;
}

interface PagedList<Item, Loaded> {
  /** In the order they were first loaded, without duplicates. */
  items: readonly Item[];
  last?: Loaded;
  isEnd: boolean;
  hasFailed: boolean;
}

const EMPTY = { items: [], isEnd: false, hasFailed: false };

/**
 * Loads a list from the service: the first page at once, others with `load`. The list belongs to the signed-in user. When
 * another one signs in, it starts again, and pages that were loaded for the previous one are dropped.
 */
export function usePagedList<Item, Loaded extends Page<Item>>(options: PagedListOptions<Item, Loaded>) {
  const { loadPage, keyOf, onPage, delay } = options;
  const { getState } = useStore<RootState>();
  const token = useSelector(selectToken);
  const person = useSelector(selectPerson);
  const [held, setHeld] = useState<{ person: string | null; list: PagedList<Item, Loaded> }>({ person, list: EMPTY });
  const list: PagedList<Item, Loaded> = held.person === person ? held.list : EMPTY;
  const loading = useRef<{ person: string | null; done: Promise<void> }>(undefined);

  async function addPages(usedToken: string): Promise<void> {
    const isSamePerson = () => selectPerson(getState()) === person;
    let next: PagedList<Item, Loaded> = list;
    const hasNews = await loadUntilNews(async () => {
      const last = await loadPage(usedToken, next.last).catch(() => undefined);
      if (!isSamePerson()) return true;
      if (last) onPage?.(last);
      next = last
        ? { items: uniqBy([...next.items, ...last.items], keyOf), last, isEnd: last.isLast, hasFailed: false }
        : { ...next, hasFailed: true };
      return next.isEnd || next.hasFailed || next.items.length > list.items.length;
    });
    if (loading.current?.person === person) loading.current = undefined;
    if (isSamePerson()) setHeld({ person, list: hasNews ? next : { ...next, isEnd: true } });
  }

  async function load(): Promise<void> {
    if (!token || list.isEnd) return;
    if (loading.current?.person !== person) loading.current = { person, done: addPages(token) };
    await loading.current.done;
  }

  const hasToken = Boolean(token);
  const begin = useEffectEvent(() => void load());
  useEffect(() => {
    if (!delay) return begin();
    const timer = setTimeout(() => begin(), delay);
    return () => clearTimeout(timer);
  }, [person, hasToken, delay]);
  return { ...list, hasToken, load };
}
