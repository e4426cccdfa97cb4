import { memo, type ReactNode } from 'react';
import { useWhole, type Passage } from './passage';

interface DrawnItemProps<Item> {
  item: Item;
  index: number;
  renderItem(item: Item, index: number): ReactNode;
  /** Compared only: another value draws the item again. */
  extraData: unknown;
}

/** One item of a list. A list that scrolls or gets new rows draws no other row again. */
export const DrawnItem = memo(({ item, index, renderItem }: DrawnItemProps<unknown>) => renderItem(item, index)) as <
  Item,
>(
  props: DrawnItemProps<Item>,
) => ReactNode;

interface PassingItemProps<Item> extends DrawnItemProps<Item> {
  renderPassing(item: Item, index: number): ReactNode;
  passage: Passage;
}

/** The same for lists whose rows are drawn lightly while they go by too fast to be read. */
export const PassingItem = memo(({ item, index, renderItem, renderPassing, passage }: PassingItemProps<unknown>) =>
  useWhole(passage, index) ? renderItem(item, index) : renderPassing(item, index),
) as <Item>(props: PassingItemProps<Item>) => ReactNode;
