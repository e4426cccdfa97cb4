import { act } from 'react';
import { Provider } from 'react-redux';
import type { InViewRule } from 'platform/lists';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { selectActivePlayerId } from 'zelto-app-base/media/selectors';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { changeNetworkType } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import { BookmarkedFeedList } from './BookmarkedFeedList';
import { HistoryPeopleList } from './HistoryPeopleList';
import { addFeedBookmark, addUserPageEntry, removeUserPageEntry } from './state';

const { dispatch, getState } = store;

/**
 * Set again whenever a list with a rule is drawn, so it is usable only after `show`. `view` reads
 * it at each call and thus gets the latest one.
 */
let inView: InViewRule;

interface ListProps {
  data: (string | { id: string })[];
  inView?: InViewRule[];
}

// jsdom has no layout, so nothing would ever be visible
vi.mock('platform/lists', () => ({
  // The list of people passes no `inView`; the default keeps the destructuring from failing.
  List({ data, inView: [rule] = [] }: ListProps) {
    if (rule) inView = rule;
    return data.map((item) => (typeof item === 'string' ? item : item.id)).join(' ');
  },
}));

// The tests share one store, so entries of one would show up in the next.
beforeEach(() => void dispatch(resetGlobal()));

/**
 * Calling `show` again updates the mounted list instead of opening a new one, so its state
 * survives a change of `active`.
 */
function open(List: typeof HistoryPeopleList | typeof BookmarkedFeedList) {
  const { container, draw } = newDrawing();
  return {
    container,
    show: (active: boolean) =>
      draw(
        <Provider store={store}>
          <List active={active} routeKey="HISTORY_PAGE" />
        </Provider>,
      ),
  };
}

it('keeps the order of people while the list is visible', () => {
  for (const id of ['an', 'binh', 'chi']) dispatch(addUserPageEntry({ id }));
  const { container, show } = open(HistoryPeopleList);
  show(true);
  // The store now holds binh, chi, an, which would read "an chi binh", but a visible list keeps
  // its order.
  act(() => void dispatch(addUserPageEntry({ id: 'an' })));
  expect(container.textContent).toBe('chi binh an');
  show(false);
  show(true);
  expect(container.textContent).toBe('an chi binh');
  // The size drops from 3 to 2, which the list takes over without being hidden first.
  act(() => void dispatch(removeUserPageEntry({ id: 'chi' })));
  expect(container.textContent).toBe('an binh');
});

it('plays the lowest visible bookmarked post, and removes deleted posts', () => {
  for (const id of ['a', 'b', 'c']) dispatch(addFeedBookmark({ id }));
  const { container, show } = open(BookmarkedFeedList);
  // The keys stand for the visible rows from top to bottom, so the last one is the post to play.
  const view = (...keys: string[]) =>
    act(() =>
      inView.onChange(
        keys.map((key, index) => ({ key, index, inView: true })),
        [],
      ),
    );
  show(true);
  view('c', 'b');
  // playing would use mobile data
  expect(selectActivePlayerId(getState())).toBeFalsy();
  // The new network type alone starts nothing, as the effect reads it only when it runs.
  act(() => void dispatch(changeNetworkType(NETWORK_STATE_WIFI, true)));
  show(false);
  // A hidden list remembers c but plays it only once it is shown again.
  view('b', 'c');
  expect(selectActivePlayerId(getState())).toBeFalsy();
  show(true);
  expect(selectActivePlayerId(getState())).toBe('c');
  view();
  expect(selectActivePlayerId(getState())).toBeFalsy();
  // The bookmark of b stays in the store; the list leaves it out because the post has an error.
  act(() => void dispatch(updateFeedInfos([{ id: 'b', error: true }])));
  expect(container.textContent).toBe('c a');
});
