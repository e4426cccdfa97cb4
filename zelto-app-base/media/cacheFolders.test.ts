/*
 * Checks that cleanUpFiles leaves a folder alone below its limit and, once the limit is reached,
 * thins it out from the newest file on.
 */
import { expect, test, vi } from 'vitest';
import { listFiles, writeFile } from 'platform/files';
import { cleanUpFiles } from './cacheFolders';

test.each([
  ['below its limit', 141, [], 3],
  ['at its limit', 140, ['middle'], 2],
])('a folder %s keeps the newest files that fit', async (_name, limitSize, deleted, left) => {
  const path = `/caches/${limitSize}`;
  vi.useFakeTimers({ toFake: ['Date'] });
  for (const [name, size] of [
    ['oldest', 30],
    ['middle', 50],
    ['newest', 60],
  ] as const) {
    await writeFile(`${path}/${name}`, 'x'.repeat(size));
    vi.advanceTimersByTime(1000);
  }
  vi.useRealTimers();
  // With limit 140, newest (60) is kept, middle would make 110 and goes, and oldest still fits
  // with 90, so age alone doesn't decide.
  const paths = await cleanUpFiles({ path, limitSize, reduceSize: 100 });
  expect(paths).toEqual(deleted.length ? deleted.map((name) => `${path}/${name}`) : null);
  expect(await listFiles(path)).toHaveLength(left);
});
