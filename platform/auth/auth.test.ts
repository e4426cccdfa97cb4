/*
 * Tests that sign-in survives a reload, using an IndexedDB in memory and a form that answers at
 * once. Each test begins with an empty database, which stays in place while `openPage` loads the
 * auth module anew. Only stored data can therefore pass from one page to the next.
 */
import { IDBFactory } from 'fake-indexeddb';
import { webcrypto } from 'node:crypto';
import { beforeEach, expect, test, vi } from 'vitest';

let verified: string | undefined;

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  // Reads `verified` at each call, so a test can change the answer later; undefined stands for a
  // closed form.
  vi.doMock('./openSignInForm', () => ({ openSignInForm: async () => verified }));
});

/** Simulates a reloaded page, which has only what is stored on the phone. */
async function openPage() {
  vi.resetModules();
  return (await import('./index')).auth;
}

test('keeps the same guest across reloads until signing out', async () => {
  const auth = await openPage();
  expect(await auth.currentUser()).toBeUndefined();
  const guest = await auth.signInAnonymously();
  const token = await guest.getIdToken();
  expect(token).toMatch(/^guest:\w{32}$/);
  const next = await openPage();
  expect(await (await next.currentUser())?.getIdToken()).toBe(token);
  // Signing in as a guest again must return the stored guest, not create another.
  expect(await (await next.signInAnonymously()).getIdToken()).toBe(token);
  await next.signOut();
  expect(await (await openPage()).currentUser()).toBeUndefined();
});

test('replaces the guest by a verified number, and changes nothing if the form was closed', async () => {
  const auth = await openPage();
  await auth.signInAnonymously();
  const form = { phoneNumber: '+84', languageCode: 'vi' };
  const callback = vi.fn<(result: { token?: string }) => void>();
  verified = undefined;
  await auth.signInWithPhoneNumber(form, callback);
  expect(callback).not.toHaveBeenCalled();
  expect(await auth.currentUser()).toMatchObject({ isAnonymous: true });
  verified = '+84900000001';
  // a double tap opens only one form
  await Promise.all([1, 2].map(() => auth.signInWithPhoneNumber(form, callback)));
  expect(callback).toHaveBeenCalledExactlyOnceWith({ token: 'phone:+84900000001' });
  const kept = await (await openPage()).currentUser();
  expect(kept).toMatchObject({ isAnonymous: false, phoneNumber: '+84900000001' });
});

test('signs the user in again at the next start if storage failed only once', async () => {
  verified = '+84900000001';
  await (await openPage()).signInWithPhoneNumber({ phoneNumber: '+84', languageCode: 'vi' }, () => undefined);
  const fault = vi.spyOn(IDBFactory.prototype, 'open').mockImplementation(() => {
    throw new DOMException('Connection lost', 'UnknownError');
  });
  const auth = await openPage();
  expect(await auth.currentUser()).toBeUndefined();
  fault.mockRestore();
  // Storage works again here, so this guest could be saved. The next page must still find the
  // phone number, which shows that a guest made after a failed read doesn't overwrite the stored
  // user.
  expect(await auth.signInAnonymously()).toMatchObject({ isAnonymous: true });
  expect(await (await openPage()).currentUser()).toMatchObject({ phoneNumber: verified });
});
