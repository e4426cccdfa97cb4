import { useLayoutEffect, useReducer, type ReactNode } from 'react';
import type { Rows } from './Rows';

interface DrawnRowsProps {
  rows: Rows;
  /** The attributes of a row's element. */
  cellOf(row: number): object;
  drawRow(row: number): ReactNode;
}

/** The rows of a list. They come and go without the list around them being drawn again. */
export function DrawnRows({ rows, cellOf, drawRow }: DrawnRowsProps): ReactNode {
  const [, redraw] = useReducer((times: number) => times + 1, 0);
  useLayoutEffect(() => rows.drawWith(redraw), [rows]);
  useLayoutEffect(() => {
    if (rows.scrollElement) rows.settle();
  });
  return rows.draw().map(({ key, index }) => (
    <div key={key} data-index={index} ref={rows.measureElement} {...cellOf(index)}>
      {drawRow(index)}
    </div>
  ));
}
