import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { persist, type Persistor } from 'platform/storage';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { changeValue } from 'zelto-app-base/forms/state';
import { updateContacts } from 'zelto-app-base/people/state';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { startPersistence } from './persistence';
import { createStore } from './store';
import type { AppStore } from './types';

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  return () => vi.unstubAllGlobals();
});

async function launch(): Promise<{ store: AppStore; persistor: Persistor }> {
  const store = createStore();
  const persistor = await new Promise<Persistor>((resolve) => {
    const started = startPersistence(store, () => queueMicrotask(() => resolve(started)));
  });
  return { store, persistor };
}

/** What a past version left on the phone. */
async function leave(version: number, slices: Record<string, unknown>): Promise<void> {
  let state: Record<string, unknown> = {};
  const store = { getState: () => state, subscribe: () => () => undefined };
  await new Promise<void>((resolve, reject) => {
    const persistor = persist(
      store,
      {
        name: 'primary',
        version,
        slices: Object.keys(slices),
        toStored: (_, value) => value,
        fromStored: (_, stored) => stored,
        migrations: {},
        throttle: 3000,
        timeout: 10_000,
        restore: () => undefined,
      },
      () => {
        state = slices;
        queueMicrotask(() => persistor.flush().then(resolve, reject));
      },
    );
  });
}

const AN = { id: 'a', name: 'An' };

it('brings people, forms and settings back after a restart', async () => {
  const before = await launch();
  before.store.dispatch(updateContacts([AN]));
  before.store.dispatch(changeValue('FORM_LOGIN', 'phoneNumber', '912345678'));
  before.store.dispatch(changeLanguage('vi'));
  await before.persistor.flush();

  const { contactState, formState, settingState } = (await launch()).store.getState();
  expect(contactState.contacts.get('a')).toMatchObject(AN);
  expect(formState.forms.FORM_LOGIN).toMatchObject({ phoneNumber: '912345678' });
  expect(settingState.language).toBe('vi');
});

describe('what an older version left', () => {
  it.each([
    { version: 7, hasContacts: false },
    { version: 8, hasContacts: true },
    { version: 15, hasContacts: true },
  ])('version $version: people restored $hasContacts, settings always', async ({ version, hasContacts }) => {
    await leave(version, { contactState: { contacts: { a: AN } }, settingState: { language: 'vi' } });
    const { contactState, settingState } = (await launch()).store.getState();
    expect(contactState.contacts.has('a')).toBe(hasContacts);
    // Fields that it did not know yet have their initial values.
    expect(settingState).toMatchObject({ language: 'vi', postFeedPolicyRevision: 0, chat: { allowStranger: true } });
  });

  it('starts a slice anew that can not be read, and restores the others', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await leave(15, { contactState: { contacts: 5 }, settingState: { language: 'vi' } });
    const { contactState, settingState } = (await launch()).store.getState();
    expect(contactState.contacts.size).toBe(0);
    expect(settingState.language).toBe('vi');
  });
});
