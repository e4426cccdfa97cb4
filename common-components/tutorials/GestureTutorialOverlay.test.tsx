/*
 * Plays the tutorial on fake timers and records which callbacks it calls, and when. `start` draws
 * the overlay and returns the growing list of steps together with ways to pass time and to remove
 * it.
 */
import { act } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { GestureTutorialOverlay, type GestureTutorialOverlayProps } from './GestureTutorialOverlay';

vi.mock('platform/effects', () => ({ Lottie: () => null }));

beforeEach(() => {
  vi.useFakeTimers();
  // Vitest runs a function returned from beforeEach after the test.
  return () => vi.useRealTimers();
});

/** Returns the steps that the overlay has asked for so far. */
function start(props: GestureTutorialOverlayProps) {
  const steps: string[] = [];
  const tell = (step: string) => () => void steps.push(step);
  const { container, draw, clear } = newDrawing();
  draw(<GestureTutorialOverlay {...props} onNext={tell('on')} onPrevious={tell('back')} onFinish={tell('end')} />);
  // React applies state changes when act ends, and the overlay sets its next timer only then. Time
  // for two steps therefore has to pass in two calls.
  return { steps, container, clear, pass: (time: number) => act(() => vi.advanceTimersByTime(time)) };
}

it.each([
  { reversed: false, expected: ['on', 'back', 'end'] },
  { reversed: true, expected: ['back', 'on', 'end'] },
])('goes one step forward and one back, reversed: $reversed', ({ reversed, expected }) => {
  const { steps, container, pass } = start({ reversed, delayToAppear: 3000, description: 'Swipe' });
  // With the delay of 3000 and the default durations, the overlay appears at 3000, takes its first
  // step at 5000, and its second at 7000, together with the end.
  pass(2999);
  expect(container.textContent).toBe('');
  pass(1);
  expect(container.textContent).toBe('Swipe');
  pass(1999);
  expect(steps).toEqual([]);
  pass(1);
  expect(steps).toEqual(expected.slice(0, 1));
  pass(2000);
  expect(steps).toEqual(expected);
  pass(10_000);
  expect(steps).toEqual(expected);
});

it('asks for no more steps after it is removed', () => {
  const { steps, clear, pass } = start({ delayToAppear: 0 });
  // The timer for the second step is already running when the overlay is removed.
  pass(2000);
  clear();
  pass(10_000);
  expect(steps).toEqual(['on']);
});
