/*
 * Tests the lists through what they draw and report in jsdom: which rows are redrawn, what happens
 * to a failing row, and how scroll and touch events are answered. Sizes are missing there, so
 * scroll offsets and touches are set by hand, and fake timers stand in for waiting.
 */
import { useEffect, useRef } from 'react';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { List, PagedList, ScrollView, type PagedListHandle } from '.';

/**
 * Both functions stay the same between draws. A new `renderItem` would redraw each row and hide
 * what the test counts.
 */
const keyOf = (name: string) => name;
const drawName = vi.fn((name: string) => <Text>{name}</Text>);

/** jsdom has no layout. The list still draws enough rows to fill the page, and each of them once. */
test('redraws only changed rows', () => {
  const { container, draw } = newDrawing();
  const names = Array.from({ length: 1000 }, (_, index) => `name ${index}`);
  const show = (data: string[], extraData?: string) =>
    draw(<List data={data} keyOf={keyOf} renderItem={drawName} extraData={extraData} ListEmptyComponent={<Text>Nobody</Text>} />);

  show(names);
  const drawn = drawName.mock.calls.length;
  expect(drawn).toBeGreaterThan(5);
  expect(drawn).toBeLessThan(30);

  drawName.mockClear();
  show(['renamed', ...names.slice(1)]);
  expect(drawName.mock.calls.map(([name]) => name)).toEqual(['renamed']);
  show(['renamed', ...names.slice(1)], 'another language');
  // One call for the renamed row, then one for each drawn row, because `extraData` is compared
  // like the item.
  expect(drawName).toHaveBeenCalledTimes(drawn + 1);

  show([]);
  expect(container.textContent).toBe('Nobody');
});

test('leaves out a row that fails, until its item changes', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { container, draw } = newDrawing();
  // Throws for `null`. `DrawnItem` catches that and draws nothing, and React logs the error, which
  // is why the console is muted.
  const Name = ({ name }: { name: string | null }) => <Text>{name!.toUpperCase()}</Text>;
  const show = (names: (string | null)[]) =>
    draw(<List data={names} keyOf={String} renderItem={(name) => <Name name={name} />} />);
  show(['an', null, 'vy']);
  expect(container.textContent).toBe('ANVY');
  show(['an', 'bo', 'vy']);
  expect(container.textContent).toBe('ANBOVY');
});

test('tells screen readers the position of each row among all rows, including those not drawn', () => {
  const { container, draw } = newDrawing();
  const names = Array.from({ length: 1000 }, (_, index) => `name ${index}`);
  draw(<List isCounted data={names} keyOf={keyOf} renderItem={drawName} />);
  const second = container.querySelectorAll('[role=list] [role=listitem]')[1]!;
  expect(['aria-posinset', 'aria-setsize'].map((name) => second.getAttribute(name))).toEqual(['2', '1000']);
});

test('lets an effect of a surrounding component turn the page', () => {
  // React logs an error if `flushSync` runs inside an effect, so a page turned from there must be
  // drawn without it.
  const report = vi.spyOn(console, 'error');
  const settled = vi.fn();
  function Tour() {
    const pager = useRef<PagedListHandle>(null);
    useEffect(() => pager.current!.scrollToIndex({ index: 3 }), []);
    return <PagedList ref={pager} data={['a', 'b', 'c', 'd', 'e']} keyOf={keyOf} renderItem={drawName} onSettled={settled} />;
  }
  const { container, draw } = newDrawing();
  draw(<Tour />);
  // Page 3 is current, so pages 2 to 4 are drawn: its neighbours and itself.
  expect(container.textContent).toBe('cde');
  // The list has already reported page 0 when it appeared, so only the last call is compared.
  expect(settled).toHaveBeenLastCalledWith(3);
  expect(report).not.toHaveBeenCalled();
});

test('limits the rate of scroll events, but always sends the last one', () => {
  vi.useFakeTimers();
  const { container, draw } = newDrawing();
  const offsets: number[] = [];
  draw(<ScrollView scrollEventThrottle={100} onScroll={({ offset }) => offsets.push(offset)} />);
  const scroller = container.querySelector<HTMLElement>('[style*="overflow-y: auto"]')!;
  for (const offset of [10, 20, 30]) {
    scroller.scrollTop = offset;
    scroller.dispatchEvent(new Event('scroll'));
  }
  // The first event is sent at once. 20 and 30 fall into the same 100 ms, after which only the
  // newer one is sent.
  expect(offsets).toEqual([10]);
  vi.advanceTimersByTime(100);
  expect(offsets).toEqual([10, 30]);
  vi.useRealTimers();
});

test('hides the spinner if nothing refreshes after a pull', () => {
  vi.useFakeTimers();
  const { container, draw } = newDrawing();
  const refresh = vi.fn();
  draw(<ScrollView onRefresh={refresh} />);
  // Sends a plain event with `touches` added, and returns where the spinner is afterwards.
  const pull = (type: string, ...touches: { clientX: number; clientY: number }[]) => {
    const scroller = container.querySelector('[style*="overflow-y: auto"]')!;
    scroller.dispatchEvent(Object.assign(new Event(type), { touches }));
    return container.querySelector<HTMLElement>('[role=progressbar]')!.style.transform;
  };
  pull('touchstart', { clientX: 0, clientY: 0 });
  pull('touchmove', { clientX: 0, clientY: 300 });
  // The spinner stays visible after the finger is lifted, to wait for a refresh that never starts
  // here.
  expect(pull('touchend')).toBe('translateY(56px)');
  expect(refresh).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(1000);
  // This second `touchend` only serves to read the spinner's position again.
  expect(pull('touchend')).toBe('translateY(0px)');
  vi.useRealTimers();
});
