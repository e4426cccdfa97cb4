import { expect, test } from 'vitest';
import { mergeChanges } from './mergedSlices';

const rain = { id: 'rain', title: 'Mưa' };
const sun = { id: 'sun', title: 'Nắng' };
const wind = { id: 'wind', title: 'Gió' };

test.each([
  {
    name: 'what only others have changed stays theirs',
    base: { drafts: { lan: 'a', minh: 'b' }, language: 'vi' },
    mine: { drafts: { lan: 'a', minh: 'c' }, language: 'vi' },
    stored: { drafts: { lan: 'A', minh: 'B', hoa: 'D' }, language: 'en' },
    merged: { drafts: { lan: 'A', minh: 'c', hoa: 'D' }, language: 'en' },
  },
  {
    name: 'what the page has removed stays away, and what others have removed comes back only when it was changed',
    base: { drafts: { lan: 'a', minh: 'b', hoa: 'd' } },
    mine: { drafts: { minh: 'b', hoa: 'e' } },
    stored: { drafts: { lan: 'a' } },
    merged: { drafts: { hoa: 'e' } },
  },
  {
    name: 'records in a list are told apart by their ids',
    base: [rain, sun],
    mine: [{ ...rain, title: 'Mưa to' }, wind],
    stored: [sun, { id: '7', title: 'Bảy' }, rain],
    merged: [{ id: '7', title: 'Bảy' }, { ...rain, title: 'Mưa to' }, wind],
  },
  { name: 'so are ids alone', base: ['1'], mine: ['1', '2'], stored: ['3', '1'], merged: ['3', '1', '2'] },
  { name: 'any other list is one value', base: [[1]], mine: [[2]], stored: [[3], [4]], merged: [[2]] },
])('$name', ({ base, mine, stored, merged }) => {
  expect(mergeChanges(base, mine, stored)).toEqual(merged);
});
