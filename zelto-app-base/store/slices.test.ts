import { expect, it } from 'vitest';
import { slices } from './slices';
import { store } from './store';
import type { Slice, StoreAction } from './types';

const UNKNOWN = { type: 'UNKNOWN' } as unknown as StoreAction;

it.each(Object.entries<Slice>(slices))('%s ignores unknown actions and can be stored and restored', (_, slice) => {
  const initial = slice.reducer(undefined, UNKNOWN);
  expect(slice.reducer(initial, UNKNOWN)).toBe(initial);
  if (slice.toJs && slice.fromJs) {
    expect(slice.fromJs(JSON.parse(JSON.stringify(slice.toJs(initial))))).toEqual(initial);
  }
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
