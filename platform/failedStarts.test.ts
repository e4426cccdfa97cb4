/*
 * Simulates two starts in a row and checks how many failures the second one finds, depending on
 * what happened during the first.
 */
import { beforeEach, expect, it, vi } from 'vitest';

/** Opens the page, runs `act` and returns how many starts have failed, as the next start sees it. */
async function startAnew(act: (start: typeof import('./failedStarts')) => void): Promise<number> {
  // A fresh import resets the module's flags as a new page would, while `localStorage` keeps the
  // count.
  vi.resetModules();
  const start = await import('./failedStarts');
  start.beginStart();
  act(start);
  vi.resetModules();
  return (await import('./failedStarts')).beginStart();
}

const leave = () => document.dispatchEvent(new Event('visibilitychange'));

beforeEach(() => localStorage.clear());

// The columns are the name, the expected failures, the time since the page opened and what
// happens. 9000 is beyond the patience of 5000 ms, so leaving then no longer takes the failure
// back.
it.each([
  ['counts a page that never showed a screen', 1, 9000, () => leave()],
  ['counts a page that stopped responding', 1, 1000, () => undefined],
  ['ignores a user who leaves right away', 0, 1000, () => leave()],
  [
    'ignores a user who leaves after the first screen',
    0,
    9000,
    (start: typeof import('./failedStarts')) => (start.endStart(), leave()),
  ],
  [
    'counts a screen that failed',
    1,
    9000,
    (start: typeof import('./failedStarts')) => (start.failStart(), start.endStart(), leave()),
  ],
])('%s', async (_, failures, time, act) => {
  vi.spyOn(performance, 'now').mockReturnValue(time);
  expect(await startAnew(act)).toBe(failures);
});
