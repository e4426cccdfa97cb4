import {
  elementScroll,
  measureElement,
  observeElementRect,
  Virtualizer,
  type VirtualizerOptions,
} from '@tanstack/virtual-core';
import { flushSync } from 'react-dom';
import { axisOf } from './axis';

type Settings = VirtualizerOptions<HTMLDivElement, HTMLDivElement, string>;
/** What lists settle themselves. */
export type RowsSettings = Omit<Settings, 'measureElement' | 'observeElementRect' | 'observeElementOffset' | 'scrollToFn'>;

/** How long after its last scroll event a list counts as at rest, in ms. */
const REST_TIME = 150;
/** Drawing a few rows costs little more than drawing one: while so many are left, a swiped list draws in every other frame. */
const LEAST_AHEAD = 2;
const EVERY_OTHER_FRAME = 25;
/** Nearer to the start than so many views the rows have to stand where they belong. */
const VIEWS_NEAR_START = 3;

/**
 * Decides which rows exist and where they stand. Their places are written to the elements themselves, so that a scroll
 * draws nothing but the rows that come.
 */
export class Rows extends Virtualizer<HTMLDivElement, HTMLDivElement, string> {
  private redraw = () => {};
  private body: HTMLElement | null = null;
  private bodyLength = -1;
  private readonly places = new WeakMap<Element, number>();
  private drawn = { first: -1, last: -1, time: 0 };
  private isDrawing = false;
  /** What the scroller last said of itself: asking it while rows are drawn has the browser lay them out once more. */
  readonly seen = { offset: 0, isHidden: false };

  constructor(
    settings: RowsSettings,
    readonly onScroll: () => void,
  ) {
    super({ ...settings, ...HOW });
    const { measureElement: measure } = this;
    this.measureElement = (element) => {
      // React calls this while it draws, and can't be made to draw at once then
      this.isDrawing = true;
      measure(element);
      this.isDrawing = false;
    };
    // by default rows that grow above the reader are not made up for on the way up, so loading pictures push the text away
    this.shouldAdjustScrollPositionOnItemSizeChange = (row, _delta, { scrollOffset, itemSizeCache }) =>
      (itemSizeCache.has(row.key) ? row.end : row.start + 1) <= (scrollOffset ?? 0);
    this.holdStillInMotion();
  }

  /**
   * A row that is measured on the way up moves all others, and the view with them: in each frame of a swipe the browser would
   * lay out and paint them all again. On iPhones, where nobody can move a view in motion, these moves wait for its end. Here
   * they wait too, and for a hidden screen to show again.
   */
  private holdStillInMotion(): void {
    // private members, which any release may change: package.json pins the version
    const inner = this as unknown as { _canWriteScroll(): boolean; _iosGesture: { inMotion(): boolean } };
    const canMove = inner._canWriteScroll;
    inner._canWriteScroll = () =>
      canMove() && !this.seen.isHidden && !(inner._iosGesture.inMotion() && this.isFarIn());
  }

  /** Whether so much lies before the view that its rows may turn out longer or shorter without anybody coming to their start. */
  private isFarIn(): boolean {
    const before = Math.min(this.seen.offset, this.scrollOffset ?? 0);
    // a list that was never shown has no size yet
    return this.scrollRect !== null && before > VIEWS_NEAR_START * this.scrollRect[this.axis.cssLength];
  }

  get axis() {
    return axisOf(this.options.horizontal);
  }

  change(settings: RowsSettings): void {
    this.setOptions({ ...settings, ...HOW });
  }

  readonly holdBody = (body: HTMLElement | null): void => {
    this.body = body;
    this.bodyLength = -1;
    if (body) this.place();
  };

  /** Tells what draws the rows again. */
  drawWith(redraw: () => void): void {
    this.redraw = redraw;
  }

  /** The rows to draw now. */
  draw() {
    const items = this.getVirtualItems();
    this.drawn = { first: items[0]?.index ?? -1, last: items.at(-1)?.index ?? -1, time: performance.now() };
    return items;
  }

  /** Has to follow each drawing. */
  settle(): void {
    // the browser lets nobody scroll beyond a body that has yet to grow
    this.stretchBody();
    this._willUpdate();
    this.place();
  }

  moveView(by: number): void {
    this.scrollElement![this.axis.offset] += by;
  }

  /** Rows have moved, or others are due. */
  follow(isUrgent: boolean): void {
    this.place();
    const items = this.getVirtualItems();
    const { first, last, time } = this.drawn;
    if (items[0]?.index === first && items.at(-1)?.index === last) return;
    if (this.isScrolling && performance.now() - time < EVERY_OTHER_FRAME && this.hasRowsLeft()) return;
    if (isUrgent && !this.isDrawing) flushSync(this.redraw);
    else this.redraw();
  }

  /** Whether the view can move on a little before it comes to where no rows are drawn. */
  private hasRowsLeft(): boolean {
    const { first, last } = this.drawn;
    // a list that has just lost its rows has none in view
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
    if (!this.body) return;
    this.stretchBody();
    const { horizontal, scrollMargin } = this.options;
    for (const { key, start } of this.getVirtualItems()) {
      const element = this.elementsCache.get(key);
      const place = start - scrollMargin;
      if (!element || this.places.get(element) === place) continue;
      this.places.set(element, place);
      // a transform would give every row a layer of its own, which costs more frames than it saves
      element.style[horizontal ? 'left' : 'top'] = `${place}px`;
    }
  }
}

// A screen hidden with `display: none` measures 0 everywhere, and rows without a size would be mounted without end:
// its last sizes stand.
const observeView: Settings['observeElementRect'] = (rows, report) =>
  observeElementRect(rows, (size) => {
    const isHidden = !size.height || !size.width;
    (rows as unknown as Rows).seen.isHidden = isHidden;
    if (!isHidden) report(size);
  });

/** Tells of each scroll, and once more when it has come to rest. A hidden screen says 0: its last place stands. */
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

const HOW = {
  measureElement: measureRow,
  observeElementRect: observeView,
  observeElementOffset: observeOffset,
  scrollToFn: elementScroll,
};
