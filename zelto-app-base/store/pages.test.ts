/*
 * Checks what survives on the phone when the app is reloaded or open in several tabs. A page is
 * simulated by importing the modules anew, while IndexedDB and localStorage stay shared within a
 * test. The usual path is to dispatch on one page, await its `save`, open another page and look at
 * the state restored there. Dynamic imports belong to the page opened last, so their place among
 * the steps matters; the actions imported at the top are plain objects that suit the store of any
 * page.
 */
import 'fake-indexeddb/auto';
import { IDBDatabase, IDBFactory } from 'fake-indexeddb';
import { webcrypto } from 'node:crypto';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { addFeedBookmark } from 'zelto-app-base/search/history/state';
import { openSession } from 'zelto-app-base/session/state';

beforeEach(() => {
  // A new factory has no databases, so nothing stored by one test reaches the next.
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  localStorage.clear();
  // Vitest runs a function returned from `beforeEach` as cleanup after the test.
  return () => vi.unstubAllGlobals();
});

/** Opens the app in another tab: its modules are new, and what is stored on the phone is shared. */
async function openPage() {
  vi.resetModules();
  // localStorage is shared by the pages, so an entry left by an earlier one would otherwise count
  // for this start.
  localStorage.removeItem('failed-starts');
  // Imported together after the reset, so that all of them work with the same new store.
  const [{ restoreStore, whenStoredDataIsRead }, { store }, { storeChanges }, { holdPage }, { secureStorage }] =
    await Promise.all([
      import('./persistence'),
      import('./store'),
      import('platform/storage'),
      import('platform/frontPage'),
      import('platform/secureStorage'),
    ]);
  await restoreStore();
  /** Waits until everything is stored, as before the user closes or leaves the page. */
  const save = async () => {
    await storeChanges();
    // operations run in order
    await secureStorage.get('another');
  };
  // `restored` is separate because a page can open without having read the database, and its
  // stored data then arrives later.
  return { store, save, restored: whenStoredDataIsRead, holdPage, getState: store.getState, dispatch: store.dispatch };
}

/** Opens a page while the database fails. */
async function openUnreadPage() {
  // Kept so that databases other than "primary" still work; it needs the database as `this`, hence
  // `apply` and a `function` below.
  const { transaction } = IDBDatabase.prototype;
  const reading = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(function fail(this: IDBDatabase, ...given) {
    if (this.name === 'primary') throw new DOMException('Connection lost', 'UnknownError');
    return transaction.apply(this, given);
  });
  const page = await openPage();
  // Only the start fails. From here on the page can read and write the database.
  reading.mockRestore();
  return page;
}

const lan = (token = 'lan.1') => openSession({ token, userId: 'lan' }, false);
/**
 * Waits for the stored data first, since bookmarks read too early could be missing. Sorted, so the
 * order of storing doesn't matter.
 */
async function bookmarksOf({ getState, restored }: Awaited<ReturnType<typeof openPage>>): Promise<string[]> {
  await restored();
  return [...getState().historyState.bookmarkedFeeds.keys()].sort();
}

it.each(['before', 'after'])(
  'keeps who may watch the user’s camera if the session expires, the page is reloaded, and live video is opened %s they sign in again',
  async (time) => {
    const before = await openPage();
    // Adds the slice to the page just opened. It has to come before the change of scope, or no
    // reducer would receive that action.
    await import('zelto-app-base/live/slices');
    before.dispatch(lan());
    before.dispatch({ type: 'CHAT_CAM_ACTION/CHANGE_PRIVACY_SCOPE', scope: 'friend', enable: true });
    await before.save();
    before.dispatch(resetGlobal());
    await before.save();

    const next = await openPage();
    if (time === 'before') await import('zelto-app-base/live/slices');
    // The same user with a new token, as after signing in again.
    next.dispatch(lan('lan.2'));
    // Has no further effect in the "before" case, where this page has already loaded the module.
    await import('zelto-app-base/live/slices');
    expect([...next.getState().chatCamState!.privacy.scopes]).toEqual(['friend']);
  },
);

it.each(['before', 'after'])(
  'waits with a live video until it is known who may watch, if live video is opened %s a failing database can be read',
  async (time) => {
    const before = await openPage();
    await import('zelto-app-base/live/slices');
    before.dispatch(lan());
    before.dispatch({ type: 'CHAT_CAM_ACTION/CHANGE_PRIVACY_SCOPE', scope: 'friend', enable: true });
    await before.save();
    // Set before the page opens, so that its timeouts are the fake ones. Only these two functions
    // are replaced; everything else goes on by itself.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const next = await openUnreadPage();
    // Reads the scopes at the moment `sendWithPrivacy` calls it, which shows whether it waited for
    // the stored ones.
    const readScopes = async () => [...next.getState().chatCamState!.privacy.scopes];
    async function startLive() {
      const { sendWithPrivacy } = await import('zelto-app-base/live/privacy/operations');
      next.dispatch({ type: 'CHAT_CAM_ACTION/UPDATE_STREAM_INFO', stream: { streamerId: 'minh' } });
      return next.dispatch(sendWithPrivacy(readScopes));
    }
    // Not awaited, because it can't finish until the clock is moved below. In the "after" case
    // this is false and the video starts later.
    const starting = time === 'before' && startLive();
    await vi.dynamicImportSettled();
    // What the page waits for must be due within these 3 seconds: timeouts still pending when the
    // real timers return never fire.
    await vi.advanceTimersByTimeAsync(3000);
    vi.useRealTimers();
    expect(await (starting || startLive())).toEqual(['friend']);
    // The stream was added before the stored data arrived in the "before" case, and restoring must
    // not remove it.
    expect(next.getState().chatCamState!.streamMap.has('minh')).toBe(true);
  },
);

describe('bookmarks', () => {
  // Leaves "rain" and "sun" stored and returns the page, which stays usable as an open tab.
  async function bookmarkTwo() {
    const page = await openPage();
    page.dispatch(lan());
    for (const id of ['rain', 'sun']) page.dispatch(addFeedBookmark({ id }));
    await page.save();
    return page;
  }

  it('stay when one is added after a start that could not read the database', async () => {
    await bookmarkTwo();
    const unread = await openUnreadPage();
    // This page hasn't read "rain" and "sun", so storing its own list as a whole would lose them.
    unread.dispatch(addFeedBookmark({ id: 'wind' }));
    await unread.save();
    expect(await bookmarksOf(await openPage())).toEqual(['rain', 'sun', 'wind']);
  });

  it('stay when one is added in a tab that didn’t reload because of an upload', async () => {
    const uploading = await bookmarkTwo();
    // Keeps this tab from reloading when the second one stores something, so it still doesn't know
    // "wind" when it adds "moon".
    uploading.holdPage();
    const second = await openPage();
    second.dispatch(addFeedBookmark({ id: 'wind' }));
    await second.save();
    uploading.dispatch(addFeedBookmark({ id: 'moon' }));
    await uploading.save();
    expect(await bookmarksOf(await openPage())).toEqual(['moon', 'rain', 'sun', 'wind']);
  });
});

it('keeps an unsent message of another tab when this one has sent its own', async () => {
  // Imports at each call, so the action comes from the modules of the page opened last.
  const write = async (id: string) =>
    (await import('zelto-app-base/chat/sending/unsent')).keepUnsent({ id, conversationId: 'c', text: id, createdTimeMs: 1 });
  const first = await openPage();
  first.dispatch(lan());
  first.dispatch(await write('message-1'));
  // Imported before the second page opens, so it belongs to the first.
  const { settleUnsent } = await import('zelto-app-base/chat/sending/unsent');
  await first.save();
  const second = await openPage();
  second.dispatch(await write('message-2'));
  await second.save();
  // `cid` names the unsent message that was sent. The first tab knows nothing of "message-2", so
  // it may remove only its own from storage.
  first.dispatch(settleUnsent([{ id: 'a', cid: 'message-1' }]));
  await first.save();
  const { getState } = await openPage();
  const { selectUnsentMessages } = await import('zelto-app-base/chat/sending/unsent');
  expect(selectUnsentMessages(getState()).map(({ text }) => text)).toEqual(['message-2']);
});

it('keeps the session that another tab has stored when the old token of this one is refused', async () => {
  const old = await openPage();
  old.dispatch(lan());
  await old.save();
  const second = await openPage();
  // The second tab replaces the session, after which the first still holds the token "lan.1".
  second.dispatch(resetGlobal());
  second.dispatch(lan('lan.2'));
  await second.save();

  // Ends the session in the old tab only; the stored one has another token by now and must stay.
  old.dispatch(resetGlobal());
  await old.save();
  expect((await openPage()).getState().authenState.token).toBe('lan.2');
  // a guest session, which replaces a refused one by itself, isn't worth more either
  old.dispatch(openSession({ token: 'guest.1', userId: 'guest' }, true));
  await old.save();
  expect((await openPage()).getState().authenState.token).toBe('lan.2');
});
