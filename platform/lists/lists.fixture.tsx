// Lists for the tests. `&kind=chat` and similar parameters choose one, and `fixture` controls it.
import { Fragment, useState, type CSSProperties, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { TouchableOpacity } from 'platform/touch';
import { CoveredEnd, List, PagedList, ScrollView, SectionList } from '.';
import type { InViewRule, ListHandle, PagedListHandle, RowInView, ScrollEvent, SectionListHandle } from '.';

interface Item {
  id: number;
  height: number;
}

/**
 * `to` is excluded. The height follows from the id, so a row has the same one whenever it is
 * created: id 5 gives 185 % 160 = 25 and a height of 65. Ids from 0 on get 40 to 199.
 */
const range = (from: number, to: number): Item[] =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index, height: 40 + (((from + index) * 37) % 160) }));

/**
 * Lives outside the component, so it outlasts renders; callbacks add to it and tests read it
 * through `fixture.log`.
 */
const log: [event: string, value: unknown][] = [];
const keyOf = (item: Item) => String(item.id);
const tell =
  (event: string) =>
  (value?: unknown): void =>
    void log.push([event, value]);

const ids = (rows: readonly RowInView[]) => rows.map(({ key }) => Number(key));
/**
 * Logs the rows now in view, and as `left` those changed rows that are no longer in view.
 */
const rule = (name: string, percent: number, time?: number): InViewRule => ({
  percent,
  time,
  onChange: (inView, changed) => log.push([name, { inView: ids(inView), left: ids(changed.filter((row) => !row.inView)) }]),
});
/**
 * A constant outside the component, so a new render doesn't hand the list new rules.
 */
const IN_VIEW = [rule('shown', 10), rule('read', 50, 1500), rule('whole', 90)];

const renderItem = ({ id, height }: Item) => (
  <TouchableOpacity testID={`row-${id}`} style={{ height, borderBottomWidth: 1, borderColor: '#ddd', padding: 8 }}>
    <Text>Row {id}</Text>
  </TouchableOpacity>
);

/**
 * Has the height of the complete row, so exchanging the two doesn't shift the rows below.
 */
const renderPassing = ({ id, height }: Item) => <View testID={`passing-${id}`} style={{ height }} />;

const query = new URLSearchParams(location.search);
const kind = query.get('kind');

function Fixture(): ReactElement {
  const [items, setItems] = useState(() => range(0, Number(query.get('count') ?? 300)));
  const [parts, setParts] = useState({ header: 30, footer: 0, bar: 0 });
  const [frame, setFrame] = useState<CSSProperties>({});
  const [refreshing, setRefreshing] = useState(false);
  // Kept in state and not in a ref object: receiving the handle causes a render, which puts it
  // into the global below.
  const [list, setList] = useState<ListHandle | PagedListHandle | SectionListHandle | null>(null);
  // Repeated at each render, so that tests get the current items and handle instead of those of
  // the first render.
  Object.assign(globalThis, {
    fixture: { items, setItems, setParts, setFrame, setRefreshing, list, log, range, follow },
  });

  const common = {
    onScroll: ({ offset }: ScrollEvent) => log.push(['scroll', offset]),
    ListHeaderComponent: <View testID="header" style={{ height: parts.header }} />,
    ListFooterComponent: <View testID="footer" style={{ height: parts.footer }} />,
    onStartReached: tell('start'),
    onEndReached: tell('end'),
    refreshing,
    // Stays refreshing until a test calls `setRefreshing(false)`, so the spinner can be examined
    // at rest.
    onRefresh() {
      log.push(['refresh', undefined]);
      setRefreshing(true);
    },
    tintColor: '#00A08A',
  };
  // Functions instead of elements, so just the chosen list is created.
  const lists: Record<string, () => ReactElement> = {
    feed: () => <List {...common} ref={setList} data={items} keyOf={keyOf} renderItem={renderItem} inView={IN_VIEW} />,
    // Passes no `ref`, so `fixture.list` stays null here and tests have to scroll by touch.
    flown: () => <List {...common} data={items} keyOf={keyOf} renderItem={renderItem} renderPassing={renderPassing} />,
    chat: () => <List {...common} ref={setList} data={items} keyOf={keyOf} renderItem={renderItem} inView={IN_VIEW} inverted />,
    grid: () => (
      <List {...common} ref={setList} data={items} keyOf={keyOf} renderItem={renderCell} columns={3} sizes={{ '': 90 }} />
    ),
    // Leaves out the common props and with them the header, so photo 100 starts exactly at 100 *
    // 120 = 12,000.
    strip: () => (
      <List
        ref={setList}
        data={items}
        keyOf={keyOf}
        renderItem={renderPhoto}
        horizontal
        sizes={{ '': 120 }}
        style={{ height: 120 }}
      />
    ),
    paged: () => (
      <PagedList
        ref={setList}
        data={items}
        keyOf={keyOf}
        renderItem={renderPage}
        startIndex={3}
        onSettled={tell('page')}
        onEndReached={tell('end')}
      />
    ),
    // Shows the fixed sections, so `count` and `setItems` have no effect on this kind.
    sections: () => (
      <SectionList
        ref={setList}
        sections={SECTIONS}
        keyOf={keyOf}
        renderItem={renderItem}
        renderSectionHeader={({ key }) => <Text style={{ fontWeight: 'bold', padding: 8 }}>{key}</Text>}
      />
    ),
    scroll: () => (
      <ScrollView {...common} onContentSizeChange={(_, height) => log.push(['content', height])}>
        {items.map((item) => (
          <Fragment key={item.id}>{renderItem(item)}</Fragment>
        ))}
      </ScrollView>
    ),
  };
  // `frame` comes last, so a test can override `display`. Without the `covered` parameter the
  // value below is `Number(null)`, which is 0.
  return (
    <div style={{ flex: 1, minWidth: 0, display: 'flex', flexDirection: 'column', height: '100%', ...frame }}>
      <CoveredEnd value={Number(query.get('covered'))}>{lists[kind ?? 'feed']!()}</CoveredEnd>
      <View style={{ height: parts.bar }} />
    </div>
  );
}

/**
 * Ids start at 0, 100 and 200, so they tell the section. This and the renderers below are
 * constants used by `Fixture`, so they must be set before the render at the end of the module.
 */
const SECTIONS = ['friends', 'rooms', 'contacts'].map((key, index) => ({
  key,
  data: range(index * 100, index * 100 + 40),
}));
const renderCell = ({ id }: Item) => (
  <View testID={`row-${id}`} style={{ height: 90, backgroundColor: `hsl(${id * 20} 50% 70%)` }} />
);
const renderPhoto = ({ id }: Item) => (
  <View testID={`row-${id}`} style={{ width: 120, height: 120, backgroundColor: `hsl(${id * 20} 50% 70%)` }} />
);
const renderPage = ({ id }: Item) => (
  <View testID={`row-${id}`} style={{ flex: 1, backgroundColor: `hsl(${id * 40} 50% 85%)` }}>
    <Text>Page {id}</Text>
  </View>
);

const topOf = (id: number | 'header') =>
  document.querySelector(`[data-testid=${id === 'header' ? id : `row-${id}`}]`)?.getBoundingClientRect().top;

/**
 * How far a row or the header moves away from its position in any frame after a change. Undefined if it was removed.
 */
async function follow(id: number | 'header', change: () => void, time = 600): Promise<number | undefined> {
  // Measured before the change, so the element has to be drawn already.
  const before = topOf(id)!;
  change();
  let worst = 0;
  for (const end = performance.now() + time; performance.now() < end;) {
    await new Promise(requestAnimationFrame);
    // right after the frame, when sizes are measured and positions corrected
    await scheduler.postTask(() => undefined, { priority: 'user-blocking' });
    const now = topOf(id);
    if (now === undefined) return undefined;
    // Compares sizes but keeps the sign, so a failing test shows the direction: negative means
    // that the row moved up.
    if (Math.abs(now - before) > Math.abs(worst)) worst = now - before;
  }
  return Math.round(worst);
}

declare global {
  var fixture: {
    items: readonly Item[];
    setItems(update: (items: readonly Item[]) => Item[]): void;
    setParts(
      update: (parts: { header: number; footer: number; bar: number }) => {
        header: number;
        footer: number;
        bar: number;
      },
    ): void;
    setFrame(style: CSSProperties): void;
    setRefreshing(refreshing: boolean): void;
    /**
     * An intersection lets tests call any handle without a cast; at run time just the methods of
     * the chosen kind exist.
     */
    list: ListHandle & PagedListHandle & SectionListHandle;
    log: typeof log;
    range: typeof range;
    follow: typeof follow;
  };
}

createRoot(document.getElementById('root')!).render(<Fixture />);
