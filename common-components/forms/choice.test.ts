/*
 * Checks readCheck for each form of selection: none yet, a boolean, a list and a record.
 */
import { expect, it } from 'vitest';
import { readCheck, type CheckValue } from './choice';

// In the last row 'constructor' is inherited by {} but not its own key, so the box counts as
// unchecked.
it.each<[CheckValue | undefined, string | undefined, boolean, CheckValue]>([
  [undefined, undefined, false, true],
  [undefined, 'male', false, ['male']],
  [true, undefined, true, false],
  [['female', 'male', 'male'], 'male', true, ['female']],
  [['female'], 'male', false, ['female', 'male']],
  [{ male: true, other: 7 }, 'male', true, { male: false, other: 7 }],
  [{ male: 1 }, 'male', false, { male: true }],
  [{}, 'constructor', false, { constructor: true }],
])('with %j the box for %s is checked: %s, and pressing it results in %j', (current, value, isChecked, next) => {
  // Compared again at the end, to show that the given selection isn't modified.
  const before = structuredClone(current);
  expect(readCheck(current, value)).toEqual({ isChecked, next });
  expect(current).toEqual(before);
});
