/*
 * Checks that each user's passcode outlives sign-ins of others and restarts of the app. `start`
 * imports the store and the privacy modules afresh, while the fake IndexedDB stays on the global
 * object.
 */
import 'fake-indexeddb/auto';
import { webcrypto } from 'node:crypto';
import { beforeEach, expect, it, vi } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';

beforeEach(() => {
  vi.stubGlobal('crypto', webcrypto);
  // The store and variables such as `kept` live in modules. Without this, a later `import()` would
  // return the old ones.
  vi.resetModules();
});

/** Starts the app with a signed-in user. */
async function start(userId: string) {
  const { store } = await import('zelto-app-base/store/store');
  const signIn = (id: string) => store.dispatch(openSession({ token: `${id}.secret`, userId: id }, false));
  // Signs in before `./operations` loads keptPasscode, which begins restoring as soon as it is
  // loaded.
  signIn(userId);
  const { changePrivacyPasscode } = await import('./operations');
  const { selectChatCamPrivacy } = await import('zelto-app-base/live/selectors');
  const { whenPrivacyIsRestored } = await import('./keptPasscode');
  const read = async () => {
    await whenPrivacyIsRestored();
    return selectChatCamPrivacy(store.getState())?.passcode;
  };
  await read();
  return { store, signIn, read, change: (passcode: string | null) => store.dispatch(changePrivacyPasscode(passcode)) };
}

it('restores the passcode for its owner, after a restart and when others have signed in meanwhile', async () => {
  const { store, signIn, read, change } = await start('lan');
  await change('1234');
  store.dispatch(resetGlobal());
  signIn('minh');
  expect(await read()).toBeNull();
  await change('5678');
  signIn('lan');
  expect(await read()).toBe('1234');
  vi.resetModules();
  const next = await start('minh');
  expect(await next.read()).toBe('5678');
  // `null` deletes only the entry of minh, because the user's id is part of the key.
  await next.change(null);
  next.signIn('lan');
  expect(await next.read()).toBe('1234');
  next.signIn('minh');
  expect(await next.read()).toBeNull();
});
