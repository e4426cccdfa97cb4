/*
 * Checks how permission results follow from browser answers, using a stubbed navigator and an
 * in-memory IndexedDB that are replaced before each test. `openPage` loads the module afresh, so
 * calling it twice within a test drops module variables but keeps the database. `states` is not
 * reset between tests, so a test sets the entries it depends on.
 */
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, test, vi } from 'vitest';

/**
 * A missing entry stands for a browser that can't query that permission.
 */
const states: Record<string, PermissionState | undefined> = {};
const changes = new EventTarget();
const getUserMedia = vi.fn<() => Promise<{ getTracks(): { stop(): void }[] }>>();

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('navigator', {
    permissions: {
      async query({ name }: { name: string }) {
        if (!states[name]) throw new TypeError(`${name} is no permission`);
        // Every query returns the same event target with its state overwritten, so one dispatched
        // event reaches listeners added through any of the statuses.
        return Object.assign(changes, { state: states[name] });
      },
    },
    mediaDevices: { getUserMedia },
  });
});

/** Simulates a reloaded page, which has only what is stored on the phone. */
async function openPage() {
  vi.resetModules();
  return (await import('./permissions')).permissions;
}

test('distinguishes permissions that can still be requested from blocked ones, whatever the browser supports', async () => {
  const permissions = await openPage();
  const answers: [PermissionState | undefined, string][] = [
    ['prompt', 'denied'],
    ['denied', 'blocked'],
    ['granted', 'granted'],
    [undefined, 'denied'],
  ];
  // With undefined, the query rejects, the module falls back to "prompt", and the result is
  // "denied", which still allows a request.
  for (const [state, expected] of answers) {
    states.microphone = state;
    expect([await permissions.check('MICROPHONE'), await permissions.check('RECORD_AUDIO')]).toEqual([expected, expected]);
  }
  // The stub has no geolocation, so this is decided without a query. MOTION has no entry in the
  // module's table.
  expect(await permissions.check('LOCATION_WHEN_IN_USE')).toBe('unavailable');
  expect(await permissions.check('MOTION')).toBe('unavailable');
  expect(await permissions.checkNotifications()).toMatchObject({ status: 'unavailable', settings: { alert: false } });
});

test('requests a permission by using the device once, and only if it isn’t blocked', async () => {
  const permissions = await openPage();
  const stop = vi.fn<() => void>();
  states.camera = 'prompt';
  getUserMedia.mockResolvedValueOnce({ getTracks: () => [{ stop }] });
  expect(await permissions.request('CAMERA')).toBe('granted');
  expect(stop).toHaveBeenCalledOnce();

  // `states.camera` is still "prompt" after the grant, so the next request reaches the device
  // again.
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotFoundError'));
  expect(await permissions.request('CAMERA')).toBe('unavailable');
  // The state changes while the request is open, as when the user refuses. The module checks again
  // after the error and so finds "blocked".
  getUserMedia.mockImplementationOnce(async () => {
    states.camera = 'denied';
    throw new DOMException('', 'NotAllowedError');
  });
  expect(await permissions.request('CAMERA')).toBe('blocked');
  expect(await permissions.request('CAMERA')).toBe('blocked');
  // Granted, not found and refused make three calls. The fourth request stopped at its check.
  expect(getUserMedia).toHaveBeenCalledTimes(3);
});

test('reports changes that the user makes in the browser', async () => {
  const permissions = await openPage();
  states.camera = 'denied';
  const listener = vi.fn();
  permissions.onChange(listener);
  // `onChange` returns before the module's queries have resolved and its listeners are attached,
  // so the event is sent repeatedly until one arrives.
  await vi.waitFor(() => {
    changes.dispatchEvent(new Event('change'));
    expect(listener).toHaveBeenCalled();
  });
});

test('remembers that photos were granted', async () => {
  const permissions = await openPage();
  expect(await permissions.check('PHOTO_LIBRARY')).toBe('denied');
  expect(await permissions.request('PHOTO_LIBRARY')).toBe('granted');
  // The new module instance starts without its flag, so "granted" can come only from the database.
  const next = await openPage();
  expect([await next.check('WRITE_EXTERNAL_STORAGE'), await next.check('CONTACTS')]).toEqual(['granted', 'unavailable']);
});

test('grants access to contacts when the user picks some, if the browser supports it', async () => {
  const select = vi.fn<(fields: string[]) => Promise<object[]>>();
  Object.assign(navigator, { contacts: { select } });
  const permissions = await openPage();
  // The three answers are a failure, an empty choice and one person. Only the last may grant
  // access.
  select.mockRejectedValueOnce(new DOMException('', 'InvalidStateError')).mockResolvedValueOnce([]);
  select.mockResolvedValueOnce([{ name: ['Trần Minh'], tel: ['0900 000 002'] }]);
  for (const result of ['denied', 'denied', 'granted']) {
    expect([await permissions.request('CONTACTS'), await permissions.check('WRITE_CONTACTS')]).toEqual([result, result]);
  }
  expect(await (await openPage()).check('CONTACTS')).toBe('granted');
  const { readAll } = await import('./phoneBook');
  // The first read records "lan" as the owner, and the second finds the owner already matching.
  for (let reads = 0; reads < 2; reads += 1) {
    expect(await readAll('lan')).toMatchObject([{ givenName: 'Trần Minh', phoneNumbers: ['0900 000 002'] }]);
  }
  expect(await readAll('minh'), 'whom Lan knows is not for the next user of her phone').toEqual([]);
  // The read by another owner has deleted the people from storage too, so a reload doesn't bring
  // them back.
  expect(await (await openPage()).check('CONTACTS')).toBe('denied');
});

test('grants access to photos even if storage is blocked', async () => {
  const refuse = async () => {
    throw new DOMException('Storage is blocked', 'SecurityError');
  };
  vi.doMock('idb-keyval', () => ({ get: refuse, set: refuse }));
  const permissions = await openPage();
  // Affects later imports only. The module loaded above keeps the refusing functions, so the final
  // "granted" comes from memory.
  vi.doUnmock('idb-keyval');
  expect(await permissions.check('PHOTO_LIBRARY')).toBe('denied');
  expect(await permissions.request('PHOTO_LIBRARY')).toBe('granted');
  expect(await permissions.check('PHOTO_LIBRARY')).toBe('granted');
});
