/*
 * Plays the swipe guide on fake timers, leaves it at different moments and compares the recorded
 * turns, each an index with its animated flag.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { store } from 'zelto-app-base/store/store';
import { SwipeGuide } from './SwipeGuide';

vi.mock('platform/effects', () => ({ Lottie: () => null }));

it.each([
  [
    'after the guide',
    7,
    [
      [4, true],
      [3, true],
    ],
  ],
  [
    'at once if the reader leaves during the guide',
    6,
    [
      [4, true],
      [3, false],
    ],
  ],
  ['without a turn if the reader leaves before', 4, []],
])('returns to the first card %s', (_name, seconds, turns) => {
  vi.useFakeTimers();
  const onTurn = vi.fn();
  const { draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <SwipeGuide index={3} onTurn={onTurn} />
    </Provider>,
  );
  // One act per second lets React apply each state change, and set the timers that follow from it,
  // before the clock moves on.
  for (let second = 0; second < seconds; second += 1) act(() => vi.advanceTimersByTime(1000));
  clear();
  expect(onTurn.mock.calls).toEqual(turns);
  vi.useRealTimers();
});
