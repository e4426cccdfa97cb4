import {
  defaultRangeExtractor,
  elementScroll,
  measureElement,
  observeElementRect,
  type Range,
  Virtualizer,
  type VirtualizerOptions,
} from '@tanstack/virtual-core';
import { flushSync } from 'react-dom';
import { axisOf } from './axis';
import type { Row } from './passage';

type Settings = VirtualizerOptions<HTMLDivElement, HTMLDivElement, string>;
/** Settings that depend on the list. */
export interface RowsSettings extends Omit<Settings, keyof typeof FIXED | 'scrollMargin' | 'paddingStart' | 'rangeExtractor'> {
  /** Whether rows stay that were drawn, but turn out to be outside the visible area. */
  keepsDrawn: boolean;
}

/** How long after the last scroll event a list counts as still, in ms. */
const REST_TIME = 150;
/**
 * Drawing several rows costs little more than drawing one. So a scrolling list draws only every second frame while at
 * least this many drawn rows are left.
 */
const LEAST_AHEAD = 2;
const EVERY_OTHER_FRAME = 25;
/** Closer to the start than this many view heights, the rows need their exact positions. */
const VIEWS_NEAR_START = 3;

/** The measured lengths by key. Looking up thousands of keys takes long, even in an empty map. */
class Lengths extends Map<string, number> {
  override get(key: string): number | undefined {
    return this.size ? super.get(key) : undefined;
  }
}

/**
 * Decides which rows exist and where they are. Sets the positions directly on the elements, so that scrolling draws
 * only new rows.
 */
export class Rows extends Virtualizer<HTMLDivElement, HTMLDivElement, string> {
  /** Length of the content before the list, and of its header. */
  private start = { scrollMargin: 0, paddingStart: 0 };
  private redraw = () => {};
  private body: HTMLElement | null = null;
  private bodyLength = -1;
  private readonly places = new WeakMap<Element, number>();
  private drawn = { first: -1, last: -1, time: 0 };
  private isDrawing = false;
  /** The last known state of the scroll element. Reading it while rows are being drawn would force another layout. */
  readonly seen = { offset: 0, isHidden: false };

  constructor(
    private settings: RowsSettings,
    readonly onScroll: () => void,
  ) {
    super({ ...settings, ...FIXED });
    this.itemSizeCache = new Lengths();
    const { measureElement: measure, resizeItem } = this;
    // without a scroll element, the list isn't on the page yet and its rows have no size
    this.resizeItem = (index, size) => {
      if (this.scrollElement) resizeItem(index, size);
    };
    this.measureElement = (element) => {
      // React calls this while rendering, when a synchronous update isn't possible
      this.isDrawing = true;
      measure(element);
      this.isDrawing = false;
    };
    // by default, while scrolling up, rows that grow above the visible area push the text away, for example when
    // pictures load
    this.shouldAdjustScrollPositionOnItemSizeChange = (row, _delta, { scrollOffset, itemSizeCache }) =>
      (itemSizeCache.has(row.key) ? row.end : row.start + 1) <= (scrollOffset ?? 0);
    this.holdStillInMotion();
  }

  /**
   * While scrolling up, each measured row shifts the others and the scroll position, so the browser would lay out and
   * paint all rows in every frame. The library already delays these shifts on iPhones until the scroll ends, since the
   * position can't be set before. This does the same on all phones, and also while the screen is hidden.
   */
  private holdStillInMotion(): void {
    // private members, which any release may change: package.json pins the version
    const inner = this as unknown as { _canWriteScroll(): boolean; _iosGesture: { inMotion(): boolean } };
    const canMove = inner._canWriteScroll;
    inner._canWriteScroll = () => canMove() && !this.seen.isHidden && !(inner._iosGesture.inMotion() && this.isFarIn());
  }

  /** Whether the start of the list is so far away that wrong sizes of earlier rows don't matter yet. */
  private isFarIn(): boolean {
    const before = Math.min(this.seen.offset, this.scrollOffset ?? 0);
    // a list that was never visible has no size yet
    return this.scrollRect !== null && before > VIEWS_NEAR_START * this.scrollRect[this.axis.cssLength];
  }

  get axis() {
    return axisOf(this.options.horizontal);
  }

  change(settings: RowsSettings): void {
    this.settings = settings;
    this.setOptions({
      ...settings,
      ...this.start,
      ...FIXED,
      rangeExtractor: settings.keepsDrawn ? this.keepDrawn : undefined,
    });
  }

  /** The rows begin below the header. Call this again when anything before them may have another size. */
  beginBelow(header: HTMLElement): void {
    const scrollMargin = this.body![this.axis.start];
    const paddingStart = header[this.axis.length];
    if (scrollMargin === this.start.scrollMargin && paddingStart === this.start.paddingStart) return;
    this.start = { scrollMargin, paddingStart };
    this.change(this.settings);
    if (!this.scrollElement) return;
    this.settle();
    this.follow(true);
  }

  readonly holdBody = (body: HTMLElement | null): void => {
    this.body = body;
    this.bodyLength = -1;
    if (body) this.place();
  };

  /** Sets the function that redraws the rows. */
  drawWith(redraw: () => void): void {
    this.redraw = redraw;
  }

  /** Returns the rows to draw now. */
  draw(): readonly Row[] {
    const items = this.scrollElement ? this.getVirtualItems() : this.findFirst();
    this.drawn = { first: items[0]?.index ?? -1, last: items.at(-1)?.index ?? -1, time: performance.now() };
    return items;
  }

  /**
   * The rows to draw before anything has a size. The library would calculate the positions of all rows, and again as soon
   * as the header has a size, which takes long in a chat with thousands of messages.
   */
  private findFirst(): Row[] {
    const { count, overscan, initialOffset, initialRect, estimateSize, getItemKey } = this.options;
    const opensAtEnd = initialOffset !== 0;
    let found = 0;
    for (let room = initialRect[this.axis.cssLength]; room > 0 && found < count; found += 1) {
      room -= estimateSize(opensAtEnd ? count - 1 - found : found);
    }
    const length = Math.min(count, found + overscan);
    const first = opensAtEnd ? count - length : 0;
    return Array.from({ length }, (_, place) => ({ index: first + place, key: getItemKey(first + place) }));
  }

  private readonly keepDrawn = (range: Range): number[] => {
    const { first, last } = this.drawn;
    const isDrawn = range.startIndex >= first && range.endIndex <= last && last < range.count;
    return defaultRangeExtractor(isDrawn ? { ...range, startIndex: first, endIndex: last } : range);
  };

  /** Call this after each rendering. */
  settle(): void {
    // the body has to grow first, otherwise the browser limits the scroll position
    this.stretchBody();
    this._willUpdate();
    this.place();
  }

  moveView(by: number): void {
    this.scrollElement![this.axis.offset] += by;
  }

  /** Updates the positions, and redraws if other rows are needed. */
  follow(isUrgent: boolean): void {
    this.place();
    const items = this.getVirtualItems();
    const { first, last, time } = this.drawn;
    if (items[0]?.index === first && items.at(-1)?.index === last) return;
    if (this.isScrolling && performance.now() - time < EVERY_OTHER_FRAME && this.hasRowsLeft()) return;
    if (isUrgent && !this.isDrawing) flushSync(this.redraw);
    else this.redraw();
  }

  /** Whether there are enough drawn rows outside the visible area to continue scrolling. */
  private hasRowsLeft(): boolean {
    const { first, last } = this.drawn;
    // empty after the list has lost its rows
    if (!this.range) return false;
    const { startIndex, endIndex } = this.range;
    return first <= Math.max(0, startIndex - LEAST_AHEAD) && last >= Math.min(this.options.count - 1, endIndex + LEAST_AHEAD);
  }

  private stretchBody(): void {
    const length = this.getTotalSize();
    if (!this.body || length === this.bodyLength) return;
    this.bodyLength = length;
    this.body.style[this.axis.cssLength] = `${length}px`;
  }

  private place(): void {
    if (!this.body || !this.scrollElement) return;
    this.stretchBody();
    const { horizontal, scrollMargin } = this.options;
    for (const { key, start } of this.getVirtualItems()) {
      const element = this.elementsCache.get(key);
      const place = start - scrollMargin;
      if (!element || this.places.get(element) === place) continue;
      this.places.set(element, place);
      // a transform would create a layer for every row, which costs more than it saves
      element.style[horizontal ? 'left' : 'top'] = `${place}px`;
    }
  }
}

// A screen hidden with `display: none` reports sizes of 0, and the list would mount rows without end. So the last sizes
// are kept.
const observeView: Settings['observeElementRect'] = (rows, report) =>
  observeElementRect(rows, (size) => {
    const isHidden = !size.height || !size.width;
    (rows as unknown as Rows).seen.isHidden = isHidden;
    if (!isHidden) report(size);
  });

/**
 * Reports each scroll, and once more when it has ended. A hidden screen has an offset of 0, so the last offset is kept.
 */
const observeOffset: Settings['observeElementOffset'] = (rows, report) => {
  const element = rows.scrollElement!;
  const { seen, onScroll } = rows as unknown as Rows;
  const { offset, viewLength } = axisOf(rows.options.horizontal);
  let scrolledAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const look = (isScrolling: boolean) => {
    if (element[viewLength]) seen.offset = element[offset];
    report(seen.offset, isScrolling);
  };
  const rest = () => {
    const left = scrolledAt + REST_TIME - performance.now();
    timer = left > 0 ? setTimeout(rest, left) : undefined;
    if (!timer) look(false);
  };
  const scroll = () => {
    scrolledAt = performance.now();
    timer ??= setTimeout(rest, REST_TIME);
    onScroll();
    look(true);
  };
  element.addEventListener('scroll', scroll, { passive: true });
  return () => {
    element.removeEventListener('scroll', scroll);
    clearTimeout(timer);
  };
};

const measureRow: Settings['measureElement'] = (element, entry, rows) => {
  if (rows.scrollElement?.[axisOf(rows.options.horizontal).viewLength]) return measureElement(element, entry, rows);
  const index = rows.indexFromElement(element);
  return rows.itemSizeCache.get(rows.options.getItemKey(index)) ?? rows.options.estimateSize(index);
};

const FIXED = {
  measureElement: measureRow,
  observeElementRect: observeView,
  observeElementOffset: observeOffset,
  scrollToFn: elementScroll,
};
