// Simulates fingers in a browser, for tests and measurements. Playwright itself can only tap.
import type { CDPSession, Page } from 'playwright-core';

export interface Point {
  x: number;
  y: number;
}

export interface Swipe {
  from: Point;
  by: Partial<Point>;
  /** Duration of the movement, in ms. */
  time?: number;
  /**
   * How long the finger then rests before it is lifted, in ms. After a rest, the content doesn't continue to scroll.
   */
  rest?: number;
}

const sessions = new WeakMap<Page, Promise<CDPSession>>();

function sessionOf(page: Page): Promise<CDPSession> {
  const session = sessions.get(page) ?? page.context().newCDPSession(page);
  sessions.set(page, session);
  return session;
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Adds, moves or, without any points, lifts fingers. */
export async function touch(page: Page, type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...touchPoints: Point[]) {
  await (await sessionOf(page)).send('Input.dispatchTouchEvent', { type, touchPoints });
}

export async function swipe(page: Page, { from, by, time = 200, rest = 0 }: Swipe): Promise<void> {
  await touch(page, 'touchStart', from);
  const start = performance.now();
  // the page answers a move only after its next frame, so waiting for each answer would leave every second frame
  // without a move
  const moves: Promise<void>[] = [];
  for (let share = 0; share < 1;) {
    await pause(8);
    share = Math.min(1, (performance.now() - start) / time);
    moves.push(touch(page, 'touchMove', { x: from.x + (by.x ?? 0) * share, y: from.y + (by.y ?? 0) * share }));
  }
  if (rest) {
    await Promise.all(moves);
    await pause(rest);
  }
  // waiting for a busy page would also be a rest
  await Promise.all([...moves, touch(page, 'touchEnd')]);
}
