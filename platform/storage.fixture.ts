/*
 * Persists a small Redux store with two slices, and sets the global `drafts` only in the `done`
 * callback, so a test that finds this global knows that the start is over.
 */
import { pickBy } from 'es-toolkit';
import { legacy_createStore as createStore } from 'redux';
import { holdPage, startInFront } from './frontPage';
import { persist } from './storage';
import { restart, restartWhenReplaced } from './updates';

type Drafts = Record<string, unknown>;

declare global {
  /** The page's store, for tests that close the page or open another one. */
  var drafts: { get(): Drafts; change(drafts: Drafts): void; restart(): void; hold: typeof holdPage };
}

startInFront();
restartWhenReplaced();

const store = createStore((drafts: Drafts = { post: '', comment: '' }, action: { type: string; drafts?: Drafts }) =>
  action.drafts ? { ...drafts, ...action.drafts } : drafts,
);
const change = (drafts: Drafts) => store.dispatch({ type: 'change', drafts });

persist(
  store,
  {
    name: 'drafts',
    slices: ['post', 'comment'],
    ownerOf: () => 'phone',
    guest: 'guest',
    // A text becomes one field, so 'Hi' is stored as `{ text: 'Hi' }` and unwrapped by
    // `fromStored`. An empty text has no fields, which removes its record.
    toStored: (_slice, value) => (typeof value === 'object' ? { ...value } : value ? { text: value } : {}),
    fromStored: (_slice, fields) => fields.text ?? fields,
    throttle: 3000,
    timeout: 10_000,
    restore: change,
  },
  () => {
    globalThis.drafts = { get: () => pickBy(store.getState(), Boolean), change, restart, hold: holdPage };
  },
);
