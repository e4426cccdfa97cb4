/*
 * Runs the parser on national, international and unusable input.
 */
import { expect, test } from 'vitest';
import { parse } from './phoneNumbers';

// The leading 0 is dropped from national numbers. Without a country, only the form with "+84" can
// be read.
test.each([
  ['0912 345 678', 'VN', { country: 'VN', callingCode: '84', nationalNumber: '912345678', valid: true }],
  ['+1 (201) 555-0123', 'VN', { country: 'US', callingCode: '1', nationalNumber: '2015550123', valid: true }],
  ['+84912345678', undefined, { country: 'VN', callingCode: '84', nationalNumber: '912345678', valid: true }],
  ['0123456789', 'VN', { callingCode: '84', nationalNumber: '123456789', valid: false }],
  ['0912345678', undefined, undefined],
  ['', undefined, undefined],
])('reads %s of %s', async (text, country, expected) => {
  const number = await parse(text, country);
  // Ignores properties that a row leaves out, such as the country of the invalid number.
  if (expected) expect(number).toMatchObject(expected);
  else expect(number).toBeUndefined();
});
