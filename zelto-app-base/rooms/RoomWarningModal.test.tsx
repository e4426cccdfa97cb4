/*
 * Presses the button at chosen times and reads the hint after each press, then checks that the
 * third accepted press stores the mark and closes the page.
 */
import { act } from 'react';
import { Navigation } from 'platform/navigation';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { store } from 'zelto-app-base/store/store';
import { isDoneRoomWarning } from 'zelto-app-base/tutorials/selectors';
import { RoomWarningModal } from './RoomWarningModal';

it('must be accepted three times, with a second to think before each', () => {
  vi.useFakeTimers();
  const dismissModal = vi.spyOn(Navigation, 'dismissModal').mockResolvedValue('rules');
  const { container, draw } = newDrawing();
  draw(<RoomWarningModal componentId="rules" />);
  const hint = () => container.querySelector('[role=status]')!.textContent;
  const pledgeAfter = (time: number) => {
    vi.advanceTimersByTime(time);
    act(() => container.querySelector<HTMLElement>('[data-touchable]')!.click());
    return hint();
  };
  const [two, one] = ['2', '1'].map((times) => expect.stringContaining(` ${times} `));
  expect(hint()).toBe('');
  // The presses come at 0, 400, 900, 1000 and 1999 ms. Those at 0 and 1000 count. The ignored ones
  // at 400 and 900 don't restart the second.
  expect([0, 400, 500, 100, 999].map(pledgeAfter)).toEqual([two, two, two, one, one]);
  expect(isDoneRoomWarning(store.getState())).toBe(false);
  // At 2000 ms, a full second after the last counted press, the third one counts.
  pledgeAfter(1);
  expect(isDoneRoomWarning(store.getState())).toBe(true);
  expect(dismissModal).toHaveBeenCalledWith('rules', undefined);
  vi.useRealTimers();
});
