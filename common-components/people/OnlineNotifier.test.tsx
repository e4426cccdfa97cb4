/*
 * Checks the strip of people who came online by moving fake timers forward and reading its text.
 * Each test calls start() for fresh modules, offers ids through notifyOnline and then compares the
 * names seen after each step.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';

/**
 * Entry and rest time of one notice, 600 + 2000 in OnlineNotifier; it has to change with them.
 */
const CYCLE = 2600;

/** Loads the module in its initial state. */
async function start() {
  // The queue lives in the onlineNotices module. Both imports must follow the reset, so that the
  // test and the component share one new queue.
  vi.resetModules();
  const { notifyOnline } = await import('./onlineNotices');
  const { OnlineNotifier } = await import('./OnlineNotifier');
  const offer = (...ids: string[]) => act(() => ids.forEach((id) => notifyOnline({ id })));
  const pass = (time: number) => act(() => vi.advanceTimersByTime(time));
  function mount() {
    const { container, draw, clear } = newDrawing();
    draw(
      <Provider store={store}>
        <OnlineNotifier />
      </Provider>,
    );
    return { name: () => container.textContent, clear };
  }
  return { offer, pass, mount };
}

beforeEach(() => {
  vi.useFakeTimers();
  store.dispatch(updateContacts(['An', 'Bình', 'Chi'].map((name) => ({ id: name, name }))));
  // Vitest runs a function returned from beforeEach after the test.
  return () => vi.useRealTimers();
});

it('shows one name after another, and no one twice within ten minutes', async () => {
  const { offer, pass, mount } = await start();
  const strip = mount();
  offer('An', 'Bình');
  const names = [strip.name()];
  // At 2600 Bình replaces An, at 5200 Bình starts to leave but is still readable, and 300 later
  // the strip is empty.
  for (const time of [CYCLE, CYCLE, 300]) {
    pass(time);
    names.push(strip.name());
  }
  expect(names).toEqual(['An', 'Bình', 'Bình', '']);
  offer('An');
  expect(strip.name()).toBe('');
  pass(10 * TIME_MIN);
  offer('An');
  expect(strip.name()).toBe('An');
  strip.clear();
  // An is still shown when the strip is cleared, so this proves that unmounting cancels the
  // running timer.
  expect(vi.getTimerCount()).toBe(0);
});

it('continues with people who came online before the strip was shown, whatever their number', async () => {
  const { offer, pass, mount } = await start();
  offer('An', 'Bình', 'Chi', 'stranger 1', 'stranger 2');
  const strip = mount();
  // Mounting alone shows nobody; the next notice starts the queue, even though Dung herself is
  // dropped.
  expect(strip.name()).toBe('');
  offer('Dung');
  const names = [strip.name()];
  pass(CYCLE);
  // she was dropped before, because too many were waiting
  offer('Dung');
  // The seventh name repeats the sixth, because Dung is read once while resting and once while
  // leaving. She isn't in the store, so she appears under the same name as the two strangers.
  for (let shown = 2; shown <= 7; shown += 1) {
    names.push(strip.name());
    pass(CYCLE);
  }
  const stranger = 'Người dùng Vek';
  expect(names).toEqual(['An', 'Bình', 'Chi', stranger, stranger, stranger, stranger]);
  expect(strip.name()).toBe('');
});
