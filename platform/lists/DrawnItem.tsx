import { memo, type ReactNode } from 'react';

interface DrawnItemProps<Item> {
  item: Item;
  index: number;
  renderItem(item: Item, index: number): ReactNode;
  /** Compared only: another value draws the item again. */
  extraData: unknown;
}

/** One item of a list. A list that gets new rows draws no other row again. */
export const DrawnItem = memo(({ item, index, renderItem }: DrawnItemProps<unknown>) => renderItem(item, index)) as <
  Item,
>(
  props: DrawnItemProps<Item>,
) => ReactNode;
