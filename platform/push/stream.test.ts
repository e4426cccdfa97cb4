/*
 * Drives openStream with a fake event source and a fake clock, so that minutes of waiting pass at
 * once. The stream registers its handlers on the fake, and the tests call them to open, break or
 * feed a connection. The static list of opened connections shows when the stream connected, with
 * which address, and what it closed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openStream } from './stream';

/** Replaces the browser's event stream. The test controls its connections. */
class FakeEventSource {
  static opened: FakeEventSource[] = [];
  static get latest() {
    return this.opened.at(-1)!;
  }

  onopen?: () => void;
  onmessage?: (event: { data: string }) => void;
  onerror?: () => void;
  isClosed = false;

  constructor(readonly address: string) {
    FakeEventSource.opened.push(this);
  }

  close() {
    this.isClosed = true;
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  // Turns the random factor 0.5 + random / 2 into exactly 1, so the waits can be compared with
  // whole seconds.
  vi.spyOn(Math, 'random').mockReturnValue(1);
  vi.stubGlobal('EventSource', FakeEventSource);
  FakeEventSource.opened = [];
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Breaks the latest connection and returns the time until the next one, in seconds. */
function measureWait(): number {
  const { length } = FakeEventSource.opened;
  const from = Date.now();
  FakeEventSource.latest.onerror!();
  expect(FakeEventSource.latest.isClosed, 'or the browser connects again by itself').toBe(true);
  // Steps of 500 ms are fine enough, since the expected waits are whole seconds. The loop ends
  // only when the stream connects again.
  while (FakeEventSource.opened.length === length) vi.advanceTimersByTime(500);
  return (Date.now() - from) / 1000;
}

test('waits longer after each failure in a row, and resets the wait after a stable connection', () => {
  const stream = openStream('/push?token=1', () => {});
  expect(FakeEventSource.latest.address).toBe('/push?token=1');
  // The wait doubles from 1 s, and the seventh would be 64 s, so it's cut to 60 s.
  expect([1, 2, 3, 4, 5, 6, 7, 8].map(measureWait)).toEqual([1, 2, 4, 8, 16, 32, 60, 60]);
  expect(FakeEventSource.latest.address).toBe('/push?token=1&reconnected=1');
  FakeEventSource.latest.onopen!();
  // This connection broke 0 ms after it opened, which doesn't count as stable.
  expect(measureWait()).toBe(60);
  FakeEventSource.latest.onopen!();
  vi.advanceTimersByTime(10_000);
  expect(measureWait()).toBe(1);

  // Brings the wait back to 60 s, so the next connection can only come from the online event.
  for (let failure = 0; failure < 6; failure += 1) measureWait();
  FakeEventSource.latest.onerror!();
  const { length } = FakeEventSource.opened;
  window.dispatchEvent(new Event('online'));
  expect(FakeEventSource.opened).toHaveLength(length + 1);
  // Longer than any wait, so this also shows that the pending timer was cleared.
  vi.advanceTimersByTime(100_000);
  expect(FakeEventSource.opened).toHaveLength(length + 1);

  FakeEventSource.latest.onerror!();
  stream.remove();
  vi.advanceTimersByTime(100_000);
  expect(FakeEventSource.opened).toHaveLength(length + 1);
  expect(FakeEventSource.opened.every(({ isClosed }) => isClosed)).toBe(true);
});

test('reconnects after the phone has slept', () => {
  const onReconnected = vi.fn();
  const stream = openStream('/push?token=1', () => {}, onReconnected);
  FakeEventSource.latest.onopen!();
  const stayAway = (time: number) => {
    const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
    document.dispatchEvent(new Event('visibilitychange'));
    // Moves the clock without running timers, as on a sleeping phone.
    vi.setSystemTime(Date.now() + time);
    visibility.mockRestore();
    document.dispatchEvent(new Event('visibilitychange'));
    return FakeEventSource.opened.map(({ address, isClosed }) => [address, isClosed]);
  };
  // 5 s is below the limit of 30 s, so the connection is kept.
  expect(stayAway(5000)).toEqual([['/push?token=1', false]]);
  expect(stayAway(60_000)).toEqual([
    ['/push?token=1', true],
    ['/push?token=1&reconnected=1', false],
  ]);
  // The new connection has been requested but isn't open yet.
  expect(onReconnected).not.toHaveBeenCalled();
  FakeEventSource.latest.onopen!();
  expect(onReconnected).toHaveBeenCalledOnce();
  stream.remove();
});

test('passes on only the string values of valid messages', () => {
  const received: unknown[] = [];
  // The fake keeps its handlers after the stream is removed, so messages can still be sent through
  // it.
  openStream('/push', (data) => received.push(data)).remove();
  const send = (data: string) => FakeEventSource.latest.onmessage!({ data });
  send('{"action": "notify", "unseenCount": 3, "text": "Chào"}');
  send('{"action": ');
  // Valid JSON, but it has no entries to read, so it's dropped like the broken text above.
  send('null');
  expect(received).toEqual([{ action: 'notify', text: 'Chào' }]);
});
