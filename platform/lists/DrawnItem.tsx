import { PureComponent, type ReactNode } from 'react';

interface DrawnItemProps<Item> {
  item: Item;
  index: number;
  renderItem(item: Item, index: number): ReactNode;
  /** Only compared: a new value redraws the item. */
  extraData: unknown;
}

interface Attempt {
  item?: unknown;
  hasFailed?: boolean;
}

/**
 * One item of a list. When a list gets new rows, the others aren't redrawn. An item that can't be drawn is left out and
 * doesn't break the list.
 */
export class DrawnItem<Item> extends PureComponent<DrawnItemProps<Item>, Attempt> {
  override state: Attempt = {};

  static getDerivedStateFromError(): Attempt {
    return { hasFailed: true };
  }

  static getDerivedStateFromProps({ item }: DrawnItemProps<unknown>, attempt: Attempt): Attempt | null {
    return item === attempt.item ? null : { item, hasFailed: false };
  }

  override render(): ReactNode {
    const { item, index, renderItem } = this.props;
    return this.state.hasFailed ? null : renderItem(item, index);
  }
}
