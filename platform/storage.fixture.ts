import { legacy_createStore as createStore } from 'redux';
import { holdPage } from './frontPage';
import { persist } from './storage';
import { restart } from './updates';

type Drafts = Record<string, unknown>;

declare global {
  /** The page's store, for tests that close the page or open another one. */
  var drafts: { get(): Drafts; change(drafts: Drafts): void; restart(): void; hold: typeof holdPage };
}

const store = createStore((drafts: Drafts = {}, action: { type: string; drafts?: Drafts }) =>
  action.drafts ? { ...drafts, ...action.drafts } : drafts,
);
const change = (drafts: Drafts) => store.dispatch({ type: 'change', drafts });

persist(
  store,
  {
    name: 'drafts',
    version: 1,
    slices: ['post', 'comment'],
    owner: () => null,
    ready: Promise.resolve(),
    toStored: (_slice, value) => value,
    fromStored: (_slice, stored) => stored,
    migrations: {},
    throttle: 3000,
    timeout: 10_000,
    restore: change,
  },
  () => {
    globalThis.drafts = { get: store.getState, change, restart, hold: holdPage };
  },
);
