/*
 * Tests how ages are worded and kept up to date in TimeText and OnlineBadge. A fake clock starts
 * at NOON for each test, and the drawn text is compared after time has passed. The number of
 * pending timers shows whether the components share one and stop it when it isn't needed.
 */
import { act } from 'react';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { OnlineBadge, type OnlineBadgeProps } from 'common-components/people/OnlineBadge';
import { newDrawing } from 'common-components/testing';
import { TIME_DAY, TIME_HOUR, TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { phoneTest } from 'platform/phoneTest';
import { setLanguage } from 'zelto-app-base/strings/language';
import { TimeText } from './TimeText';

const NOON = Date.UTC(2024, 4, 20, 12);

beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
  onTestFinished(() => void vi.useRealTimers());
  setLanguage('en');
});

/**
 * Moves the clock and runs the timers due on the way. act makes React finish the redraws before
 * the next check.
 */
const pass = (time: number) => act(() => vi.advanceTimersByTime(time));

it('updates all ages by itself, with a single timer', () => {
  const { container, draw, clear } = newDrawing();
  draw(
    <>
      <TimeText time={NOON - 30 * TIME_SEC} />
      <TimeText time={new Date(NOON - 5 * TIME_MIN).toISOString()} initExpanded={false}>
        {' · iPhone'}
      </TimeText>
      <OnlineBadge status="offline" lastOnline={NOON - 9.5 * TIME_MIN} />
      <TimeText time="yesterday" />
      <TimeText time="yesterday"> · iPad</TimeText>
    </>,
  );
  const texts = () => Array.from(container.querySelectorAll('[dir=auto]'), (text) => text.textContent);
  // The unreadable time without children draws nothing, so five elements give four texts. The
  // badge rounds 9.5 minutes up to 10.
  expect(texts()).toEqual(['Just now', '5m · iPhone', '10m', ' · iPad']);
  expect(vi.getTimerCount()).toBe(1);
  pass(TIME_MIN);
  expect(texts()).toEqual(['1 min ago', '6m · iPhone', '11m', ' · iPad']);
  // several hours later; the timer was stopped meanwhile
  vi.setSystemTime(NOON + 3 * TIME_HOUR);
  // Setting the clock runs no timers, so the new texts can only come from the return to "active".
  for (const state of ['background', 'active'] as const) act(() => phoneTest!.changeAppState!(state));
  // The badge is gone, since the person has been offline for more than an hour.
  expect(texts()).toEqual(['3 hours ago', '3h · iPhone', ' · iPad']);
  vi.setSystemTime(NOON + TIME_MIN);
  // the others have been removed, as when a list is scrolled
  draw(<TimeText time={NOON - 30 * TIME_SEC} />);
  pass(TIME_MIN);
  // The age is now 2.5 minutes, which this wording rounds down.
  expect(texts()).toEqual(['2 mins ago']);
  clear();
  expect(vi.getTimerCount()).toBe(0);
});

it('updates the badge of a person who goes offline, and removes it after an hour', () => {
  const { container, draw } = newDrawing();
  draw(<OnlineBadge status="online" />);
  // A person who is online has no age to update, so no timer is started.
  expect(vi.getTimerCount()).toBe(0);
  draw(<OnlineBadge status="offline" lastOnline={NOON} />);
  pass(20 * TIME_MIN);
  expect(container.textContent).toBe('20m');
  // Together with the 20 minutes before, this makes exactly an hour, at which the badge already
  // disappears.
  pass(40 * TIME_MIN);
  expect(container.innerHTML).toBe('');
});

/**
 * A negative time puts lastOnline in the future, as when the phone's clock is slow.
 */
const ago = (time: number): OnlineBadgeProps => ({ status: 'offline', lastOnline: NOON - time });

// An empty string expects a badge without text, and undefined expects no badge at all. Ages are
// rounded, so 45 minutes show as 1h and 23.7 hours as 24h.
it.each<[OnlineBadgeProps, string | undefined]>([
  [{}, ''],
  [{ connect: false }, ''],
  [{ connect: false, isFriend: false }, undefined],
  [{ status: 'livecam', connect: false, isFriend: false }, undefined],
  [{ ...ago(45 * TIME_MIN) }, '1h'],
  [{ ...ago(70 * TIME_MIN) }, undefined],
  [{ ...ago(TIME_MIN), limitOfflineTime: 0 }, undefined],
  [{ ...ago(23.7 * TIME_HOUR), limitOfflineTime: TIME_DAY }, '24h'],
  [{ ...ago(-TIME_HOUR), limitOfflineTime: 0 }, '1m'],
  [{ status: 'offline', lastOnline: 'yesterday' }, undefined],
])('shows the badge %j as %j', (props, text) => {
  const { container, draw } = newDrawing();
  draw(<OnlineBadge {...props} />);
  expect(container.firstElementChild?.textContent).toBe(text);
});
