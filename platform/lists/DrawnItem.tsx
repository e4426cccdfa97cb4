import { memo, type ReactNode } from 'react';

interface DrawnItemProps<Item> {
  item: Item;
  index: number;
  renderItem(item: Item, index: number): ReactNode;
  /** Only compared: a new value redraws the item. */
  extraData: unknown;
}

/** One item of a list. When a list gets new rows, the others aren't redrawn. */
export const DrawnItem = memo(({ item, index, renderItem }: DrawnItemProps<unknown>) => renderItem(item, index)) as <
  Item,
>(
  props: DrawnItemProps<Item>,
) => ReactNode;
