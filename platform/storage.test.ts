/*
 * Runs `persist` with a Redux store against an in-memory IndexedDB, and checks what is written and
 * what a later page restores. A page here is one call of `open`. Pages of the same test share the
 * database, so a second one shows what the first has left. Timeouts are simulated, so tests move
 * the clock themselves to reach the throttle or the time limit.
 */
import { IDBFactory, IDBObjectStore } from 'fake-indexeddb';
import { createStore as createDatabase, entries, set } from 'idb-keyval';
import { legacy_createStore as createStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { listFiles, writeFile } from './files';
import { persist, type PersistConfig } from './storage';

type Slices = Record<string, unknown>;

const initial: Slices = { posts: { list: [] }, settings: { language: 'en' }, screen: { route: 'home' } };

/** Replaces only these timers, since the database needs the real others. */
beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function open(changes: Partial<PersistConfig> = {}, state = initial) {
  const store = createStore((slices: Slices = state, action: { type: string; slices?: Slices }) =>
    action.slices ? { ...slices, ...action.slices } : slices,
  );
  // Also the default `restore`, so restored slices enter the store like other changes and replace
  // whole slices.
  const change = (slices: Slices) => store.dispatch({ type: 'change', slices });
  const converted: string[] = [];
  const config: PersistConfig = {
    name: 'test',
    slices: ['posts', 'settings'],
    ownerOf: () => 'phone',
    guest: 'guest',
    toStored(slice, value) {
      if (value === initial[slice]) return {};
      converted.push(slice);
      return value as Slices;
    },
    fromStored: (_slice, stored) => stored,
    throttle: 3000,
    timeout: 10_000,
    restore: change,
    ...changes,
  };
  const done = vi.fn<() => void>();
  const persistor = persist(store, config, done);
  const restored = () => vi.waitFor(() => expect(done).toHaveBeenCalledOnce());
  return { store, change, converted, done, restored, flush: persistor.flush };
}

async function readStored(): Promise<Slices> {
  const stored: Record<string, Slices> = {};
  for (const [key, json] of await entries<string, string>(createDatabase('test', 'slices'))) {
    // A record 'phone/posts/list' with the text '[1]' becomes `{ posts: { list: [1] } }`. The
    // owner is dropped, which loses nothing as long as a test uses a single one.
    const [, slice, field] = key.split('/') as [string, string, string];
    (stored[slice] ??= {})[field] = JSON.parse(json);
  }
  return stored;
}

/**
 * The mocked state stays hidden afterwards, so the next change gets a timeout of 0 instead of the
 * throttle.
 */
function hidePage(): void {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
}

test('writes only changed slices, converts each once per write, and respects the throttle', async () => {
  const { change, converted, restored } = open();
  await restored();
  change({ posts: { list: [1] }, screen: { route: 'chat' } });
  change({ posts: { list: [1, 2] } });
  // The first change has started the timer and the second didn't restart it. So nothing is
  // converted at 2999 ms, and at 3000 ms `posts` is converted once, with the later list. `screen`
  // isn't among the configured slices.
  await vi.advanceTimersByTimeAsync(2999);
  expect(converted).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(converted).toEqual(['posts']);
  await vi.waitFor(async () => expect(await readStored()).toEqual({ posts: { list: [1, 2] } }));
  await vi.advanceTimersByTimeAsync(10_000);
  expect(converted).toEqual(['posts']);
});

test('keeps what another page has left at its end while this one was writing', async () => {
  const { change, restored, flush } = open();
  await restored();
  change({ posts: { list: [1] } });
  const writing = flush();
  // Arrives while the write is under way, so finishing that write must leave it alone. The next
  // page then has to prefer `[1,2]` from here to `[1]` from the database.
  localStorage.setItem('test unwritten of another', JSON.stringify({ 'phone/posts/list': '[1,2]' }));
  await writing;
  const next = open();
  await next.restored();
  expect(next.store.getState().posts).toEqual({ list: [1, 2] });
});

test('writes immediately when the page is hidden and on flush, and restores everything at the next start', async () => {
  const first = open();
  await first.restored();
  first.change({ posts: { list: [1] } });
  hidePage();
  await vi.waitFor(async () => expect(await readStored()).toEqual({ posts: { list: [1] } }));
  first.change({ settings: { language: 'vi' } });
  await first.flush();

  const second = open();
  await second.restored();
  expect(second.store.getState()).toEqual({ ...initial, posts: { list: [1] }, settings: { language: 'vi' } });
  await second.flush();
  // Restored slices count as written, so a flush without new changes has nothing to convert.
  expect(second.converted).toEqual([]);
});

test('stores and restores the other slices if one can’t be read or written', async () => {
  vi.spyOn(console, 'error').mockReturnValue(undefined);
  // `JSON.stringify` throws for this slice, and `convertEach` logs that and goes on with
  // `settings`.
  const cyclic: Slices = {};
  cyclic.self = cyclic;
  const first = open();
  await first.restored();
  first.change({ posts: cyclic, settings: { language: 'vi' } });
  await first.flush();
  expect(await readStored()).toEqual({ settings: { language: 'vi' } });

  await set('phone/posts/list', '{"list": [', createDatabase('test', 'slices'));
  const second = open();
  await second.restored();
  expect(second.store.getState()).toEqual({ ...initial, settings: { language: 'vi' } });
});

test('starts without the stored state if restoring fails or takes too long, and adds to it later', async () => {
  const first = open();
  await first.restored();
  first.change({ posts: { stored: 1 } });
  await first.flush();

  const refuse = () => {
    throw new Error('no way up');
  };
  vi.stubGlobal('reportError', () => undefined);
  const failing = open({ restore: refuse });
  await failing.restored();
  expect(failing.store.getState()).toEqual(initial);

  const slow = open();
  // Reaches the time limit before the database has answered, so the page starts with its initial
  // state.
  vi.advanceTimersByTime(10_000);
  expect(slow.done).toHaveBeenCalledOnce();
  const changes = { posts: { added: 2 }, settings: { language: 'vi' } };
  slow.change(changes);
  await slow.flush();
  expect(slow.store.getState()).toEqual({ ...initial, ...changes });
  expect(slow.done).toHaveBeenCalledOnce();
  // The page didn't know the field `stored` when it wrote, so it didn't remove it but added its
  // own beside it.
  expect(await readStored()).toEqual({ ...changes, posts: { stored: 1, added: 2 } });
});

test('keeps changes made while restoring, and writes nothing before the end', async () => {
  const { change, flush, restored, converted } = open();
  change({ posts: { list: ['early'] } });
  // Slices have no owner until the page has started, so this flush finds nothing. The early change
  // is found at the start, by comparing with the state from when `persist` was called.
  await flush();
  expect(converted).toEqual([]);
  await restored();
  await vi.advanceTimersByTimeAsync(3000);
  await vi.waitFor(async () => expect(await readStored()).toEqual({ posts: { list: ['early'] } }));
});

const isFull = () => {
  throw new DOMException('No room', 'QuotaExceededError');
};

test('clears old caches if there is no space, and writes again', async () => {
  const { change, flush, restored } = open();
  await restored();
  for (const name of ['first', 'second']) await writeFile(`/caches/${name}`, 'picture');
  change({ posts: { list: [1] } });
  // Only the first `put` fails. One of the two cached files is then deleted, and the write is
  // repeated.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(isFull);
  await flush();
  expect(await listFiles('/caches')).toHaveLength(1);
  expect(await readStored()).toEqual({ posts: { list: [1] } });
});

test('finishes a failed write even if the change has been undone meanwhile', async () => {
  const { change, flush, restored } = open();
  await restored();
  change({ posts: { list: [1] } });
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(isFull);
  const writing = flush();
  // Brings back the initial object while the write is failing. The second attempt compares with
  // the store again and finds no fields, so the outdated list must not be written.
  change({ posts: initial.posts });
  await writing;
  expect(await readStored()).toEqual({});
});

test('on a full disk, keeps the changes of pages that have ended, also the shortest ones without any space', async () => {
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(isFull);
  async function visit(posts: Slices): Promise<Slices> {
    const page = open();
    await page.restored();
    const { posts: before } = page.store.getState();
    page.change({ posts: { ...(before as Slices), ...posts } });
    await page.flush();
    window.dispatchEvent(new Event('pagehide'));
    return before as Slices;
  }
  await visit({ draft: 'Mưa', list: 'x'.repeat(900_000) });
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function set(this: Storage, key, text) {
    // Space is left for short entries only: the draft fits, the list of 900,000 characters
    // doesn't.
    if (text.length > 1000) isFull();
    // Stores the text as a property, since `setItem` would call this mock again.
    this[key] = text;
  });
  // `visit` returns the posts from before its change. No `put` has succeeded yet, so 'Mưa' can
  // only come from local storage.
  expect(await visit({ draft: 'Nắng', list: 'y'.repeat(900_000) })).toMatchObject({ draft: 'Mưa' });
  setItem.mockRestore();
  put.mockRestore();

  const next = open();
  await next.restored();
  expect(next.store.getState().posts).toMatchObject({ draft: 'Nắng' });
  next.change({ settings: { language: 'vi' } });
  await next.flush();
  expect(await readStored()).toMatchObject({ posts: { draft: 'Nắng' }, settings: { language: 'vi' } });
  expect(Object.keys(localStorage).filter((key) => key.startsWith('test '))).toEqual([]);
});
