// @vitest-environment node
import { beforeEach, expect, it } from 'vitest';
import { newService } from '../e2e/service';

/**
 * One service is started for the whole module, and its data is reset before each test so that a
 * post hidden in one doesn't affect another.
 */
const service = await newService();
beforeEach(() => service.reset());

async function call(path: string, request: object) {
  const response = await fetch(service.url + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.test' },
    body: JSON.stringify(request),
  });
  return response.json();
}

/**
 * Sends a single filter, so there is exactly one result to take. The ids are added to it because
 * the tests compare mainly ids and their order.
 */
async function search(filter: 'user' | 'feed', hint: string, more = {}) {
  const [result] = (await call('/home/search', { hint, filters: [filter], ...more })).payload.results;
  return { ...result, ids: result.objects.map(({ id }: { id: string }) => id) };
}

// The NFD row sends letters and accents as separate characters, `guye` lies inside a word, and the
// last row holds no word at all, so it must find nobody.
it.each([
  ['Nguyễn Thị Lan', ['lan']],
  ['nguyen lan', ['lan']],
  ['Nguyễn'.normalize('NFD'), ['lan']],
  ['guye', ['lan']],
  // an exact match comes first
  ['hà', ['ha', 'yen']],
  // friends come first
  ['ngoc', ['ngoc', 'mai']],
  ['DUC', ['duc']],
  ['đuc', ['duc']],
  // blocked
  ['Kiệt', []],
  [' ?! ', []],
])('finds people by "%s"', async (hint, ids) => {
  expect((await search('user', hint)).ids).toEqual(ids);
});

it.each([
  // whole words before beginnings of words, and matching accents before others
  ['pho', ['vop-4', 'vop-15', 'vop-43', 'vop-21']],
  ['phố', ['vop-15', 'vop-43', 'vop-4', 'vop-21']],
  ['bo pho', ['vop-4']],
  ['#ĐàLạt', ['vop-2']],
])('finds posts by "%s"', async (hint, ids) => {
  expect((await search('feed', hint)).ids).toEqual(ids);
});

it('pages through all results, even if the user hides the last one of a page', async () => {
  const first = await search('feed', 'a');
  // The token is used as a post's id here, so hiding that post removes the very mark from which
  // the next page continues.
  await call('/home/feed/delete', { id: first.nextToken });
  const second = await search('feed', 'a', { searchId: first.searchId, nextToken: first.nextToken });
  expect(second).toMatchObject({ searchId: first.searchId, totalSize: first.totalSize - 1, nextToken: null });
  // The first page still contains the hidden post, so both pages together reach the original
  // total.
  expect(new Set([...first.ids, ...second.ids]).size).toBe(first.totalSize);
  expect((await search('feed', 'a')).ids).not.toContain(first.nextToken);
});
