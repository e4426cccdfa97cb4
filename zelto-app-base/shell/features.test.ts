/*
 * Checks how operations of a lazily loaded feature behave: when the script is fetched, in which
 * order calls run, and what happens when loading fails. A mocked loader returns a small module
 * that writes to a form in the real store, so the written text shows which operations ran and in
 * what order.
 */
import { keepBuild } from 'platform/keptBuild';
import { beforeEach, expect, expectTypeOf, it, vi } from 'vitest';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { feature } from './features';

const chat = {
  write: (text: string) => changeValue(FORM_LOGIN, 'text', text),
  // Reads the store when it runs, not when it is called, so a wrong order would show in both the
  // text and the returned length.
  append:
    (text: string): ThunkAction<number> =>
    (dispatch, getState) => {
      const written = `${getForm(FORM_LOGIN, getState).text}${text}`;
      dispatch(chat.write(written));
      return written.length;
    },
};
const OFFLINE = new TypeError('Failed to fetch dynamically imported module: /assets/chat.js');
const load = vi.fn<() => Promise<typeof chat>>();
const { dispatch, getState } = store;
const written = () => getForm(FORM_LOGIN, getState).text;

beforeEach(() => {
  dispatch(chat.write('-'));
  load.mockReset().mockResolvedValue(chat);
});

it('loads a feature on its first call, and runs its operations in the order of the calls', async () => {
  const operation = feature(load);
  const [write, append] = [operation('write'), operation('append')];
  expectTypeOf(append).toEqualTypeOf<(text: string) => ThunkAction<Promise<number | undefined>>>();
  expect(load).not.toHaveBeenCalled();

  // The calls only wait for the script here; the store still holds '-' right after them.
  const results = [dispatch(write('a')), dispatch(append('b')), dispatch(append('c'))];
  expect(written()).toBe('-');
  // a call just when the feature has loaded must not overtake the waiting ones
  const late = load.mock.results[0]!.value.then(() => dispatch(append('d')));
  // The first result belongs to `write` and is left out. The others are the lengths of 'ab', 'abc'
  // and 'abcd'.
  expect((await Promise.all([...results, late])).slice(1)).toEqual([2, 3, 4]);
  expect(written()).toBe('abcd');
  expect(load).toHaveBeenCalledTimes(1);
});

it('loads unused features in advance if the browser does not store scripts, even after one has failed', async () => {
  const report = vi.fn();
  vi.stubGlobal('reportError', report);
  const fault = new ReferenceError('Cannot access before initialization');
  const [faulty, unreachable] = [vi.fn().mockRejectedValue(fault), vi.fn().mockRejectedValue(OFFLINE)];
  [faulty, unreachable, load].forEach(feature);
  // The same loader is now registered twice, and each registration keeps its own promise. That is
  // why two loads are expected below, and why the later call adds no third one.
  const write = feature(load)('write');
  await keepBuild();
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2));
  await dispatch(write('a'));
  expect(load).toHaveBeenCalledTimes(2);
  // Just the error thrown by the script itself is reported. An unreachable script is not a fault
  // in the code.
  expect(report.mock.calls).toEqual([[fault]]);
  vi.unstubAllGlobals();
});

it('does nothing when a feature fails to load, and tries again on the next call', async () => {
  // Fails once; afterwards the loader from the setup answers again. The failed promise isn't kept,
  // so the second call loads anew and writes 'b'.
  load.mockRejectedValueOnce(OFFLINE);
  const write = feature(load)('write');
  expect(await dispatch(write('a'))).toBeUndefined();
  expect(written()).toBe('-');
  await dispatch(write('b'));
  expect(written()).toBe('b');
});
