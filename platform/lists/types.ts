import type { ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** Where a list or scroll view stands, all lengths along its own direction. */
export interface ScrollEvent {
  offset: number;
  /** What bars laid over the start of the content take; nothing in a browser page. */
  topInset: number;
  contentLength: number;
  viewLength: number;
}

export interface ScrollHandle {
  scrollToOffset(target: { offset: number; animated?: boolean }): void;
  scrollToEnd(target?: { animated?: boolean }): void;
}

export interface ScrollProps {
  horizontal?: boolean;
  /** Whether the end gives way to a pull; on by default. */
  bounces?: boolean;
  scrollEnabled?: boolean;
  showsVerticalScrollIndicator?: boolean;
  showsHorizontalScrollIndicator?: boolean;
  /** Whether a tap on the phone's status bar leads to the top. A browser tells of no such tap. */
  scrollsToTop?: boolean;
  /** Whether dragging closes the keyboard; "none" by default. */
  keyboardDismissMode?: 'interactive' | 'on-drag' | 'none';
  /**
   * Whether a tap leaves the keyboard up: any with "always", one on a touchable with "handled", none by default. It reaches
   * the rows either way.
   */
  keyboardShouldPersistTaps?: 'always' | 'handled' | 'never';
  /** The least time between two scroll events in ms; the last one always comes. */
  scrollEventThrottle?: number;
  onScroll?(event: ScrollEvent): void;
  /** Comes once the finger scrolls or presses something, which can't move away under it any more. */
  onTouchStart?(): void;
  onTouchEnd?(): void;
  /** Whether the pull spinner turns. Pulling works once `onRefresh` is given. */
  refreshing?: boolean;
  onRefresh?(): void;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  testID?: string;
}

export interface ScrollViewProps extends ScrollProps {
  onContentSizeChange?(width: number, height: number): void;
  children?: ReactNode;
  ref?: Ref<ScrollHandle>;
}

export interface RowInView {
  key: string;
  index: number;
  /** In a report of changes: whether the row came into view or left it. */
  inView: boolean;
}

/** A row is in view once `percent` of it has been on screen for `time` ms. */
export interface InViewRule {
  percent: number;
  time?: number;
  /** Called when the rows in view change: all of them in list order, and those that came or left. */
  onChange(inView: readonly RowInView[], changed: readonly RowInView[]): void;
}

/** Where a row comes to rest: at the start of the view (0, the default), in its middle or at its end (1). */
export type ViewPosition = 0 | 0.5 | 1;

export interface ListHandle extends ScrollHandle {
  scrollToIndex(target: { index: number; animated?: boolean; viewPosition?: ViewPosition }): void;
}

export interface ListProps<Item> extends ScrollProps {
  data: readonly Item[];
  /** Unique among the rows. The function of the first render serves for good. */
  keyOf(item: Item): string;
  /** Best the same function on every render: a new one draws the rows again. */
  renderItem(item: Item, index: number): ReactNode;
  /**
   * Draws what stands for an item, at the same size, while the list goes by too fast to be read. The less that is, the
   * smoother a slow phone scrolls.
   */
  renderPassing?(item: Item, index: number): ReactNode;
  /** What kind of row an item is. Rows of one kind share the size in `sizes`. */
  typeOf?(item: Item, index: number): string;
  /** Fixed lengths by kind of row ("" without `typeOf`); rows of other kinds are measured. */
  sizes?: Readonly<Record<string, number | undefined>>;
  /** A first guess at the length of a row that is measured. */
  estimatedItemSize?: number;
  /** How many rows are drawn beyond each end of the view. */
  rowsAhead?: number;
  columns?: number;
  /** Whether screen readers count the rows. Nothing but rows may stand before them then. */
  isCounted?: boolean;
  /** A chat: opens at its end and follows it. Rows, header and footer stay in reading order. */
  inverted?: boolean;
  /** Anything that `renderItem` reads besides the item: a change draws the rows again. */
  extraData?: unknown;
  ListHeaderComponent?: ReactNode;
  ListFooterComponent?: ReactNode;
  ListEmptyComponent?: ReactNode;
  /** The start or the end of the rows is less than a view away; once for the same first or last row. */
  onStartReached?(): void;
  onEndReached?(): void;
  /** As many rules on every render. */
  inView?: readonly InViewRule[];
  ref?: Ref<ListHandle>;
}

export interface PagedListProps<Item> {
  data: readonly Item[];
  keyOf(item: Item): string;
  renderItem(item: Item, index: number): ReactNode;
  startIndex?: number;
  scrollEnabled?: boolean;
  /** Whether a page exists also while it is neither on screen nor next to it. */
  keeps?(item: Item): boolean;
  extraData?: unknown;
  /** A page has come to rest, also when it is the one that was left. */
  onSettled?(index: number): void;
  /** Where the pages stand, in pages: 1.25 is a quarter of the way from page 1 to page 2. */
  onScroll?(position: number): void;
  /** The last page or the one before it is on screen; once for the same last page. */
  onEndReached?(): void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<PagedListHandle>;
}

export interface PagedListHandle {
  scrollToIndex(target: { index: number; animated?: boolean }): void;
}

export interface ListSection<Item> {
  key: string;
  data: readonly Item[];
}

export interface SectionListHandle extends ScrollHandle {
  scrollToLocation(target: {
    sectionIndex: number;
    itemIndex: number;
    animated?: boolean;
    viewPosition?: ViewPosition;
  }): void;
}

export interface SectionListProps<Item, Section extends ListSection<Item>> extends Omit<
  ListProps<Item>,
  'data' | 'renderItem' | 'renderPassing' | 'typeOf' | 'sizes' | 'columns' | 'horizontal' | 'inverted' | 'inView' | 'ref'
> {
  sections: readonly Section[];
  /** Fixed heights; what has none is measured. */
  sizes?: { header?: number; item?: number };
  renderItem(item: Item, index: number, section: Section): ReactNode;
  /** As in a list. Headers are always drawn whole. */
  renderPassing?(item: Item, index: number, section: Section): ReactNode;
  renderSectionHeader?(section: Section): ReactNode;
  ref?: Ref<SectionListHandle>;
}
