/*
 * Opens list fixtures in an emulated phone browser, changes them through the page's global
 * `fixture`, scrolls them by touch or by handle, and compares row edges in pixels and logged
 * events with expected values. Most tests share one browser context but open their own page; those
 * that need an init script or another user agent create a context first. Functions given to
 * `page.evaluate` or `follow` travel as source text, so they can use page globals but no variables
 * of the test around them. Changes need a `settle` or a poll before positions are read, because
 * lists measure and correct themselves over several frames.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';
import { swipe, touch } from '../touch/finger';

/**
 * Bottom edge that row positions are compared with, in CSS pixels. It has to equal the viewport
 * height of `newPhone`, because the Android keyboard test sets the viewport back to this value.
 */
const VIEW_HEIGHT = 851;

let phone: BrowserContext;
beforeAll(async () => {
  phone = await newPhone();
});
// The log and the items live in the page, so closing the pages lets the next test start with an
// empty log while the context is reused.
afterEach(async () => {
  await Promise.all(phone.pages().map((page) => page.close()));
});

/**
 * `kind` goes into the query unescaped, so a caller can append parameters, as in
 * `chat&covered=70`. The default for `on` is evaluated at the call, after `beforeAll` has set
 * `phone`. Events of the opening are already in the log when this returns.
 */
async function openList(kind: string, count = 300, on = phone): Promise<Page> {
  const page = await openFixture(`platform/lists/lists.fixture.tsx&kind=${kind}&count=${count}`, {}, on);
  await page.locator('[data-testid^=row-]').first().waitFor();
  await settle(page);
  return page;
}

/** Waits until sizes are measured, positions corrected and events sent, also in a busy browser. */
const settle = (page: Page) =>
  page.evaluate(async () => {
    // Both limits have to be reached. At 60 frames per second 250 ms last about 15 frames, so the
    // time decides; at 50 ms per frame the ten frames decide and take 500 ms.
    const end = performance.now() + 250;
    for (let frames = 0; frames < 10 || performance.now() < end; frames += 1) await new Promise(requestAnimationFrame);
  });

/** The rows that are at least partly visible, in order, with their edges. */
const visibleRows = (page: Page) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLElement>('[data-testid^=row-]'))
      .map((row) => ({ id: Number(row.dataset.testid!.slice(4)), box: row.getBoundingClientRect() }))
      .filter(({ box }) => box.bottom > 0 && box.top < innerHeight && box.right > 0 && box.left < innerWidth)
      .map(({ id, box }) => ({
        id,
        top: Math.round(box.top),
        bottom: Math.round(box.bottom),
        left: Math.round(box.left),
      }))
      .sort((a, b) => a.top - b.top || a.left - b.left),
  );

/** The largest movement of a row or the header in any frame after a change. */
const follow = (page: Page, what: number | 'header', change: () => void) =>
  page.evaluate(([id, code]) => fixture.follow(id, new Function(`(${code})()`) as () => void), [what, String(change)] as const);

/**
 * Rows are sorted by top and then left edge, so the last entry is the lowest one, or undefined if
 * no row is visible.
 */
const lastVisible = async (page: Page) => (await visibleRows(page)).at(-1);
/**
 * The third visible row stands for the text being read. Two visible rows lie before it, so changes
 * to the first one don't remove the witness itself. Needs at least three visible rows.
 */
const readerRow = async (page: Page) => (await visibleRows(page))[2]!.id;
/**
 * The log grows from the opening of the page and isn't cleared, so lengths in the tests are
 * totals, not counts since the last step.
 */
const eventsOf = (page: Page, name: string) =>
  page.evaluate((wanted) => fixture.log.filter(([event]) => event === wanted).map(([, value]) => value), name);

/**
 * Named after a positive distance: the finger moves down and earlier rows appear. A negative
 * distance moves the finger up and goes further down the list.
 */
async function scrollUp(page: Page, distance: number) {
  await swipe(page, { from: { x: 190, y: 100 }, by: { y: distance }, time: 300, rest: 80 });
  await settle(page);
}

describe('a chat', () => {
  test('opens at the end and stays there when the length changes', async () => {
    const page = await openList('chat');
    // Expected bottom edge of the last row when `above` pixels below it are taken: 60 of footer
    // and 300 of keyboard give 851 - 360 = 491.
    const atEnd = (id: number, above = 0) => ({ id, bottom: VIEW_HEIGHT - above });
    expect(await lastVisible(page)).toMatchObject(atEnd(299));

    // The steps build on each other: row 300 has to exist before it grows, and the footer of 60
    // stays while the bar comes and goes, hence 360 and then 60 again.
    const changes: [what: string, change: () => void, expected: object][] = [
      ['a new row', () => fixture.setItems((items) => [...items, ...fixture.range(300, 301)]), atEnd(300)],
      [
        'its last row grows',
        () => fixture.setItems((items) => items.map((item) => (item.id === 300 ? { ...item, height: 260 } : item))),
        atEnd(300),
      ],
      ['someone types', () => fixture.setParts((parts) => ({ ...parts, footer: 60 })), atEnd(300, 60)],
      ['the keyboard comes', () => fixture.setParts((parts) => ({ ...parts, bar: 300 })), atEnd(300, 360)],
      ['the keyboard goes', () => fixture.setParts((parts) => ({ ...parts, bar: 0 })), atEnd(300, 60)],
    ];
    for (const [what, change, expected] of changes) {
      await page.evaluate(change);
      await settle(page);
      // `toMatchObject` leaves out the top edge, which depends on the row's height; the label
      // tells which step failed.
      expect(await lastVisible(page), what).toMatchObject(expected);
    }
  });

  test('draws each row once while it opens, although the rows are higher than expected', async () => {
    // An init script applies to the whole context, so a separate one keeps the observer out of the
    // other tests.
    const other = await newPhone();
    // Runs before the scripts of the page, so that even the first rows are recorded.
    await other.addInitScript(() => {
      const drawn: (string | undefined)[] = [];
      Object.assign(globalThis, { drawn });
      new MutationObserver((changes) => {
        for (const node of changes.flatMap(({ addedNodes }) => Array.from(addedNodes))) {
          if (!(node instanceof HTMLElement)) continue;
          // A row can be inserted on its own or inside a larger subtree. The observer reports just
          // the root of an inserted subtree, so its descendants have to be searched too.
          const rows = [node, ...Array.from(node.querySelectorAll<HTMLElement>('[data-index]'))];
          // Elements without an index give undefined and are dropped. Row 0 stays, because its
          // index is the non-empty string "0".
          drawn.push(...rows.map((row) => row.dataset.index).filter(Boolean));
        }
      }).observe(document, { subtree: true, childList: true });
    });
    const page = await openList('chat', 300, other);
    // Waits for `attached` instead of visible, since this row may be drawn above the view.
    await page.locator('[data-testid=row-290]').waitFor({ state: 'attached' });
    const drawn = await page.evaluate(() => (globalThis as unknown as { drawn: string[] }).drawn);
    await other.close();
    // An empty recording would pass the next check, so this proves that the observer has seen
    // rows.
    expect(drawn.length).toBeGreaterThan(5);
    // A set keeps the first occurrence of each index in order, so both arrays are equal only if no
    // index was inserted twice.
    expect(drawn).toEqual(Array.from(new Set(drawn)));
  });

  test('puts few rows at the bottom', async () => {
    const page = await openList('chat', 2);
    // Rows 0 and 1 are 40 and 77 high, far less than the view, so without special treatment they
    // would stand at its top.
    expect(await lastVisible(page)).toMatchObject({ id: 1, bottom: VIEW_HEIGHT });
    await page.evaluate(() => fixture.setItems(() => fixture.range(0, 40)));
    await settle(page);
    expect(await lastVisible(page)).toMatchObject({ id: 39, bottom: VIEW_HEIGHT });
  });

  test('doesn’t move the text if the reader has scrolled up', async () => {
    const page = await openList('chat');
    await scrollUp(page, 1500);
    // In turn: older rows above, new rows below, a taller header, and taller rows above. The
    // position has to survive changes on either side of the reader.
    const changes: (() => void)[] = [
      () => fixture.setItems((items) => [...fixture.range(-30, 0), ...items]),
      () => fixture.setItems((items) => [...items, ...fixture.range(300, 305)]),
      () => fixture.setParts((parts) => ({ ...parts, header: 110 })),
      // pictures above have loaded
      () => fixture.setItems((items) => items.map((item) => (item.id < 270 ? { ...item, height: 400 } : item))),
    ];
    // The witness row is chosen anew before each change. `follow` watches each frame, so a jump
    // that is corrected one frame later fails too, and a removed row gives undefined instead of 0.
    for (const change of changes) expect(await follow(page, await readerRow(page), change), String(change)).toBe(0);

    // at the very top, where older rows are inserted
    await page.evaluate(() => fixture.list.scrollToIndex({ index: 0 }));
    await settle(page);
    const first = (await visibleRows(page))[0]!.id;
    // `range` excludes its end, so these ids run from -60 to -31 and join the rows from -30 that
    // were added above without repeating a key.
    expect(await follow(page, first, () => fixture.setItems((items) => [...fixture.range(-60, -30), ...items]))).toBe(0);
  });

  test.each(['android', 'ios'])('keeps the lowest rows visible above the keyboard on %s', async (os) => {
    const page = await openFixture('platform/lists/lists.fixture.tsx&kind=chat', { device: { os } });
    await page.getByTestId('row-299').waitFor();
    await scrollUp(page, 1500);
    const lowest = (await lastVisible(page))!;
    const setKeyboard = async (height: number) => {
      // For Android the window itself shrinks, 851 - 300 = 551; for iOS the window keeps its size
      // and the keyboard is reported as covering part of it.
      if (os === 'android') await page.setViewportSize({ width: 393, height: VIEW_HEIGHT - height });
      else await page.evaluate((covered) => phoneTest!.keyboard!.show(covered), height);
      await settle(page);
    };
    // Finds the row by its id instead of its place in the view, so the same row is measured before
    // and after the keyboard.
    const bottomOf = ({ id }: typeof lowest) =>
      page.getByTestId(`row-${id}`).evaluate((row) => Math.round(row.getBoundingClientRect().bottom));
    await setKeyboard(300);
    // The row that was lowest has to rise by exactly the height of the keyboard, although the chat
    // isn't at its end.
    expect(await bottomOf(lowest)).toBe(lowest.bottom - 300);
    await setKeyboard(0);
    expect(await bottomOf(lowest)).toBe(lowest.bottom);
    await page.context().close();
  });

  test('keeps the reader’s position when older rows replace a spinner during a touch on an iPhone', async () => {
    const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15';
    const iPhone = await newPhone({ userAgent });
    // Imitates a browser that ignores `scrollTop` assignments after a touch: the getter is kept,
    // while the setter does nothing from the first `touchstart` on. The list therefore has to hold
    // the position by other means.
    await iPhone.addInitScript(() => {
      let isTouched = false;
      // A capturing listener on the window runs before handlers further inside, so writes made in
      // those handlers are blocked already.
      addEventListener('touchstart', () => (isTouched = true), true);
      const scrollTop = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollTop')!;
      Object.defineProperty(Element.prototype, 'scrollTop', {
        ...scrollTop,
        set(offset: number) {
          if (!isTouched) scrollTop.set!.call(this, offset);
        },
      });
    });
    const page = await openList('chat', 300, iPhone);
    await page.evaluate(() => fixture.list.scrollToIndex({ index: 3 }));
    await settle(page);
    await touch(page, 'touchStart', { x: 190, y: 200 });
    // No `touchEnd` follows, so the finger is still down when the older rows arrive.
    for (let y = 220; y <= 300; y += 20) await touch(page, 'touchMove', { x: 190, y });
    await settle(page);
    // Both updates happen in one function: 30 rows come in above while the header shrinks from 30
    // to 0, as if a spinner disappeared. The reader's row must not show either change.
    const arrive = () => {
      fixture.setItems((items) => [...fixture.range(-30, 0), ...items]);
      fixture.setParts((parts) => ({ ...parts, header: 0 }));
    };
    expect(await follow(page, await readerRow(page), arrive)).toBe(0);
    // these rows extend far beyond the view, so no older ones are needed yet
    expect(await eventsOf(page, 'start')).toHaveLength(1);
  });

  test('requests older rows once per page', async () => {
    const page = await openList('chat');
    expect(await eventsOf(page, 'start')).toHaveLength(0);
    await page.evaluate(() => fixture.list.scrollToIndex({ index: 0 }));
    await settle(page);
    // Moves a little away from the top. The first row is still the same one, so no second request
    // is expected.
    await scrollUp(page, -100);
    expect(await eventsOf(page, 'start')).toHaveLength(1);
    // Three rows are too few to take the reader away from the start, and the first row is now -3,
    // so a second request is due.
    await page.evaluate(() => fixture.setItems((items) => [...fixture.range(-3, 0), ...items]));
    await settle(page);
    expect(await eventsOf(page, 'start')).toHaveLength(2);
  });
});

// The two ways differ for measuring: `visibility: hidden` keeps the layout and its sizes, while
// `display: none` removes the boxes, so sizes read as zero.
describe.each([
  ['covered', { visibility: 'hidden' }],
  ['not displayed', { display: 'none' }],
] as const)('on a screen that is %s', (_, hidden) => {
  const setFrame = (page: Page, style: object) => page.evaluate((given) => fixture.setFrame(given), style);
  const receive = (page: Page) => page.evaluate(() => fixture.setItems((items) => [...items, ...fixture.range(300, 320)]));

  test('a chat stays at its end', async () => {
    const page = await openList('chat');
    await setFrame(page, hidden);
    await receive(page);
    // Lets measurements and corrections run while the list is hidden, so that wrong ones would
    // show up after it returns.
    await settle(page);
    await setFrame(page, {});
    await settle(page);
    expect(await lastVisible(page)).toMatchObject({ id: 319, bottom: VIEW_HEIGHT });
  });

  test.each(['chat', 'feed'])('a %s keeps its position', async (kind) => {
    const page = await openList(kind);
    // A chat opens at its end and a feed at its top, so they need opposite directions to get away
    // from there.
    await scrollUp(page, kind === 'chat' ? 900 : -900);
    const before = await visibleRows(page);
    await setFrame(page, hidden);
    await receive(page);
    await settle(page);
    await setFrame(page, {});
    await settle(page);
    // Compares ids and edges of the whole view; the 20 rows received were added at the end, after
    // the reader's rows.
    expect(await visibleRows(page)).toEqual(before);
  });
});

describe('a feed', () => {
  test('shows new rows at the very top, but keeps the position of readers further down', async () => {
    const page = await openList('feed');
    await page.evaluate(() => fixture.setItems((items) => [...fixture.range(-2, 0), ...items]));
    await settle(page);
    // The top edge of 30 is the height of the header, so the list is still at offset 0 and the new
    // row is in view.
    expect((await visibleRows(page))[0]).toMatchObject({ id: -2, top: 30 });

    await scrollUp(page, -700);
    // Ids -2 and -1 are in the list already, so the new ones stop at -3 to keep the keys unique.
    const insert = () => fixture.setItems((items) => [...fixture.range(-9, -2), ...items]);
    expect(await follow(page, await readerRow(page), insert)).toBe(0);
  });

  test('keeps the reader’s position when rows move to the top', async () => {
    const page = await openList('feed');
    await scrollUp(page, -1500);
    const moveToTop = (id: number) =>
      fixture.setItems((items) => [items.find((item) => item.id === id)!, ...items.filter((item) => item.id !== id)]);
    // Puts the helper into the page as a global, because `follow` sends the source text of a
    // change and a reference to the test's own function would be lost.
    await page.evaluate((code) => Object.assign(globalThis, { moveToTop: new Function(`return ${code}`)() }), String(moveToTop));
    const reader = await readerRow(page);
    // Covers the first visible row going up, a row from far below passing the reader, and three
    // moves in one go. Ids are written into the code as numbers, since variables don't reach the
    // page.
    const moves = [
      (top: number) => `moveToTop(${top})`,
      () => 'moveToTop(250)',
      (top: number) => `moveToTop(${top}); moveToTop(251); moveToTop(252)`,
    ];
    for (const move of moves) {
      // Read again for each move, because the previous one has taken another row to the first
      // place.
      const code = move((await visibleRows(page))[0]!.id);
      expect(await follow(page, reader, new Function(code) as () => void), code).toBe(0);
      await settle(page);
    }
  });

  test('keeps the position in a tall header when the rows below change', async () => {
    const page = await openList('feed');
    // With 1200 pixels the header is taller than the view, so after scrolling by about 600 its end
    // and the first rows are visible together.
    await page.evaluate(() => fixture.setParts((parts) => ({ ...parts, header: 1200 })));
    await settle(page);
    await scrollUp(page, -600);
    const changes: (() => void)[] = [
      () => fixture.setItems((items) => [...fixture.range(-9, 0), ...items]),
      () => fixture.setItems((items) => items.map((item) => ({ ...item, height: item.height + 50 }))),
      () => fixture.setItems(() => fixture.range(0, 20)),
    ];
    // While the header is in view it is the anchor, so the rows below may shift but its top may
    // not.
    for (const change of changes) expect(await follow(page, 'header', change), String(change)).toBe(0);

    // after the header is out of view, the rows keep their position
    await scrollUp(page, -700);
    const row = await readerRow(page);
    expect(await follow(page, row, () => fixture.setItems((items) => [...fixture.range(-9, 0), ...items]))).toBe(0);
    // The header loses 300 pixels above the view, and the offset has to make up for it.
    expect(await follow(page, row, () => fixture.setParts((parts) => ({ ...parts, header: 900 })))).toBe(0);
  });

  test('reports which rows are visible, depending on the visible share and the time', async () => {
    const page = await openList('feed', 20);
    // a row much longer than the view
    await page.evaluate(() => fixture.setItems(([first, ...rest]) => [{ ...first!, height: 3000 }, ...rest]));
    await settle(page);
    await page.evaluate(() => fixture.list.scrollToOffset({ offset: 500 }));
    await settle(page);
    // Row 0 reaches from 30 to 3030 and covers the view from 500 to 1351. That is just 28 percent
    // of the row, yet it passes the 90 percent rule because it fills the view.
    expect((await eventsOf(page, 'whole')).at(-1)).toMatchObject({ inView: [0] });

    await page.evaluate(() => fixture.list.scrollToIndex({ index: 5 }));
    await settle(page);
    const shown = (await eventsOf(page, 'shown')) as { inView: number[]; left: number[] }[];
    expect(shown.at(-1)!.inView.slice(0, 3)).toEqual([5, 6, 7]);
    expect(shown.flatMap(({ left }) => left)).toContain(0);
    // Gives an empty array as long as no `read` event exists, so that both checks below work
    // before the first one.
    const read = async () => ((await eventsOf(page, 'read')) as { inView: number[] }[]).at(-1)?.inView ?? [];
    // The rule asks for 1500 ms in view and `settle` normally takes far less, so row 5 must not
    // count yet; the poll then waits until it does.
    expect(await read()).not.toContain(5);
    await expect.poll(read).toContain(5);

    await page.evaluate(() => fixture.setItems(() => []));
    await settle(page);
    // Emptying the list has to be reported as well, otherwise the last rows would count as visible
    // for good.
    expect((await eventsOf(page, 'shown')).at(-1)).toMatchObject({ inView: [] });
  });

  test('requests more rows once for the same last row', async () => {
    const page = await openList('feed', 60);
    expect(await eventsOf(page, 'end')).toHaveLength(0);
    await page.evaluate(() => fixture.list.scrollToEnd());
    await settle(page);
    // Leaves the end and comes back with the same last row, which must not send a second request.
    await scrollUp(page, 200);
    await scrollUp(page, -200);
    expect(await eventsOf(page, 'end')).toHaveLength(1);
    await page.evaluate(() => fixture.setItems((items) => [...items, ...fixture.range(60, 62)]));
    await settle(page);
    expect(await eventsOf(page, 'end')).toHaveLength(2);
  });

  test.each(['feed', 'scroll'])('(%s) refreshes when pulled far enough at the top', async (kind) => {
    const page = await openList(kind, 40);
    const spinner = page.getByRole('progressbar');
    // A pull of 80 is too short to refresh; the check for zero events further down covers it
    // together with the cancelled touch.
    await scrollUp(page, 80);
    // a second finger touches the screen, and the phone cancels the touch
    await touch(page, 'touchStart', { x: 190, y: 100 });
    await touch(page, 'touchMove', { x: 190, y: 300 });
    const row = page.getByTestId('row-1');
    // the row below the finger is no longer pressed
    await expect.poll(() => row.evaluate((element) => getComputedStyle(element).opacity)).toBe('1');
    await touch(page, 'touchStart', { x: 190, y: 300 }, { x: 250, y: 300 });
    await touch(page, 'touchCancel');
    await settle(page);
    // Before a refresh the spinner waits above the upper edge. The CSS selector finds it even if
    // it is hidden from assistive technology, which `getByRole` would skip.
    expect(await page.locator('[role=progressbar]').boundingBox()).toMatchObject({ y: -44 });
    expect(await eventsOf(page, 'refresh')).toHaveLength(0);
    await scrollUp(page, 200);
    expect(await eventsOf(page, 'refresh')).toHaveLength(1);
    await expect.poll(() => spinner.boundingBox()).toMatchObject({ y: 12, height: 36 });
    // The fixture switches `refreshing` on by itself but not off, so the test has to end the
    // refresh.
    await page.evaluate(() => fixture.setRefreshing(false));
    await settle(page);
    expect(await spinner.count()).toBe(0);

    await scrollUp(page, -600);
    // The list is about 600 pixels down, so a pull of 200 just scrolls and doesn't reach the top.
    await scrollUp(page, 200);
    expect(await eventsOf(page, 'refresh')).toHaveLength(1);
  });
});

test('draws simplified rows during a fast scroll, and complete ones afterwards', async () => {
  const page = await openList('flown');
  const passing = page.locator('[data-testid^=passing-]');
  // Not awaited, because the simplified rows have to be caught while the finger moves: 12,000
  // pixels in 1500 ms are 8 pixels per ms.
  const moving = swipe(page, { from: { x: 190, y: 600 }, by: { y: -12_000 }, time: 1500, rest: 300 });
  await passing.first().waitFor({ state: 'attached' });
  await moving;
  await expect.poll(() => passing.count()).toBe(0);
  const [first] = await visibleRows(page);
  // Rows are about 120 high on average, so the swipe passes roughly 100 of them. This proves that
  // the list really moved.
  expect(first!.id).toBeGreaterThan(50);

  // A slow swipe, 300 pixels in 600 ms or 0.5 per ms, draws complete rows at once.
  await swipe(page, { from: { x: 190, y: 600 }, by: { y: -300 }, time: 600, rest: 80 });
  expect(await passing.count()).toBe(0);
});

test('shows rows in grids, horizontal lists and sections, and scrolls to them', async () => {
  const grid = await openList('grid');
  // Three columns share the width of 393, so each is 131 wide, and the fourth cell starts a new
  // line at the left edge.
  expect((await visibleRows(grid)).slice(0, 4).map(({ id, left }) => [id, left])).toEqual([
    [0, 0],
    [1, 131],
    [2, 262],
    [3, 0],
  ]);
  await grid.evaluate(() => fixture.list.scrollToIndex({ index: 151 }));
  await settle(grid);
  // Index 151 is the middle cell of its line, 150 to 152, so cell 150 is the first one at the top.
  expect((await visibleRows(grid))[0]).toMatchObject({ id: 150, top: 0 });

  // measuring rows on the way shifts the target position
  const feed = await openList('feed');
  await feed.evaluate(() => fixture.list.scrollToOffset({ offset: 20_000 }));
  await settle(feed);
  expect((await eventsOf(feed, 'scroll')).at(-1)).toBe(20_000);

  const strip = await openList('strip');
  await strip.evaluate(() => fixture.list.scrollToIndex({ index: 100 }));
  await settle(strip);
  expect((await visibleRows(strip))[0]).toMatchObject({ id: 100, left: 0 });

  const sections = await openList('sections');
  await sections.evaluate(() => fixture.list.scrollToLocation({ sectionIndex: 1, itemIndex: 7, viewPosition: 0.5 }));
  await settle(sections);
  // Section 1 has ids from 100 on, so its item 7 is row 107.
  const target = (await visibleRows(sections)).find(({ id }) => id === 107)!;
  // Half of top plus bottom is the middle of the row; subtracting half the view height gives its
  // distance from the centre. Edges are rounded, hence the tolerance.
  expect(Math.abs((target.top + target.bottom - VIEW_HEIGHT) / 2)).toBeLessThan(2);
});

test.each(['chat', 'scroll', 'sections'])('ends a list (%s) above the element that covers its end', async (kind) => {
  const page = await openList(`${kind}&covered=70`, 40);
  await page
    .locator('[data-testid^=row-]')
    .first()
    .evaluate((row) => {
      // Which ancestor scrolls depends on the kind of list, so the value is set on each of them;
      // the browser limits it to the real end.
      for (let outer = row.parentElement; outer; outer = outer.parentElement) outer.scrollTop = 1e6;
    });
  await expect.poll(async () => (await lastVisible(page))?.bottom).toBe(VIEW_HEIGHT - 70);
});

test('turns one page per swipe, however fast, and keeps the page after a rotation', async () => {
  const page = await openList('paged', 12);
  const pageOnScreen = async () => (await visibleRows(page)).map(({ id }) => id);
  // Waits for one more `page` event than before the swipe, so the next swipe starts from a settled
  // page.
  const turn = async (distance: number, time: number) => {
    const { length } = await eventsOf(page, 'page');
    // Centres the path around x = 200: a distance of -380 goes from 390 to 10, which keeps the
    // finger on a screen 393 wide.
    await swipe(page, { from: { x: 200 - distance / 2, y: 400 }, by: { x: distance }, time });
    await expect.poll(async () => (await eventsOf(page, 'page')).length).toBeGreaterThan(length);
    await settle(page);
  };
  expect(await pageOnScreen()).toEqual([3]);
  // long enough to turn the page even if a busy browser misses the last movements
  await turn(-380, 60);
  expect(await pageOnScreen()).toEqual([4]);
  await turn(-380, 60);
  await turn(380, 120);
  // The log begins with page 3, since the page at the start is reported too.
  expect(await eventsOf(page, 'page')).toEqual([3, 4, 5, 4]);

  await page.evaluate(() => fixture.list.scrollToIndex({ index: 10, animated: true }));
  // Rotates while the animated scroll is under way: page widths change from 393 to 851, so an
  // offset meant for the old width would miss page 10.
  await page.setViewportSize({ width: 851, height: 393 });
  await settle(page);
  expect(await pageOnScreen()).toEqual([10]);
  // Skips the four earlier events. Pages passed on the way must not be reported.
  expect((await eventsOf(page, 'page')).slice(4)).toEqual([10]);
  expect(await eventsOf(page, 'end')).toHaveLength(1);
});

test('reaches the next page even if pages are added meanwhile', async () => {
  const page = await openList('paged', 12);
  // Both calls run in one task, so the pages are added before the animation can have finished.
  await page.evaluate(() => {
    fixture.list.scrollToIndex({ index: 2, animated: true });
    fixture.setItems((items) => [...items, ...fixture.range(12, 14)]);
  });
  await settle(page);
  expect((await visibleRows(page)).map(({ id }) => id)).toEqual([2]);
  expect(await eventsOf(page, 'page')).toEqual([3, 2]);
});

test('shows the new first page if the pages change their order', async () => {
  const page = await openList('paged', 12);
  await page.evaluate(() => fixture.list.scrollToIndex({ index: 0 }));
  await settle(page);
  await page.evaluate(() => fixture.setItems((items) => [items.at(-1)!, ...items.slice(0, -1)]));
  await settle(page);
  // Page 11 now has index 0 and is shown. Unlike the rows of a feed, the first page isn't followed
  // to its new place.
  expect((await visibleRows(page)).map(({ id }) => id)).toEqual([11]);
});

test('reaches the next page even if the end of an earlier scroll is reported meanwhile', async () => {
  const page = await openList('paged', 12);
  await page.evaluate(() => {
    fixture.list.scrollToIndex({ index: 4, animated: true });
    // The event arrives while page 3 is still on screen. Taking it for the end of the new scroll
    // would report or keep the wrong page.
    document.querySelector('[data-page]')!.parentElement!.dispatchEvent(new Event('scrollend'));
  });
  await settle(page);
  expect((await visibleRows(page)).map(({ id }) => id)).toEqual([4]);
  expect(await eventsOf(page, 'page')).toEqual([3, 4]);
});

test('turns the page by keyboard even if the end of an earlier scroll is reported meanwhile, and the page is busy', async () => {
  const page = await openList('paged', 12);
  await page.evaluate(() => {
    const pages = document.querySelector<HTMLElement>('[data-page]')!.parentElement!;
    // Makes the scrolling element focusable, so that the arrow key scrolls it.
    pages.tabIndex = 0;
    pages.focus();
    const start = pages.scrollLeft;
    const look = () => {
      // Looks once per frame until the key has moved the pages by more than 2 pixels, and then
      // sends the early event in the middle of the scroll.
      if (Math.abs(pages.scrollLeft - start) <= 2) return void requestAnimationFrame(look);
      pages.dispatchEvent(new Event('scrollend'));
      // Blocks the main thread for 300 ms, so timers and real scroll events arrive late.
      for (const end = performance.now() + 300; performance.now() < end;);
    };
    look();
  });
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => eventsOf(page, 'page')).toEqual([3, 4]);
});

test('waits for the finger in browsers without the scrollend event', async () => {
  const older = await newPhone();
  await older.addInitScript(() => {
    // Removes the property that tells whether the event is supported; the listener below also
    // keeps real events from reaching handlers of the page.
    delete (HTMLElement.prototype as Partial<HTMLElement>).onscrollend;
    addEventListener('scrollend', (event) => event.stopImmediatePropagation(), true);
  });
  const page = await openList('paged', 12, older);
  await touch(page, 'touchStart', { x: 350, y: 400 });
  // The finger goes from 350 to 100 and stays down, so pages 3 and 4 are both partly visible.
  for (let x = 340; x >= 100; x -= 20) await touch(page, 'touchMove', { x, y: 400 });
  await settle(page);
  const places = await visibleRows(page);
  await page.waitForTimeout(400);
  // Another 400 ms without movement must not snap the pages, because a resting finger looks like
  // the end of a scroll when there is no `scrollend`.
  expect(await visibleRows(page)).toEqual(places);
  expect(places.map(({ id }) => id)).toEqual([3, 4]);
  expect(await eventsOf(page, 'page')).toEqual([3]);
  await touch(page, 'touchEnd');
  await expect.poll(() => eventsOf(page, 'page')).toEqual([3, 4]);
});
