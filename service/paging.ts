export interface PageRequest {
  size?: number;
  nextToken?: string | null;
}

export interface Page<Item> {
  items: Item[];
  /** `null` means that there are no more pages. If the field is missing, clients start again from the beginning. */
  nextToken: string | null;
}

/**
 * One page of a list. The token is the id of the last item sent. `belongs` is checked only after finding that item, so
 * that paging still works if it has left the list.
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
