import { useEffect, useRef } from 'react';
import type { InViewRule, RowInView } from './types';

/** A drawn row with its position in the content. */
interface RowSpan {
  key: string;
  index: number;
  start: number;
  end: number;
}

interface Watch {
  /** Since when enough of each row has been visible. */
  since: Map<string, number>;
  inView: Map<string, RowInView>;
}

/**
 * A row that is longer than the view counts by the share of the view that it fills, since it can never be 90% visible.
 */
function showsEnough({ start, end }: RowSpan, percent: number, from: number, to: number): boolean {
  const shown = Math.min(end, to) - Math.max(start, from);
  return shown > 0 && shown * 100 >= percent * Math.min(end - start, to - from);
}

/** The rows that have been visible long enough, and the time until the next one is. */
function findInView(rows: readonly RowSpan[], from: number, to: number, rule: InViewRule, watch: Watch) {
  const now = Date.now();
  const since = new Map<string, number>();
  const inView = new Map<string, RowInView>();
  let wait = Infinity;
  for (const row of rows) {
    if (!showsEnough(row, rule.percent, from, to)) continue;
    const seenAt = watch.since.get(row.key) ?? now;
    since.set(row.key, seenAt);
    const left = seenAt + (rule.time ?? 0) - now;
    if (left <= 0) inView.set(row.key, { key: row.key, index: row.index, inView: true });
    else wait = Math.min(wait, left);
  }
  return { since, inView, wait };
}

/** Returns a function that takes the drawn rows and the visible range, and reports changes to each rule. */
export function useInView(rules: readonly InViewRule[] = []) {
  const watches = useRef<Watch[]>([]);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return function report(rows: readonly RowSpan[], from: number, to: number) {
    clearTimeout(timer.current);
    let nextLook = Infinity;
    rules.forEach((rule, index) => {
      const watch = (watches.current[index] ??= { since: new Map(), inView: new Map() });
      const { since, inView, wait } = findInView(rows, from, to, rule, watch);
      const came = Array.from(inView.values()).filter(({ key }) => !watch.inView.has(key));
      const left = Array.from(watch.inView.values()).filter(({ key }) => !inView.has(key));
      watches.current[index] = { since, inView };
      nextLook = Math.min(nextLook, wait);
      if (came.length || left.length) {
        rule.onChange(Array.from(inView.values()), [...came, ...left.map((row) => ({ ...row, inView: false }))]);
      }
    });
    if (nextLook < Infinity) timer.current = setTimeout(report, nextLook, rows, from, to);
  };
}
