import { IDBFactory } from 'fake-indexeddb';
import { webcrypto } from 'node:crypto';
import { expect, test, vi } from 'vitest';

/** A page that has just been loaded: it shares only what the phone has stored. */
async function openPage() {
  vi.resetModules();
  return (await import('./index')).push;
}

test('a phone goes by the same token after a restart', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  const token = await (await openPage()).token();
  expect(token).toMatch(/^\w{32}$/);
  expect(await (await openPage()).token()).toBe(token);
});

test('a reminder comes at its time, unless it was cancelled or another one took its place', async () => {
  const push = await openPage();
  vi.useFakeTimers();
  const received: unknown[] = [];
  push.onNotification(({ data }) => received.push(data.threadId));
  const remind = (notificationId: string, threadId: string) =>
    push.schedule({ notificationId, data: { threadId }, fireDate: Date.now() + 1000 });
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
