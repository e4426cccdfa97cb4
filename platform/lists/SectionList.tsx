/*
 * Flattens the sections into a single array of rows, headers included, and lets one List draw it.
 * The row callbacks turn each row back into the arguments that the section callbacks expect. In
 * the other direction, the imperative handle translates a section and item position into an index
 * of the flat array.
 */
import { useCallback, useImperativeHandle, useMemo, useRef, type ReactElement } from 'react';
import { List } from './List';
import type { ListHandle, ListSection, SectionListProps } from './types';

/** The header of a section, or one of its items. */
interface Row<Item, Section> {
  key: string;
  section: Section;
  item?: Item;
  /**
   * Position within the section, not in the flat array. Headers have HEADER_INDEX.
   */
  index: number;
}

/**
 * Items count from 0, so this can't collide with one. It also lets `scrollToLocation` reach a
 * header, with an `itemIndex` of -1.
 */
const HEADER_INDEX = -1;
const keyOfRow = ({ key }: { key: string }) => key;
const typeOfRow = ({ index }: { index: number }) => (index === HEADER_INDEX ? 'header' : 'item');

export function SectionList<Item, Section extends ListSection<Item>>({
  sections,
  keyOf,
  renderItem,
  renderPassing,
  renderSectionHeader,
  ref,
  ...rest
}: SectionListProps<Item, Section>): ReactElement {
  const list = useRef<ListHandle>(null);
  const hasHeaders = renderSectionHeader !== undefined;

  const rows = useMemo(
    () =>
      sections.flatMap((section): Row<Item, Section>[] => {
        // The section key as prefix keeps rows apart when two sections contain the same item:
        // `a/x` and `b/x`.
        const items = section.data.map((item, index) => ({
          key: `${section.key}/${keyOf(item)}`,
          section,
          item,
          index,
        }));
        return hasHeaders ? [{ key: section.key, section, index: HEADER_INDEX }, ...items] : items;
      }),
    [sections, keyOf, hasHeaders],
  );

  const drawRow = useCallback(
    ({ section, item, index }: Row<Item, Section>) =>
      index === HEADER_INDEX ? renderSectionHeader?.(section) : renderItem(item as Item, index, section),
    [renderItem, renderSectionHeader],
  );
  // Headers are drawn in full here too, since `renderPassing` only takes items.
  const drawPassing = useCallback(
    (row: Row<Item, Section>) =>
      row.index === HEADER_INDEX ? drawRow(row) : renderPassing?.(row.item as Item, row.index, row.section),
    [drawRow, renderPassing],
  );

  useImperativeHandle(
    ref,
    () => ({
      scrollToOffset: (target) => list.current?.scrollToOffset(target),
      scrollToEnd: (target) => list.current?.scrollToEnd(target),
      scrollToLocation({ sectionIndex, itemIndex, ...target }) {
        // With headers and sections of 3 and 2 items, section 1 begins at row 4, so its item 0 is
        // row 5. A position that doesn't exist gives -1 and is ignored.
        const index = rows.findIndex((row) => row.section === sections[sectionIndex] && row.index === itemIndex);
        if (index >= 0) list.current?.scrollToIndex({ index, ...target });
      },
    }),
    [rows, sections],
  );

  return (
    <List<Row<Item, Section>>
      {...rest}
      ref={list}
      data={rows}
      keyOf={keyOfRow}
      typeOf={typeOfRow}
      renderItem={drawRow}
      renderPassing={renderPassing && drawPassing}
    />
  );
}
