/*
 * Checks when `remindOfPermissions` opens a reminder and when it only stores a time. The replaced
 * `showModal` notes the type and calls the mount callback, which stores the time of the reminder.
 * Both tests use the same store.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Navigation } from 'platform/navigation';
import { TIME_DAY, TIME_MIN } from 'zelto-app-base/model/domain';
import type { ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { remindOfPermissions } from './operations';
import type { ReminderProps } from './ReminderPage';

vi.hoisted(() => (globalThis.phoneTest = { device: { os: 'ios' } }));

const { dispatch, getState } = store;
const marks = () => getState().tutorialState.tutorials;
const opened: string[] = [];

beforeEach(() => {
  vi.useFakeTimers({ now: TIME_DAY });
  vi.spyOn(Navigation, 'showModal').mockImplementation(async (layout) => {
    const { componentId = '', type, onComponentDidMount } = (layout as { passProps: ReminderProps & ScreenProps }).passProps;
    opened.push(type);
    onComponentDidMount?.(componentId);
    return componentId;
  });
  return () => vi.useRealTimers();
});

it('shows one reminder at a time, a day after the last one, and counts only opened ones', async () => {
  const notification = 'TUT_TURN_ON_NOTIFICATION';
  const contacts = 'TUT_SYNC_CONTACTS';
  // One look asks for both reminders, lets waiting work run, reports the home page as visible, and
  // returns what was opened while emptying the list.
  const look = async () => {
    dispatch(remindOfPermissions({ notification: 'denied', contacts: 'undetermined' }));
    await vi.advanceTimersByTimeAsync(0);
    appearRoute('HOME_PAGE', 'HOME_PAGE');
    return opened.splice(0);
  };
  expect(await look()).toEqual([]);
  expect(marks()).toEqual({ [notification]: TIME_DAY, [contacts]: TIME_DAY });
  // Exactly one day after the stored time is still too early, because the difference must be
  // greater than a day.
  vi.setSystemTime(2 * TIME_DAY);
  expect(await look()).toEqual([]);

  // Now both are due, but one opens per look. The other keeps its old time and so comes next.
  vi.setSystemTime(2 * TIME_DAY + 1);
  expect(await look()).toEqual([notification]);
  expect(marks()).toEqual({ [notification]: 2 * TIME_DAY + 1, [contacts]: TIME_DAY });
  expect(await look()).toEqual([contacts]);
  expect(await look()).toEqual([]);
});

it('does not remind of permissions that are granted or unavailable', async () => {
  // The times from the first test are long overdue here, so only the statuses can prevent a
  // reminder.
  vi.setSystemTime(10 * TIME_DAY + TIME_MIN);
  dispatch(remindOfPermissions({ notification: 'unavailable', contacts: 'authorized' }));
  await vi.advanceTimersByTimeAsync(0);
  expect(opened).toEqual([]);
});
