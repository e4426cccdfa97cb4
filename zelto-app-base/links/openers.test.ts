/*
 * Checks that `openWebScreen` shows and records web addresses only, and that it starts loading the
 * comments.
 */
import { Navigation } from 'platform/navigation';
import { startServiceForLan } from 'service/testing';
import { expect, test, vi } from 'vitest';
import { selectLinkHistory } from 'zelto-app-base/search/history/selectors';
import { store } from 'zelto-app-base/store/store';
import { openWebScreen } from './openers';

await startServiceForLan();

test('only web pages are opened and added to the history', () => {
  const showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue('');
  // Each of these is refused before anything is dispatched, so the history stays empty too.
  for (const link of ['javascript:alert(1)', 'file:///a', 'zelto://vop/a', ' ', null]) store.dispatch(openWebScreen('p', link));
  expect(showModal).not.toHaveBeenCalled();
  store.dispatch(openWebScreen('p', 'www.vek.vn'));
  // The missing scheme is added, and the screen and the history get the same completed address.
  const passProps = expect.objectContaining({ id: 'p', link: 'https://www.vek.vn' });
  expect(showModal).toHaveBeenCalledExactlyOnceWith({ stack: [expect.objectContaining({ passProps })] });
  expect(selectLinkHistory(store.getState())?.keySeq().toArray()).toEqual(['https://www.vek.vn']);
});

test('opening a page loads its comments', async () => {
  vi.spyOn(Navigation, 'showModal').mockResolvedValue('');
  store.dispatch(openWebScreen('mua-an-gi', 'https://www.vek.vn'));
  // The opener doesn't return the promise of the comments, so the test has to poll the store.
  await vi.waitFor(() => expect(store.getState().threadState.threads.get('mua-an-gi')?.commentIds.size).toBe(30));
});
