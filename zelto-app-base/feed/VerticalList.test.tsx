/*
 * Draws the list with the real store against a test service and checks what a reader sees: the
 * error with its retry, the options, the publishing state and the reload after a new session. The
 * store is shared by all cases, so what one case changes stays for the next unless it is put back.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { VerticalList } from './VerticalList';

const service = await startServiceForLan();
setLanguage('en');

function open(pageId: string) {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <VerticalList pageId={pageId} />
    </Provider>,
  );
  // The bare page id is the key because the list is drawn with its default sort.
  const findList = () => store.getState().pageState.pages.get(pageId);
  return {
    container,
    // A page that isn't in the store yet gives undefined, not false, so this also waits for
    // loading to begin.
    loaded: () => act(() => vi.waitFor(() => expect(findList()?.loading).toBe(false))),
  };
}

it('shows an error when its posts can’t be loaded, and loads them on request', async () => {
  service.fault({ path: paths.getPostList, status: 500 });
  const { container, loaded } = open('minh');
  await loaded();
  expect(container.textContent).toContain('Error!');
  // The click marks the page as loading at once, so the next wait can't end on the state of the
  // failed request.
  act(() => container.querySelector<HTMLElement>('[role="button"], button')?.click());
  await loaded();
  expect(container.textContent).toContain('End of content');
});

it.each([
  ['lan', true],
  ['minh', false],
])('of %s shows the options for the user’s own posts: %s', async (pageId, isOwn) => {
  const { container, loaded } = open(pageId);
  await loaded();
  expect(container.querySelectorAll('article').length).toBeGreaterThan(0);
  expect(container.querySelectorAll('[aria-label="Options"]').length > 0).toBe(isOwn);
});

it('marks the user’s own post when it could not be published', async () => {
  const { container, loaded } = open('lan');
  await loaded();
  const [id] = store.getState().pageState.pages.get('lan')!.feeds!;
  act(() => void store.dispatch(updateFeedInfos([{ id: id!, publishError: true }])));
  expect(container.textContent).toContain('Retry to publish');
  // Puts the post back in order for the cases that follow.
  act(() => void store.dispatch(updateFeedInfos([{ id: id!, publishError: false }])));
});

it('reloads its posts when the user signs in again', async () => {
  // Read before the reset, so that the same user can sign in again.
  const { token, userId } = store.getState().authenState;
  const { container, loaded } = open('minh');
  await loaded();
  act(() => void store.dispatch(resetGlobal()));
  expect(container.querySelector('article')).toBeNull();
  act(() => void store.dispatch(openSession({ token, userId }, false)));
  await loaded();
  expect(container.querySelector('article')).not.toBeNull();
});
