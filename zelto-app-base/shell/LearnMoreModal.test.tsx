/*
 * Draws the modal into detached elements and checks how its close button counts down, and what it
 * says when its page can't be fetched. Time is faked, so the first test moves the clock one second
 * per expected label. The setup returns a function that puts the real timers and globals back
 * after each test.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { newDrawing } from 'common-components/testing';
import { Navigation } from 'platform/navigation';
import { beforeEach, expect, it, vi } from 'vitest';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { LearnMoreModal } from './LearnMoreModal';

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.stubGlobal('fetch', async () => undefined);
  vi.useFakeTimers();
  return () => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

it.each([
  { readTimeInSeconds: 3, labels: [' (3)', ' (2)', ' (1)', '', ''] },
  { readTimeInSeconds: 0, labels: ['', ''] },
  { readTimeInSeconds: undefined, labels: ['', ''] },
])('can be closed after $readTimeInSeconds seconds', ({ readTimeInSeconds, labels }) => {
  const dismissModal = vi.spyOn(Navigation, 'dismissModal').mockResolvedValue('');
  const page = globalThis.document.createElement('div');
  const root = createRoot(page);
  act(() => root.render(<LearnMoreModal componentId="rules" readTimeInSeconds={readTimeInSeconds} />));
  const button = page.querySelector<HTMLElement>('[role="button"]')!;
  // Each label is what the button shows one second after the one before. While there is a number
  // the button is disabled, so the click must not dismiss; with an empty label each click
  // dismisses once.
  for (const label of labels) {
    expect(button.textContent).toBe(commonLabels.close + label);
    act(() => button.click());
    expect(dismissModal).toHaveBeenCalledTimes(label ? 0 : 1);
    dismissModal.mockClear();
    act(() => vi.advanceTimersByTime(1000));
  }
  act(() => root.unmount());
  expect(vi.getTimerCount()).toBe(0);
});

it('says so if the page cannot be loaded', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new Error('Failed to fetch')));
  const { container, draw } = newDrawing();
  draw(<LearnMoreModal componentId="rules" />);
  // Moving the clock by nothing still lets the rejected request settle inside `act`, so the error
  // is drawn before the text is read.
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(container.textContent).toContain(sentences.errorContent);
});
