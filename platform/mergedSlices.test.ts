/*
 * Checks how a page's changes are merged into a stored value that others may have changed since
 * `base`.
 */
import { expect, test } from 'vitest';
import { mergeChanges } from './mergedSlices';

const rain = { id: 'rain', title: 'Mưa' };
const sun = { id: 'sun', title: 'Nắng' };
const wind = { id: 'wind', title: 'Gió' };

// In the second case, `lan` equals its stored value but is missing from `mine`, so it goes, while
// `hoa` stays because `mine` changed it. Lists take the stored order first and then new entries:
// '3', '1', then '2'. Plain numeric keys would give '1', '2', '3' instead.
test.each([
  {
    name: 'keeps values that only others have changed',
    base: { drafts: { lan: 'a', minh: 'b' }, language: 'vi' },
    mine: { drafts: { lan: 'a', minh: 'c' }, language: 'vi' },
    stored: { drafts: { lan: 'A', minh: 'B', hoa: 'D' }, language: 'en' },
    merged: { drafts: { lan: 'A', minh: 'c', hoa: 'D' }, language: 'en' },
  },
  {
    name: 'keeps removed values removed, unless others have changed them',
    base: { drafts: { lan: 'a', minh: 'b', hoa: 'd' } },
    mine: { drafts: { minh: 'b', hoa: 'e' } },
    stored: { drafts: { lan: 'a' } },
    merged: { drafts: { hoa: 'e' } },
  },
  {
    name: 'matches the records of a list by id',
    base: [rain, sun],
    mine: [{ ...rain, title: 'Mưa to' }, wind],
    stored: [sun, { id: '7', title: 'Bảy' }, rain],
    merged: [{ id: '7', title: 'Bảy' }, { ...rain, title: 'Mưa to' }, wind],
  },
  { name: 'does the same for lists of ids', base: ['1'], mine: ['1', '2'], stored: ['3', '1'], merged: ['3', '1', '2'] },
  { name: 'treats any other list as a single value', base: [[1]], mine: [[2]], stored: [[3], [4]], merged: [[2]] },
])('$name', ({ base, mine, stored, merged }) => {
  expect(mergeChanges(base, mine, stored)).toEqual(merged);
});
