/*
 * Checks the sandbox rights of addresses and then draws a page whose first request fails, to see
 * the error appear and the iframe replace it later.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { sandboxOf, WebView } from './webView';

const OWN = 'https://vek.example';

test.each([
  ['https://news.example/story', true],
  ['http://localhost:4200/pages/terms', true],
  [`${OWN}/pages/terms`, false],
])('allows %s its own storage: %s', (address, expected) => {
  expect(sandboxOf(address, OWN)?.split(' ').includes('allow-same-origin')).toBe(expected);
});

test.each(['javascript:alert(1)', 'data:text/html,hi', 'file:///caches/a.html', 'not an address', ''])(
  'doesn’t open "%s"',
  (address) => expect(sandboxOf(address, OWN)).toBeUndefined(),
);

async function reconnect() {
  const isOnline = vi.spyOn(navigator, 'onLine', 'get');
  // Each event has its own act, so that the offline state is drawn before the online one. Drawn
  // together, they could cancel out, and the page's effect would not ask again before its pause
  // ends.
  for (const event of ['offline', 'online']) {
    isOnline.mockReturnValue(event === 'online');
    await act(async () => dispatchEvent(new Event(event)));
  }
}

test.each([
  { when: 'the phone is back online', wait: reconnect },
  { when: 'a later attempt succeeds', wait: () => act(() => vi.advanceTimersByTimeAsync(10_000)) },
])('reports that a page can’t be reached, although the browser sends no error, and opens it when $when', async ({ wait }) => {
  vi.useFakeTimers();
  // Only the first request fails, so the second attempt finds the page, whether the connection or
  // the timer causes it.
  vi.stubGlobal('fetch', vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValue({}));
  const onError = vi.fn();
  const { container, draw } = newDrawing();
  await act(async () => draw(<WebView address="https://news.example/story" error="No page" onError={onError} />));
  expect(container.textContent).toBe('No page');
  expect(onError).toHaveBeenCalledOnce();
  await wait();
  expect(container.querySelector('iframe')).not.toBeNull();
  vi.useRealTimers();
});
