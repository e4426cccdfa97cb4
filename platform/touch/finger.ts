// A finger on the glass, for tests and measurements in a browser. Playwright itself only taps.
import type { CDPSession, Page } from 'playwright-core';

export interface Point {
  x: number;
  y: number;
}

export interface Swipe {
  from: Point;
  by: Partial<Point>;
  /** How long the finger moves, in ms. */
  time?: number;
  /** How long it then rests before it lifts: after a rest the content doesn't go on by itself. */
  rest?: number;
}

const sessions = new WeakMap<Page, Promise<CDPSession>>();

function sessionOf(page: Page): Promise<CDPSession> {
  const session = sessions.get(page) ?? page.context().newCDPSession(page);
  sessions.set(page, session);
  return session;
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Puts fingers on the page, moves them or, without any, lifts them. */
export async function touch(
  page: Page,
  type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel',
  ...touchPoints: Point[]
) {
  await (await sessionOf(page)).send('Input.dispatchTouchEvent', { type, touchPoints });
}

export async function swipe(page: Page, { from, by, time = 200, rest = 0 }: Swipe): Promise<void> {
  await touch(page, 'touchStart', from);
  const start = performance.now();
  // the page answers a move after its next frame: waiting for that would leave every other frame without one
  const moves: Promise<void>[] = [];
  for (let share = 0; share < 1;) {
    await pause(8);
    share = Math.min(1, (performance.now() - start) / time);
    moves.push(touch(page, 'touchMove', { x: from.x + (by.x ?? 0) * share, y: from.y + (by.y ?? 0) * share }));
  }
  await Promise.all(moves);
  await pause(rest);
  await touch(page, 'touchEnd');
}
