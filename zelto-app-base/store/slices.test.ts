/*
 * Checks the rules that every slice has to follow for the store and its persistence to work,
 * whichever feature it comes from. The slices are collected once all modules that add some are
 * loaded, and the same tests then run on each.
 */
import { identity } from 'es-toolkit';
import { expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { findSlice, RESTORE } from './reducer';
import { slices } from './slices';
import { store } from './store';
import type { RootState, StoreAction } from './types';

const UNKNOWN = { type: 'UNKNOWN' } as unknown as StoreAction;

// includes those that are added on demand
import.meta.glob('../*/**/slices.ts', { eager: true });

/**
 * Must come after the import above, since `findSlice` returns undefined for slices not added yet
 * and they would be left out silently.
 */
const present = Object.keys(slices).flatMap((name) => {
  const slice = findSlice(name);
  return slice ? [[name, slice] as const] : [];
});

it.each(present)('%s ignores unknown actions and can be stored and restored', (_, slice) => {
  const initial = slice.reducer(undefined, UNKNOWN);
  // `reduceSlices` compares slices by identity. A reducer that returned a copy here would give the
  // store a new state on every action.
  expect(slice.reducer(initial, UNKNOWN)).toBe(initial);
  if (!slice.stored) return;
  const { toJs, fromJs } = slice.stored === true ? { toJs: identity, fromJs: identity } : slice.stored;
  expect(fromJs(JSON.parse(JSON.stringify(toJs(initial))))).toEqual(initial);
});

it('resets session data when the session ends, and keeps phone data', () => {
  const mark = Object.fromEntries(present.map(([name]) => [name, { mark: true }]));
  // `RESTORE` lays the extra field over each slice. A reducer that starts again from undefined
  // loses it, which reveals the reset.
  store.dispatch({ type: RESTORE, restored: mark });
  store.dispatch(resetGlobal());
  const isMarked = (name: string) => 'mark' in store.getState()[name as keyof RootState]!;
  const lifetimes = present.map(([name, { belongsTo }]) => [belongsTo, isMarked(name)]);
  expect(lifetimes).not.toContainEqual(['session', true]);
  expect(isMarked('tutorialState')).toBe(true);
});

it('dispatching a record returns it, and dispatching an operation returns its result', () => {
  const before = store.getState();
  expect(store.dispatch(UNKNOWN)).toBe(UNKNOWN);
  expect(store.getState()).toBe(before);

  const result = store.dispatch((dispatch, getState) => {
    dispatch({ type: 'SETTING_ACTIONS/CHANGE_LANGUAGE', language: 'vi' });
    return getState().settingState.language;
  });
  expect(result).toBe('vi');
  expect(store.getState().formState).toBe(before.formState);
});
