import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { READING_SPEED } from 'platform/idle';

/** Without scroll events for this time, the list counts as still, in ms. */
const REST_TIME = 80;
/** How much time per frame may be spent on completing rows, in ms. */
const TIME_PER_FRAME = 4;

export interface Row {
  key: string;
  index: number;
}

/** Has to be a new function if anything except the rows has changed. */
export type DrawRow = (row: Row, isLight: boolean) => ReactNode;

interface DrawnRow {
  index: number;
  isLight: boolean;
  draw: DrawRow | undefined;
  content: ReactNode;
}

/**
 * The drawn rows of a list. Rows that appear during a fast scroll are simplified and completed later, starting with the
 * visible ones. Unchanged rows keep their content, so scrolling costs nothing for them.
 */
export class Passage {
  private isFast = false;
  private last?: { offset: number; time: number; isFast: boolean };
  private drawn = new Map<string, DrawnRow>();
  private rest: ReturnType<typeof setTimeout> | undefined;
  private isCompleting = false;
  private redraw = () => {};

  constructor(private readonly inView: () => { startIndex: number; endIndex: number } | null) {}

  drawWith(redraw: () => void): void {
    this.redraw = redraw;
  }

  draw(rows: readonly Row[], draw: DrawRow): ReactNode[] {
    const drawn = new Map<string, DrawnRow>();
    for (const row of rows) {
      const { key, index } = row;
      const known = this.drawn.get(key);
      const isLight = known?.isLight ?? this.isFast;
      const isSame = known?.draw === draw && known.index === index;
      drawn.set(key, isSame ? known : { index, isLight, draw, content: draw(row, isLight) });
    }
    this.drawn = drawn;
    return Array.from(drawn.values(), ({ content }) => content);
  }

  move(offset: number): void {
    const time = performance.now();
    // the initial position has no speed
    const { last = { offset, time, isFast: false } } = this;
    const isFast = Math.abs(offset - last.offset) > READING_SPEED * (time - last.time);
    this.last = { offset, time, isFast };
    // a single slow step doesn't end a fast scroll: rows above the view that are longer than expected shift the offset
    // back
    this.isFast = isFast || last.isFast;
    clearTimeout(this.rest);
    if (!this.isFast) return this.completeLater();
    this.rest = setTimeout(() => {
      this.isFast = false;
      this.completeLater();
    }, REST_TIME);
  }

  private lightRows(): DrawnRow[] {
    return Array.from(this.drawn.values()).filter(({ isLight }) => isLight);
  }

  private completeLater(): void {
    if (this.isCompleting || !this.lightRows().length) return;
    this.isCompleting = true;
    requestAnimationFrame(this.complete);
  }

  private readonly complete = (begin: number): void => {
    this.isCompleting = false;
    while (!this.isFast) {
      const { startIndex = 0, endIndex = 0 } = this.inView() ?? {};
      const light = this.lightRows();
      const next = light.find(({ index }) => index >= startIndex && index <= endIndex) ?? light[0];
      if (!next) return;
      next.isLight = false;
      next.draw = undefined;
      flushSync(this.redraw);
      if (performance.now() - begin > TIME_PER_FRAME) return this.completeLater();
    }
  };
}
