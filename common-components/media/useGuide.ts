import { useEffect, useRef } from 'react';

/** Least and greatest time to show a guide, in ms. */
const SHORTEST = 3000;
const LONGEST = 10_000;

interface Shown {
  since: number;
  timer: ReturnType<typeof setTimeout>;
}

/** Returns a function that dismisses the current guide. `finish` tells the owner, who then hides it. */
export function useGuide<Guide extends string>(guide: Guide | undefined, finish: (guide: Guide) => void) {
  const shown = useRef<Shown>(undefined);
  const latest = useRef(finish);

  function dismiss(dismissed: Guide): void {
    if (!shown.current || Date.now() - shown.current.since <= SHORTEST) return;
    clearTimeout(shown.current.timer);
    shown.current = undefined;
    latest.current(dismissed);
  }
  useEffect(() => {
    latest.current = finish;
    if (!guide || shown.current) return;
    shown.current = { since: Date.now(), timer: setTimeout(() => dismiss(guide), LONGEST) };
  });
  useEffect(() => () => clearTimeout(shown.current?.timer), []);
  return dismiss;
}
