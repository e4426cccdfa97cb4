/*
 * Runs the list with the real operations and store against a test service, from loading a thread
 * to the text on the page. The store is filled once and not reset between tests, so they either
 * load the thread they need or use an id of their own. The service can be told to answer a path
 * with a failure or a prepared body, and can record the requests to it.
 */
import { startServiceForLan } from 'service/testing';
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeAll, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { drawAhead, newDrawing } from 'common-components/testing';
import { getCommentInfos } from 'zelto-app-base/comments/operations';
import { addComments, updateCommentInfos } from 'zelto-app-base/comments/state';
import { loadComments, loadNextComments } from 'zelto-app-base/comments/threads/operations';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { CommentList, type CommentListProps } from './CommentList';

const service = await startServiceForLan();
const { dispatch } = store;

/**
 * Loads the post as well as its comments, and waits for both, so that a list opened afterwards
 * finds them in the store.
 */
const load = (id: string) =>
  act(async () => {
    await dispatch(getPostInfos([id]));
    await dispatch(loadComments({ threadId: id, isRefresh: true }));
  });

// Draws a list once so that its lazy parts are loaded before the tests. It uses a thread of its
// own, which leaves the threads of the tests untouched.
beforeAll(async () => {
  setLanguage('en');
  setReduxContext({ getCommentInfos, loadComments, loadNextComments }, store);
  dispatch(addComments('ahead', [{ id: 'c' }], null));
  await drawAhead(
    <Provider store={store}>
      <CommentList threadId="ahead" />
    </Provider>,
  );
});

function open(props: CommentListProps) {
  const { container, draw } = newDrawing();
  // The changes are laid over the props given to open, not over those of an earlier redraw.
  const redraw = (next?: Partial<CommentListProps>) =>
    draw(
      <Provider store={store}>
        <CommentList {...props} {...next} />
      </Provider>,
    );
  redraw();
  const names = () => [...container.querySelectorAll('[role=article]')].map(({ ariaLabel }) => ariaLabel);
  const shows = (text: string) => Boolean(container.textContent?.includes(text));
  return { container, redraw, names, shows };
}

/** Runs the page without React's test mode, like in the app. */
async function live(happen: () => Promise<void>) {
  // Without the flag React does its updates on its own schedule, and tests have to wait for the
  // result. It is set again even if happen fails, or the following tests would run without it.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  await happen().finally(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true));
}

it('previews the newest comments, or starts with the oldest if requested', async () => {
  await load('mua-an-gi');
  // An unfocused list shows just the first three of its order, here the newest.
  const { names, redraw } = open({ threadId: 'mua-an-gi', focused: false });
  expect(names()).toEqual(['Phạm Thu Hoa', 'Trần Minh', 'Vũ Thanh Thảo']);
  redraw({ focused: true, latestFirst: false });
  expect(names()[0]).toBe('Phan Anh Tuấn');
});

it('loads pages until the last, and shows failures and the number of hidden comments', async () => {
  await load('mua-an-gi');
  const { shows, container } = open({ threadId: 'mua-an-gi' });
  service.fault({ path: paths.getCommentList, status: 500 });
  const asked = service.record(paths.getCommentList);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800);
  await live(async () => {
    await vi.waitFor(() => expect(shows('Error! Cannot display content')).toBe(true));
    // After a failure the list doesn't try again by itself; the next request takes a press.
    expect(asked).toHaveLength(1);
    // The footer is drawn below the rows, so its button for trying again is the last one.
    [...container.querySelectorAll<HTMLElement>('[role="button"], button')].at(-1)!.click();
    await vi.waitFor(() => expect(shows('End of content')).toBe(true));
  });
  // With the last page loaded, whatever is counted but not held is hidden: 37 counted and 2 hidden
  // means that 35 are held.
  act(() => void dispatch(updateFeedInfos([{ id: 'mua-an-gi', numberOfReplys: 37 }])));
  expect(shows('You cannot view 2 hidden comments Learn more')).toBe(true);
});

it('invites the user to write the first comment, once the thread is known to be empty', async () => {
  dispatch(updateFeedInfos([{ id: 'p', owner: { id: 'lan' }, title: 'Phở', numberOfReplys: 0 }]));
  const { shows } = open({ threadId: 'p' });
  // A count of 0 on the post isn't enough: the invitation waits until the thread itself has been
  // loaded and is empty.
  expect(shows('Be the first comment on this post')).toBe(false);
  service.fault({ path: paths.getCommentList, body: { payload: { comments: [] } } });
  await act(() => dispatch(loadComments({ threadId: 'p' })));
  expect(shows('Be the first comment on this post')).toBe(true);
});

it('keeps order and rows when a comment changes', async () => {
  await load('mua-an-gi');
  const { container } = open({ threadId: 'mua-an-gi' });
  const rows = [...container.querySelectorAll('[role=article]')];
  const change = vi.fn();
  const watch = new MutationObserver(change);
  watch.observe(container, { subtree: true, childList: true, attributes: true, characterData: true });
  // The changed field is not shown in a row, so the page must not be touched at all.
  act(() => void dispatch(updateCommentInfos([{ id: 'mua-an-gi-1', seen: 1 }])));
  // Observers are notified in a microtask, so without this wait the check would pass too early.
  await Promise.resolve();
  expect(change).not.toHaveBeenCalled();
  expect([...container.querySelectorAll('[role=article]')]).toEqual(rows);
});
