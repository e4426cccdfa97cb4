/*
 * Runs the push module as a phone would: each openPage() call loads a new module instance, so
 * timers, listeners and variables of the earlier page are out of reach. Only what the page stored
 * outlives it, and the tests check what a second page still finds there.
 */
import { IDBFactory } from 'fake-indexeddb';
import { webcrypto } from 'node:crypto';
import { expect, test, vi } from 'vitest';

/** Simulates a reloaded page, which has only what is stored on the phone. */
async function openPage() {
  vi.resetModules();
  return (await import('./index')).push;
}

test('keeps the token after a restart', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  const token = await (await openPage()).token();
  expect(token).toMatch(/^\w{32}$/);
  expect(await (await openPage()).token()).toBe(token);
});

test('shows a reminder at its time, unless it was cancelled or replaced', async () => {
  const push = await openPage();
  vi.useFakeTimers();
  const received: unknown[] = [];
  push.onNotification(({ data }) => received.push(data.threadId));
  const remind = (notificationId: string, threadId: string) =>
    push.schedule({ notificationId, data: { threadId }, fireDate: Date.now() + 1000 });
  // Both use the ID "feed", so the second call clears the timer of the first.
  await remind('feed', 'older');
  await remind('feed', 'newer');
  await remind('chat', 'read');
  await push.cancel('chat');
  expect((await push.scheduled()).map(({ data }) => data?.threadId)).toEqual(['newer']);

  vi.advanceTimersByTime(1000);
  expect(received).toEqual(['newer']);
  expect(await push.scheduled()).toEqual([]);
  vi.useRealTimers();
});

test('opens a notification again if the page restarts right after the tap', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('phoneTest', {});
  async function restartAfter(ms: number) {
    const push = await openPage();
    push.onOpened(vi.fn());
    globalThis.phoneTest!.push!.tap({ data: { threadId: 'post-1' } });
    vi.advanceTimersByTime(ms);
    return (await openPage()).launchNotification();
  }
  // A tap stays in session storage for 2000 ms: a restart after 1000 ms finds it, one after 5000
  // ms doesn't.
  expect(await restartAfter(1000)).toMatchObject({ notification: { data: { threadId: 'post-1' } } });
  expect(await restartAfter(5000)).toBeUndefined();
  vi.useRealTimers();
});
