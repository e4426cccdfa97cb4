/*
 * Checks the sandbox rights of addresses: web pages from other origins keep allow-same-origin,
 * pages of the app's own origin go without it, and anything but http and https gives undefined.
 */
import { expect, test } from 'vitest';
import { sandboxOf } from './webView';

const OWN = 'https://vek.example';

test.each([
  ['https://news.example/story', true],
  ['http://localhost:4200/pages/terms', true],
  [`${OWN}/pages/terms`, false],
])('%s may keep storage of its own: %s', (address, expected) => {
  expect(sandboxOf(address, OWN)?.split(' ').includes('allow-same-origin')).toBe(expected);
});

test.each(['javascript:alert(1)', 'data:text/html,hi', 'file:///caches/a.html', 'not an address', ''])(
  '"%s" is not opened',
  (address) => expect(sandboxOf(address, OWN)).toBeUndefined(),
);
