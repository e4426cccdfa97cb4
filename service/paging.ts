export interface PageRequest {
  size?: number;
  nextToken?: string | null;
}

export interface Page<Item> {
  items: Item[];
  /** `null` says that nothing follows; lists that miss it start over. */
  nextToken: string | null;
}

/**
 * One page of a list. A token is the id of the last item sent. `belongs` is asked afterwards, so that paging goes on
 * behind an item that has left the list since.
 */
export function page<Item extends { id: string }>(
  list: Iterable<Item>,
  { size, nextToken }: PageRequest,
  belongs: (item: Item) => boolean = () => true,
): Page<Item> {
  const all = [...list];
  const start = nextToken ? all.findIndex(({ id }) => id === nextToken) + 1 : 0;
  if (nextToken && !start) return { items: [], nextToken: null };
  const rest = all.slice(start).filter(belongs);
  const items = rest.slice(0, size || 20);
  return { items, nextToken: items.length < rest.length ? items.at(-1)!.id : null };
}
