import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/** What goes by faster, in pixels per ms, can't be read. */
const READING_SPEED = 1.5;
/** Without a scroll event for so long a list has come to rest, in ms. */
const REST_TIME = 80;
/** How much of a frame rows may take that are made whole, in ms. */
const TIME_PER_FRAME = 4;

type Range = { startIndex: number; endIndex: number } | null;

/** Whether a list goes by too fast to be read. Rows that came meanwhile are made whole after that, those in view first. */
export class Passage {
  isFast = false;
  private last = { offset: 0, time: 0 };
  private readonly waiting = new Map<number, () => void>();
  private rest: ReturnType<typeof setTimeout> | undefined;
  private isCompleting = false;

  constructor(private readonly inView: () => Range) {}

  move(offset: number): void {
    const time = performance.now();
    const speed = Math.abs(offset - this.last.offset) / (time - this.last.time);
    this.last = { offset, time };
    this.isFast = speed > READING_SPEED;
    clearTimeout(this.rest);
    if (!this.isFast) return this.completeLater();
    this.rest = setTimeout(() => {
      this.isFast = false;
      this.completeLater();
    }, REST_TIME);
  }

  /** Calls back when the row can be made whole. Gives back how to stop waiting. */
  await(row: number, complete: () => void): () => void {
    this.waiting.set(row, complete);
    if (!this.isFast) this.completeLater();
    return () => {
      if (this.waiting.get(row) === complete) this.waiting.delete(row);
    };
  }

  private completeLater(): void {
    if (this.isCompleting || !this.waiting.size) return;
    this.isCompleting = true;
    requestAnimationFrame(this.complete);
  }

  private readonly complete = (begin: number): void => {
    this.isCompleting = false;
    while (!this.isFast && this.waiting.size) {
      const { startIndex = 0, endIndex = 0 } = this.inView() ?? {};
      const rows = Array.from(this.waiting.keys());
      const row = rows.find((index) => index >= startIndex && index <= endIndex) ?? rows[0]!;
      const complete = this.waiting.get(row)!;
      this.waiting.delete(row);
      flushSync(complete);
      if (performance.now() - begin > TIME_PER_FRAME) return this.completeLater();
    }
  };
}

/** Whether a row is to be drawn whole. Once it is, it stays so. */
export function useWhole(passage: Passage, row: number): boolean {
  const [isWhole, setWhole] = useState(!passage.isFast);
  useEffect(() => (isWhole ? undefined : passage.await(row, () => setWhole(true))), [isWhole, passage, row]);
  return isWhole;
}
