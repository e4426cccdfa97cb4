import 'fake-indexeddb/auto';
import { webcrypto } from 'node:crypto';
import { secureStorage } from 'platform/secureStorage';
import { beforeEach, expect, it, vi } from 'vitest';
import { openSession } from 'zelto-app-base/session/state';

beforeEach(() => {
  vi.stubGlobal('crypto', webcrypto);
  vi.resetModules();
});

/** Starts the app with a signed-in user. */
async function start(userId: string) {
  const { store } = await import('zelto-app-base/store/store');
  store.dispatch(openSession({ token: `${userId}.secret`, userId }, false));
  const { changePrivacyPasscode } = await import('./operations');
  const { selectChatCamPrivacy } = await import('zelto-app-base/live/selectors');
  await (
    await import('./keptPasscode')
  ).passcodeRestored;
  return {
    change: (passcode: string | null) => store.dispatch(changePrivacyPasscode(passcode)),
    read: () => selectChatCamPrivacy(store.getState())?.passcode,
    changeAccount: () => store.dispatch(openSession({ token: 'minh.secret', userId: 'minh' }, false)),
  };
}

const isKept = (expected: unknown) =>
  vi.waitFor(async () => expect(await secureStorage.get('chatcam-passcode')).toEqual(expected));

it('restores the passcode after a restart, only for its owner', async () => {
  await (await start('lan')).change('1234');
  await isKept(expect.stringContaining('1234'));
  vi.resetModules();
  expect((await start('lan')).read()).toBe('1234');
  vi.resetModules();
  expect((await start('minh')).read()).toBeNull();
});

it('deletes the passcode when its owner signs out', async () => {
  const lan = await start('lan');
  await lan.change('1234');
  await isKept(expect.stringContaining('1234'));
  lan.changeAccount();
  expect(lan.read()).toBeNull();
  await isKept(undefined);
});
