import { useCallback, useEffect, useRef, useState, type ReactElement, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { PagedList, type PagedListHandle } from 'platform/lists';

export interface PagerRoute {
  key: string;
}

export interface PagerProps<Route extends PagerRoute> {
  routes: readonly Route[];
  /** Index of the current page. */
  index: number;
  /** Should be the same function on every render, since a new one redraws the pages. */
  renderPage(route: Route, index: number): ReactNode;
  /** Called when the user has turned the page. */
  onIndexChange(index: number): void;
  swipeEnabled?: boolean;
  /**
   * Which pages are mounted: the current one and its neighbours ("near"), all that have been shown ("visited"), or all
   * ("all").
   */
  pages?: 'near' | 'visited' | 'all';
  style?: StyleProp<ViewStyle>;
}

const keyOf = ({ key }: PagerRoute) => key;

/** Pages that the user turns by swiping and the parent by `index`, often used with a `TabBar`. */
export function Pager<Route extends PagerRoute>(props: PagerProps<Route>): ReactElement {
  const { routes, index, renderPage, onIndexChange, swipeEnabled = true, pages = 'near', style } = props;
  const list = useRef<PagedListHandle>(null);
  /** The page that the parent knows about. */
  const shown = useRef(index);
  const [visited, setVisited] = useState<readonly string[]>([]);

  function visit(...indexes: number[]) {
    const keys = indexes.flatMap((at) => routes[at]?.key ?? []).filter((key) => !visited.includes(key));
    if (keys.length) setVisited([...visited, ...keys]);
  }
  if (pages === 'visited') visit(index);

  useEffect(() => {
    if (shown.current === index) return;
    shown.current = index;
    list.current!.scrollToIndex({ index, animated: true });
  }, [index]);

  const exists = useCallback(({ key }: Route) => pages !== 'visited' || visited.includes(key), [pages, visited]);
  const renderItem = useCallback(
    (route: Route, at: number) => (exists(route) ? renderPage(route, at) : null),
    [exists, renderPage],
  );
  return (
    <PagedList
      ref={list}
      data={routes}
      keyOf={keyOf}
      startIndex={index}
      scrollEnabled={swipeEnabled}
      keeps={pages === 'near' ? undefined : exists}
      renderItem={renderItem}
      onScroll={pages === 'visited' ? (at) => visit(Math.floor(at), Math.ceil(at)) : undefined}
      onSettled={(settled) => {
        if (settled === shown.current) return;
        shown.current = settled;
        onIndexChange(settled);
      }}
      style={style}
    />
  );
}
