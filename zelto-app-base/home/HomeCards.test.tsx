import { act } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { HomeCards } from './HomeCards';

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
  await act(() => vi.waitFor(() => expect(store.getState().pageState.pages.get('~')?.loading).toBe(false)));
  expect(container.textContent).toContain('A post');
});
