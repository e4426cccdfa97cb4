/*
 * Lints mistakes.ts with oxlint and compares the line and rule of each report with a fixed list,
 * so moving a line there changes the list.
 */
import { spawnSync } from 'node:child_process';
import { expect, it } from 'vitest';

it('reports each mistake', () => {
  const options = ['oxlint', '--no-ignore=config', '-f', 'unix', 'scripts/lint/mistakes.ts'];
  const { stdout } = spawnSync('npx', options, { encoding: 'utf8' });
  const reported = [...stdout.matchAll(/^\S+?:(\d+):.*\/(.*)\]$/gm)].map(([, line, rule]) => `${line} ${rule}`);
  expect(reported.sort()).toEqual(['4 slices(added)', '8 thunks(dispatched)', '9 thunks(dispatched)']);
});
