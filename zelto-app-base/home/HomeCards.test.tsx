/*
 * Runs HomeCards with the real store against a local test service. Post cards are replaced by a
 * fixed text, so finding that text means that the pager is on screen instead of a spinner or an
 * error. Both tests share the store.
 */
import { act, createRef } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { addPosts } from 'zelto-app-base/feed/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { changeTutorialState, TUT_SWIPE_CARD } from 'zelto-app-base/tutorials/state';
import { HomeCards, type HomeCardsHandle } from './HomeCards';

vi.mock('common-components/posts/FeedCard', () => ({ FeedCard: () => 'A post' }));

const service = await startServiceForLan();

it('shows an error when no posts can be loaded, and the posts after a successful retry', async () => {
  setLanguage('en');
  service.fault({ path: paths.getPostList, status: 500 });
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <HomeCards componentId="HOME_PAGE" isInFront />
    </Provider>,
  );
  await act(() => store.dispatch(loadPosts()));
  expect(container.textContent).toContain('Error!');
  act(() => container.querySelector<HTMLElement>('[role="button"], button')?.click());
  // The click doesn't hand back the promise of the retry, so the test watches the store until the
  // page has stopped loading.
  await act(() => vi.waitFor(() => expect(store.getState().pageState.pages.get('~')?.loading).toBe(false)));
  expect(container.textContent).toContain('A post');
});

it('shows the posts after a refresh, even if the first post changes again in the moment when the spinner ends', async () => {
  store.dispatch(changeTutorialState(TUT_SWIPE_CARD, true));
  await store.dispatch(loadPosts());
  const { container, draw } = newDrawing();
  const deck = createRef<HomeCardsHandle>();
  draw(
    <Provider store={store}>
      <HomeCards ref={deck} componentId="HOME_PAGE" isInFront />
    </Provider>,
  );
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // The first card is already shown, so this request reloads the feed and puts the spinner in
  // place of the cards.
  act(() => deck.current!.setTabIndex(0));
  expect(container.textContent).not.toContain('A post');
  // Both steps share one `act`, so the end of the spinner and the new first post reach the same
  // render.
  act(() => {
    vi.advanceTimersByTime(500);
    store.dispatch(addPosts({ feeds: [{ id: 'new', sortValue: Infinity }] }));
  });
  // The changed deck starts the 500 ms again, so the spinner needs this second wait to go away.
  act(() => vi.advanceTimersByTime(500));
  vi.useRealTimers();
  expect(container.textContent).toContain('A post');
});
