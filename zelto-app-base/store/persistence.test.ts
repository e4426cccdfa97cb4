/*
 * Runs the persistence code with real stores on an in-memory IndexedDB, where a restart is simply
 * a second store opened on the same database. A typical test launches, dispatches, flushes,
 * launches again and compares the new state with what should have survived. Where a test leaves
 * out the flush, it stands for an app that was closed before its changes were stored. The helper
 * `leave` writes records directly, so that damaged or foreign data can be tried too. The session
 * token takes a second path through the secure storage, which outlives the database of a single
 * test and has to be emptied separately.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { createStore as createDatabase, entries, set } from 'idb-keyval';
import { webcrypto } from 'node:crypto';
import { secureStorage } from 'platform/secureStorage';
import type { Persistor } from 'platform/storage';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { changeValue } from 'zelto-app-base/forms/state';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import { changeNumberOfNotifications } from 'zelto-app-base/notifications/state';
import { updateContacts } from 'zelto-app-base/people/state';
import { changeTitle } from 'zelto-app-base/postEditor/state';
import { addFeedBookmark } from 'zelto-app-base/search/history/state';
import { openSession, updateProfile } from 'zelto-app-base/session/state';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { ACCEPT_TERM } from 'zelto-app-base/shell/state';
import { startPersistence } from './persistence';
import { type SliceName, slices } from './slices';
import { createStore } from './store';
import type { AppStore } from './types';

// Each test gets a new, empty database. Vitest calls the returned function after the test, which
// puts the real globals back.
beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  return () => vi.unstubAllGlobals();
});

/** Resolves as soon as the first screen could be drawn. */
async function start(failures?: number): Promise<{ store: AppStore; persistor: Persistor }> {
  const store = createStore();
  const persistor = await new Promise<Persistor>((resolve) => {
    // The microtask reads `started` only after `startPersistence` has returned. Without it, a
    // `done` called synchronously would use the constant before it has a value.
    const started = startPersistence(store, () => queueMicrotask(() => resolve(started)), failures);
  });
  return { store, persistor };
}

/**
 * Also waits for the slices that are restored after the first screen, such as `historyState`.
 * Tests that read these need this instead of `start`.
 */
async function launch(failures?: number) {
  const app = await start(failures);
  await app.persistor.restored;
  return app;
}

/** Stores the fields of slices as an earlier run of the app. */
async function leave(stored: Partial<Record<SliceName, Record<string, unknown>>>, userId = ''): Promise<void> {
  // The names and the form of the keys must match what `startPersistence` reads. For example,
  // `leave({ formState: { 'FORM_LOGIN/name': 'Lan' } })` stores `"Lan"` as JSON under `user
  // /formState/FORM_LOGIN/name`, where the empty id means a guest. A slice of the phone ignores
  // `userId`, and ids are not URI-encoded here, so use only plain ones.
  const database = createDatabase('primary', 'slices');
  for (const [name, fields] of Object.entries(stored)) {
    const owner = slices[name as SliceName].belongsTo === 'phone' ? 'phone' : `user ${userId}`;
    for (const [field, value] of Object.entries(fields)) {
      await set(`${owner}/${name}/${field}`, JSON.stringify(value), database);
    }
  }
}

/** Texts that exist only on the phone. */
const writeTexts = ({ dispatch }: AppStore, text: string) => {
  // Each text goes to another slice that belongs to the user. The bookmark is in `historyState`,
  // so the slices that are restored later are covered too.
  dispatch(changeValue('FORM_CHAT_DRAFTS', 'c', text));
  dispatch(changeTitle(text));
  dispatch(addFeedBookmark({ id: text }));
};
/**
 * The bookmarks are spread into the list, so its length varies: without any texts it is
 * `[undefined, undefined]`, and with one bookmark it has three items.
 */
const readTexts = ({ getState }: AppStore) => {
  const { formState, feedEditorState, historyState } = getState();
  return [formState.forms.FORM_CHAT_DRAFTS?.c, feedEditorState.title, ...historyState.bookmarkedFeeds.keys()];
};

const AN = { id: 'a', name: 'An' };

it('restores people, forms, settings, notifications and the accepted terms after a restart', async () => {
  const before = await launch();
  before.store.dispatch(updateContacts([AN]));
  before.store.dispatch(changeValue('FORM_LOGIN', 'phoneNumber', '912345678'));
  before.store.dispatch(changeLanguage('vi'));
  before.store.dispatch(changeNumberOfNotifications(3));
  before.store.dispatch({ type: ACCEPT_TERM });
  // Changes are stored with a delay, so without the flush the next launch could miss them.
  await before.persistor.flush();

  const { store } = await launch();
  expect(store.getState().contactState.contacts.get('a')).toMatchObject(AN);
  expect(store.getState()).toMatchObject({
    formState: { forms: { FORM_LOGIN: { phoneNumber: '912345678' } } },
    settingState: { language: 'vi' },
    notificationState: { numberOfNotifications: 3 },
    appState: { termAccepted: true },
  });
});

it('starts anew with data in an unknown format', async () => {
  // This record has neither an owner nor a field in its key, and holds an object instead of a JSON
  // text. The language in it must not reach the new store.
  await set('settingState', { version: 15, json: '{"language":"vi"}' }, createDatabase('primary', 'slices'));
  expect((await launch()).store.getState().settingState.language).toBeNull();
});

// Each case damages one slice and leaves `appState` intact, to show that a bad slice doesn't take
// the others with it. `cleanLists` turns a list like `[null]` into `[]` before `fromJs` sees it,
// and `isLike` drops a text where a new slice has a number.
describe('damaged data', () => {
  it.each<Parameters<typeof leave>[0]>([
    { contactState: { contacts: 5 } },
    { formState: { FORM_LOGIN: null } },
    { mediaState: { mediaMap: { a: null } } },
    { notificationState: { numberOfNotifications: 'many', notifications: [null] } },
    { pageState: { pages: { '~': { feeds: [null, 5] } } } },
    { settingState: { exploreConnect: { filters: { sex: 'male' } } } },
  ])('resets what is unreadable in %j, and restores the rest', async (stored) => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // The cast only lets the name index the state below. At run time it is whichever slice the
    // case damages.
    const [name] = Object.keys(stored) as ['formState'];
    await leave({ ...stored, appState: { termAccepted: true } });
    const { store } = await launch();
    // `fromFields` has already tried this action on the restored fields. Here it runs on the whole
    // store, so a harmful record that slipped through would throw.
    store.dispatch(trimPersistedData());
    expect(store.getState()[name]).toEqual(createStore().getState()[name]);
    expect(store.getState().appState.termAccepted).toBe(true);
  });

  // With one failure, `recover` keeps of `postInfoState` only the fields with a slash, so
  // `unpublished/b` stays and `postInfos` goes. `formState` belongs to the user and isn't loaded
  // again, so it stays complete. Five failures reach `MOST_FAILURES`, and nothing is restored.
  it.each([
    { failures: 0, restored: ['bài của An', 'bài nháp', 'Lan'] },
    { failures: 1, restored: ['bài nháp', 'Lan'] },
    { failures: 5, restored: [] },
  ])('after $failures failed starts in a row, restores $restored', async ({ failures, restored }) => {
    await leave({
      postInfoState: { postInfos: { a: { id: 'a', title: 'bài của An' } }, 'unpublished/b': { id: 'b', title: 'bài nháp' } },
      formState: { 'FORM_LOGIN/name': 'Lan' },
    });
    const { postInfoState, formState } = (await launch(failures)).store.getState();
    const texts = [
      postInfoState.postInfos.get('a')?.title,
      postInfoState.unpublished.get('b')?.title,
      formState.forms.FORM_LOGIN?.name,
    ];
    // Texts that weren't restored are undefined and drop out, so the rest can be compared in
    // order.
    expect(texts.filter(Boolean)).toEqual(restored);
  });
});

// All three stores must be launched before the import below, because `present` is shared by all
// stores and the slice would otherwise be there from the start.
it('restores a slice that is added later, only for its owner, and resets an unreadable one', async () => {
  const report = vi.spyOn(console, 'error').mockReturnValue(undefined);
  const signIn = ({ store }: { store: AppStore }, userId: string) =>
    store.dispatch(openSession({ token: `${userId}.secret`, userId }, false));
  await leave({ chatCamState: { scopes: 5 } });
  const damaged = await launch();
  // The damaged record was for guests. A new database keeps it away from the two stores launched
  // next, so only the first store has something to report.
  vi.stubGlobal('indexedDB', new IDBFactory());
  const privacy = { scopes: ['whitelist'], 'whiteList/an': 'an' };
  await leave({ chatCamState: privacy }, 'lan');
  const [lan, minh] = [await launch(), await launch()];
  signIn(lan, 'lan');
  signIn(minh, 'minh');
  const { toJs } = (await import('zelto-app-base/live/slices')).liveSlices.chatCamState.stored;
  // An unrelated action is enough: `reduceSlices` goes through `present` on every action and so
  // fills in a slice that was added since the last one.
  for (const { store } of [lan, minh, damaged]) store.dispatch(changeLanguage('vi'));
  const read = ({ store }: { store: AppStore }) => toJs(store.getState().chatCamState!);
  expect(read(lan)).toEqual(privacy);
  expect(read(damaged)).toEqual({ scopes: ['anyone'] });
  expect(report).toHaveBeenCalledOnce();
  expect(read(minh)).toEqual({ scopes: ['anyone'] });
  // Nothing is awaited before the next line, so the fields of the new owner must be in the store
  // by the time the dispatch returns.
  signIn(minh, 'lan');
  expect(read(minh)).toEqual(privacy);
});

describe('the session', () => {
  const LAN = { token: 'lan.secret', userId: 'lan', anonymous: false };
  const guest = openSession({ token: 'guest.secret', userId: 'guest' }, true);
  // The new database of the outer `beforeEach` doesn't affect the secure storage, so a session
  // left by one test would sign in the next.
  beforeEach(() => secureStorage.remove('session'));
  // Includes the keys as well as the values, so a test can look for either.
  const readDisk = async () => JSON.stringify(await entries(createDatabase('primary', 'slices')));

  it('is restored with its token, which is never written to the normal storage', async () => {
    const before = await launch();
    before.store.dispatch(guest);
    before.store.dispatch(openSession(LAN, false));
    await before.persistor.flush();
    // Shows that the session slice was written at all. Otherwise the next check would pass on an
    // empty database. Both tokens contain `secret`, so that check covers the guest's as well.
    expect(await readDisk()).toContain('user lan/authenState/userId');
    expect(await readDisk()).not.toContain('secret');
    expect((await launch()).store.getState().authenState).toMatchObject(LAN);
  });

  it('is written only when it starts, not after every change or restart', async () => {
    // Both launches share this object, so the single call counts for the first run and the restart
    // together.
    const write = vi.spyOn(secureStorage, 'set');
    const { store } = await launch();
    store.dispatch(openSession(LAN, false));
    store.dispatch(updateProfile({ id: 'lan', anonymous: false }));
    store.dispatch(changeLanguage('vi'));
    (await launch()).store.dispatch(changeLanguage('km'));
    expect(write).toHaveBeenCalledOnce();
  });

  it('belongs to the token’s user, even if the app was closed before storing the rest', async () => {
    const before = await launch();
    before.store.dispatch(guest);
    await before.persistor.flush();
    // Without a flush, the database may still name the guest while the secure storage already has
    // the new token. The token decides who is signed in.
    before.store.dispatch(openSession(LAN, false));
    expect((await launch()).store.getState().authenState).toMatchObject(LAN);
  });

  it('does not show another user’s texts, and restores them for their author, even if the app was closed right after signing in', async () => {
    const MINH = { token: 'minh.secret', userId: 'minh' };
    const before = await launch();
    before.store.dispatch(openSession(LAN, false));
    writeTexts(before.store, 'Mưa');
    before.store.dispatch(resetGlobal());
    await before.persistor.flush();
    before.store.dispatch(openSession(MINH, false));
    const { store } = await launch();
    expect(readTexts(store)).toEqual([undefined, undefined]);
    writeTexts(store, 'Nắng');
    // Going back to the first user shows that a switch neither loses nor mixes texts. There is no
    // flush in between, so changes not yet stored must survive it too.
    for (const [user, text] of [
      [LAN, 'Mưa'],
      [MINH, 'Nắng'],
      [LAN, 'Mưa'],
    ] as const) {
      store.dispatch(resetGlobal());
      store.dispatch(openSession(user, false));
      expect(readTexts(store)).toEqual([text, text, text]);
    }
  });

  it.each([
    ['does not respond', () => new Promise<never>(() => undefined)],
    ['is locked', () => Promise.reject(new Error('locked'))],
    ['contains an incomplete record', async () => '{"token":'],
  ])('starts without delay when the secure storage %s', async (_, get) => {
    vi.spyOn(secureStorage, 'get').mockImplementation(get);
    // Only these two timers are faked, and before `start` sets its own. The 10 seconds cover both
    // `SESSION_TIMEOUT` and `TIMEOUT`, so even a storage that never answers is given up without a
    // real wait.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const started = start();
    await vi.advanceTimersByTimeAsync(10_000);
    vi.useRealTimers();
    expect((await started).store.getState().authenState.token).toBeUndefined();
  });

  it('ignores data that another user has stored in another tab', async () => {
    const lan = await launch();
    lan.store.dispatch(openSession(LAN, false));
    await lan.persistor.flush();
    const minh = await launch();
    minh.store.dispatch(resetGlobal());
    minh.store.dispatch(openSession({ token: 'minh.secret', userId: 'minh' }, false));
    minh.store.dispatch(changeValue('FORM_SEARCH', 'text', 'phở'));
    await minh.persistor.flush();
    // This tab still has the first user in memory, although the other tab has signed in someone
    // else. Its notifications and profile belong to a session and must stay out of the next start,
    // while the language belongs to the phone and is taken over.
    lan.store.dispatch(changeNumberOfNotifications(3));
    lan.store.dispatch(updateProfile({ id: 'lan', phoneNumber: '+84900000001', anonymous: false }));
    lan.store.dispatch(changeLanguage('km'));
    await lan.persistor.flush();

    const { authenState, notificationState, formState, settingState } = (await launch()).store.getState();
    // Compares the whole slice, so a phone number taken from the other user's profile would fail
    // here.
    expect(authenState).toEqual({ userId: 'minh', token: 'minh.secret', anonymous: false });
    expect(notificationState.numberOfNotifications).toBe(0);
    expect(formState.forms.FORM_SEARCH).toMatchObject({ text: 'phở' });
    expect(settingState).toMatchObject({ language: 'km', chat: { allowStranger: true } });

    // A draft belongs to a user rather than a session, so it is checked separately. It must not
    // turn up among the forms of the user who is signed in now.
    lan.store.dispatch(changeValue('FORM_CHAT_DRAFTS', 'c', 'Riêng tư'));
    await lan.persistor.flush();
    expect((await launch()).store.getState().formState.forms).toEqual(formState.forms);
  });

  it('ends after a reset', async () => {
    const before = await launch();
    before.store.dispatch(openSession(LAN, false));
    before.store.dispatch(resetGlobal());
    // There was no flush after the reset, so the kept token must be dropped without waiting for
    // the database.
    expect((await launch()).store.getState().authenState.token).toBeUndefined();
  });
});
