import { expect, test } from 'vitest';
import {
  formalizeLocalFileUri,
  getGroupAvatarUrl,
  getUrlInfo,
  getUserAvatarUrl,
  shortenHost,
  toWebAddress,
  unformalizeLocalFileUri,
} from './addresses';
import { configs } from './configs';

test.each([
  [31, 'size=small&', 'size=small&'],
  [32, 'size=medium&', 'size=medium&'],
  [95, 'size=large&', 'size=large&'],
  [96, '', 'size=large&'],
  [0, '', ''],
])('the address of an avatar with %i points', (size, user, group) => {
  expect(getUserAvatarUrl('lan', size, 7)).toBe(`${configs.serviceUrl}/user/lan/avatar?${user}t=7`);
  expect(getGroupAvatarUrl('g', size, 7)).toBe(`${configs.serviceUrl}/chat/conversation/g/avatar?${group}t=7`);
});

test.each([
  [
    'https://lan:secret@vek.vn:8080/a/b?c=1/2#d?e',
    {
      origin: 'https://lan:secret@vek.vn:8080',
      protocol: 'https:',
      username: 'lan',
      password: 'secret',
      host: 'lan:secret@vek.vn:8080',
      hostname: 'vek.vn',
      port: '8080',
      pathname: '/a/b',
      search: '?c=1/2',
      hash: '#d?e',
    },
  ],
  ['https://vek.vn', { origin: 'https://vek.vn', pathname: '/', href: 'https://vek.vn/' }],
  ['a/b?c#d', { origin: '', hostname: '', pathname: 'a/b', search: '?c', hash: '#d', href: 'a/b?c#d' }],
  ['c://x/y', { protocol: 'file:///C:', origin: 'file:///C://x', pathname: '/y' }],
])('splits the address %s', (url, parts) => {
  expect(getUrlInfo(url)).toMatchObject({ href: url.replace('c://', 'file:///C://'), ...parts });
});

test.each([
  [String.raw`https://evil.vn\a:b@vietcombank.com.vn/`, 'evil.vn'],
  ['https://vietcombank.com.vn@evil.vn/', 'evil.vn'],
  ['https://vietcombank.com.vn:443@evil.vn:8443/', 'evil.vn'],
  ['https://a@vietcombank.com.vn@evil.vn', 'evil.vn'],
  ['https:/\tevil.vn/vietcombank.com.vn', 'evil.vn'],
  ['https://vietcоmbank.com.vn', 'xn--vietcmbank-ivi.com.vn'],
  ['https://[::1]:3000/a', '[::1]'],
])('the host of %s is %s', (link, hostname) => {
  expect(getUrlInfo(link).hostname).toBe(hostname);
  expect(getUrlInfo(link).hostname).toBe(new URL(link).hostname);
});

test.each([
  ['vietcombank.com.vn.dang-nhap-ngan-hang-so.evil.vn', '….evil.vn'],
  ['dang-nhap.evil-vietcombank.com.vn', '….evil-vietcombank.com.vn'],
  ['ngan-hang-so.evil-vietcombank.com', '….evil-vietcombank.com'],
  ['a-very-long-name-of-one-owner.com.vn', 'a-very-long-name-of-one-owner.com.vn'],
  ['www.vietcombank.com.vn', 'www.vietcombank.com.vn'],
  ['a.b.dang-nhap.vietcombank.com', '….vietcombank.com'],
  ['[2001:db8::1]', '[2001:db8::1]'],
])('the host %s is shown as %s', (hostname, shown) => {
  expect(shortenHost(hostname)).toBe(shown);
});

test('an address can’t contain a line break, and even a long text is checked quickly', () => {
  const start = process.cpuUsage();
  expect(getUrlInfo('a#b\nc')).toEqual({});
  expect(getUrlInfo(`//${'a'.repeat(100_000)}:${'1'.repeat(100_000)}#b\nc`)).toEqual({});
  // in µs, without the time that other processes take
  expect(process.cpuUsage(start).user).toBeLessThan(1_000_000);
});

test('on Android local files need an address instead of a path', () => {
  expect(['/a', 'file:///a', '', null].map((path) => formalizeLocalFileUri(path))).toEqual(['file:///a', 'file:///a', '', null]);
  expect(['file:///a', '/a', null].map(unformalizeLocalFileUri)).toEqual(['/a', '/a', null]);
});

test.each([
  ['https://vek.vn/a', 'https://vek.vn/a'],
  [' HTTP://vek.vn', 'HTTP://vek.vn'],
  ['www.vek.vn', 'https://www.vek.vn'],
  ['javascript:alert(1)//https://vek.vn', null],
  ['file:///etc', null],
  ['vek.vn', null],
  [undefined, null],
])('the shared link %s opens %s', (link, address) => {
  expect(toWebAddress(link)).toBe(address);
});
