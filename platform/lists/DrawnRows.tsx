import { useLayoutEffect, useReducer, type ReactNode } from 'react';
import type { DrawRow, Passage } from './passage';
import type { Rows } from './Rows';

interface DrawnRowsProps {
  rows: Rows;
  passage: Passage;
  drawRow: DrawRow;
}

/** The rows of a list. They can change without redrawing the list around them. */
export function DrawnRows({ rows, passage, drawRow }: DrawnRowsProps): ReactNode {
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useLayoutEffect(() => {
    rows.drawWith(redraw);
    passage.drawWith(redraw);
  }, [rows, passage]);
  useLayoutEffect(() => {
    if (rows.scrollElement) rows.settle();
  });
  return passage.draw(rows.draw(), drawRow);
}
