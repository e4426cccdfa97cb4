import type { ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** The scroll position of a list or scroll view. All lengths are along its scroll direction. */
export interface ScrollEvent {
  offset: number;
  /** Height of bars that cover the start of the content; always 0 in a browser. */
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
  /** Whether the content can be pulled beyond its end. Default: true. */
  bounces?: boolean;
  scrollEnabled?: boolean;
  showsVerticalScrollIndicator?: boolean;
  showsHorizontalScrollIndicator?: boolean;
  /** Whether a tap on the phone's status bar scrolls to the top. Browsers don't report such taps. */
  scrollsToTop?: boolean;
  /** Whether dragging closes the keyboard. Default: "none". */
  keyboardDismissMode?: 'interactive' | 'on-drag' | 'none';
  /**
   * Which taps keep the keyboard open: all of them ("always"), those on touchable elements ("handled") or none
   * (default). The rows receive the tap in any case.
   */
  keyboardShouldPersistTaps?: 'always' | 'handled' | 'never';
  /** Minimum time between two scroll events, in ms. The last one is always sent. */
  scrollEventThrottle?: number;
  onScroll?(event: ScrollEvent): void;
  /** Called when the finger scrolls or presses something. From then on, the content doesn't move away below it. */
  onTouchStart?(): void;
  onTouchEnd?(): void;
  /** Whether the refresh spinner is shown. Pulling works only with `onRefresh`. */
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
  /** When changes are reported: whether the row became visible (true) or invisible. */
  inView: boolean;
}

/** A row is in view after at least `percent` of it has been visible for `time` ms. */
export interface InViewRule {
  percent: number;
  time?: number;
  /** Called when the rows in view change, with all of them in list order, and with the changed ones. */
  onChange(inView: readonly RowInView[], changed: readonly RowInView[]): void;
}

/** Where to scroll a row: to the start of the view (0, the default), its middle or its end (1). */
type ViewPosition = 0 | 0.5 | 1;

export interface ListHandle extends ScrollHandle {
  scrollToIndex(target: { index: number; animated?: boolean; viewPosition?: ViewPosition }): void;
}

export interface ListProps<Item> extends ScrollProps {
  data: readonly Item[];
  /** Must be unique in the list. Only the function of the first render is used. */
  keyOf(item: Item): string;
  /** Should be the same function on every render, since a new one redraws all rows. */
  renderItem(item: Item, index: number): ReactNode;
  /**
   * Draws a simplified item with the same size during fast scrolling. The simpler it is, the smoother slow phones
   * scroll.
   */
  renderPassing?(item: Item, index: number): ReactNode;
  /** The type of an item's row. Rows of the same type share the size in `sizes`. */
  typeOf?(item: Item, index: number): string;
  /** Fixed lengths by row type ("" without `typeOf`). Rows of other types are measured. */
  sizes?: Readonly<Record<string, number | undefined>>;
  /** Expected length of a row before it is measured. */
  estimatedItemSize?: number;
  /** How many rows are drawn before and after the visible ones. */
  rowsAhead?: number;
  columns?: number;
  /** Whether screen readers announce the number of rows. Then there must be no other content before them. */
  isCounted?: boolean;
  /** For chats: opens at the end and stays there. Rows, header and footer keep their reading order. */
  inverted?: boolean;
  /** Anything else that `renderItem` uses. A change redraws the rows. */
  extraData?: unknown;
  ListHeaderComponent?: ReactNode;
  ListFooterComponent?: ReactNode;
  ListEmptyComponent?: ReactNode;
  /**
   * Called when the start or end of the rows is less than one view length away, once for the same first or last row.
   */
  onStartReached?(): void;
  onEndReached?(): void;
  /** The number of rules must not change. */
  inView?: readonly InViewRule[];
  ref?: Ref<ListHandle>;
}

export interface PagedListProps<Item> {
  data: readonly Item[];
  keyOf(item: Item): string;
  renderItem(item: Item, index: number): ReactNode;
  startIndex?: number;
  scrollEnabled?: boolean;
  /** Whether a page stays mounted when it isn't the current page or next to it. */
  keeps?(item: Item): boolean;
  extraData?: unknown;
  /** Called when a page has stopped moving, even if it is the same page as before. */
  onSettled?(index: number): void;
  /** The scroll position in pages: 1.25 is a quarter of the way from page 1 to page 2. */
  onScroll?(position: number): void;
  /** Called when the last page or the one before it is visible, once for the same last page. */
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
  scrollToLocation(target: { sectionIndex: number; itemIndex: number; animated?: boolean; viewPosition?: ViewPosition }): void;
}

export interface SectionListProps<Item, Section extends ListSection<Item>> extends Omit<
  ListProps<Item>,
  'data' | 'renderItem' | 'renderPassing' | 'typeOf' | 'sizes' | 'columns' | 'horizontal' | 'inverted' | 'inView' | 'ref'
> {
  sections: readonly Section[];
  /** Fixed heights. Missing ones are measured. */
  sizes?: { header?: number; item?: number };
  renderItem(item: Item, index: number, section: Section): ReactNode;
  /** As in `List`. Headers are never simplified. */
  renderPassing?(item: Item, index: number, section: Section): ReactNode;
  renderSectionHeader?(section: Section): ReactNode;
  ref?: Ref<SectionListHandle>;
}
