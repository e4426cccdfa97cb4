/*
 * Checks through the real store when lines are added and how the log is trimmed.
 */
import { beforeEach, expect, it } from 'vitest';
import { setLogEnable } from 'zelto-app-base/model/testFlags';
import { store } from 'zelto-app-base/store/store';
import { addZeltoLog } from './log';
import { clearLogs } from './state';

const lines = () => store.getState().logState.logs.toArray();

// Vitest runs the returned function after each test, which switches logging off again.
beforeEach(() => {
  setLogEnable(true);
  store.dispatch(clearLogs());
  return () => setLogEnable(false);
});

it('starts with a header, and adds lines only while logging is on', () => {
  addZeltoLog();
  addZeltoLog('Install New Code result:', 1);
  setLogEnable(false);
  addZeltoLog('unheard');
  expect(lines()).toEqual([
    expect.stringMatching(/^Log start at: .*\d/),
    expect.stringMatching(/^Install New Code result: 1 at: .*\d/),
  ]);
});

it('keeps only the last fifty lines when there are more than a hundred', () => {
  for (let line = 1; line <= 100; line += 1) addZeltoLog(line);
  expect(lines()).toHaveLength(101);
  addZeltoLog('next');
  expect(lines()).toHaveLength(51);
  expect(lines()[0]).toMatch(/^51 at/);
  expect(lines()[50]).toMatch(/^next at/);
});
