/*
 * Tests the result tabs for people and posts with the real store and a local service. `answer` and
 * `service.fault` line up replies, which are used one per request in that order, so each test
 * prepares them before it opens a tab. The list is replaced by a button: its text is the ids of
 * the rows, and a click on it stands for scrolling to the end.
 */
import { act, type ComponentType, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { FeedSearchResults } from './FeedSearchResults';
import { PeopleSearchResults } from './PeopleSearchResults';

interface ListProps {
  data: { id: string }[];
  onEndReached?(): void;
  ListFooterComponent?: ReactNode;
}

// jsdom has no layout, so no list would ever reach its end
vi.mock('platform/lists', () => ({
  // The footer is drawn as well, since a failed further page shows its message and retry button
  // there.
  List: ({ data, onEndReached, ListFooterComponent }: ListProps) => (
    <>
      <button onClick={onEndReached}>{data.map(({ id }) => id).join(' ')}</button>
      {ListFooterComponent}
    </>
  ),
}));

const service = await startServiceForLan();
// The expected texts, such as "Error!", are English.
beforeEach(() => setLanguage('en'));

/**
 * Every object gets the same owner, so blocking that one person affects all the posts. Without
 * `nextToken` the page is the last one.
 */
const answer = (ids: string[], nextToken?: string, fields?: object) => {
  const objects = ids.map((id) => ({ id, owner: { id: 'minh' }, ...fields }));
  service.fault({ path: paths.searchContent, body: { payload: { results: [{ searchId: 's', nextToken, objects }] } } });
};

/**
 * Wrapped so that neither needs props and the same tests can run on both.
 */
const People = () => <PeopleSearchResults componentId="RESULTS" searchText="an" />;
const Posts = () => <FeedSearchResults componentId="RESULTS" searchText="an" active />;
const TABS = [
  ['people', People],
  ['posts', Posts],
] as const;

function open(Tab: ComponentType) {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <Tab />
    </Provider>,
  );
  return {
    container,
    reachEnd: () => act(() => container.querySelector('button')!.click()),
    // Undefined means that no list is drawn at all, which differs from the empty text of an empty
    // list.
    listed: () => container.querySelector('button')?.textContent,
    shows: (text: string) =>
      vi.waitFor(async () => {
        // Replies arrive outside React's control. Waiting inside `act` lets them come in and be
        // drawn before the text is checked; `waitFor` repeats this until the text appears.
        await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
        expect(container.textContent).toContain(text);
      }),
  };
}

it.each(TABS)('lists %s without duplicates, and retries a failed page; that of posts only on request', async (name, Tab) => {
  const asked = service.record(paths.searchContent);
  // Three replies: a first page, a failure, and a second page that repeats b, which must be listed
  // once.
  answer(['a', 'b'], 'next');
  service.fault({ path: paths.searchContent, status: 500 });
  answer(['b', 'c']);
  const { container, reachEnd, listed, shows } = open(Tab);
  await shows('a b');
  reachEnd();
  await shows('Error!');
  expect(listed()).toBe('a b');
  // For people, reaching the end again is enough to retry. For posts it must send nothing, so the
  // count stays at 2 until the button is pressed.
  reachEnd();
  if (name === 'posts') {
    expect(asked).toHaveLength(2);
    act(() => container.querySelector<HTMLElement>('[role=button]')!.click());
  }
  await shows('a b c');
  // The last page had no `nextToken`, so reaching the end asks for nothing more and the count
  // stays at 3.
  reachEnd();
  expect(asked).toHaveLength(3);
  // The retry still carries the token of the last page that was loaded.
  expect(asked.at(-1)).toMatchObject({ hint: 'an', searchId: 's', nextToken: 'next' });
});

it.each(TABS)('shows when %s are loading, failed to load or were not found', async (_name, Tab) => {
  // The first request fails. The retry succeeds with null instead of a list, which must read as
  // nothing found and not as another error.
  service.fault({ path: paths.searchContent, status: 500 });
  service.fault({ path: paths.searchContent, body: { payload: { results: [{ objects: null }] } } });
  const { container, shows } = open(Tab);
  expect(container.querySelector('[role=progressbar]')).not.toBeNull();
  await shows('Error!');
  act(() => container.querySelector<HTMLElement>('[role=button]')!.click());
  await shows('Nothing found for “an”');
});

it('leaves out posts whose pictures only their author can open', async () => {
  // The service does return two posts, but both are left out, so the tab has to report that
  // nothing was found.
  answer(['a', 'b'], undefined, { attachments: [{ url: 'data:image/png,' }] });
  await open(Posts).shows('Nothing found');
});

it('removes posts that were deleted or whose owner was blocked since', async () => {
  answer(['a', 'b']);
  const { listed, shows } = open(Posts);
  await shows('a b');
  // Changes in the store reach results that are already listed, without a new request.
  act(() => void store.dispatch(updateFeedInfos([{ id: 'a', error: true }])));
  expect(listed()).toBe('b');
  // Blocks the owner of the one post left. The list itself then goes away, hence undefined and not
  // an empty text.
  act(() => void store.dispatch(updateContacts([{ id: 'minh', blocking: true }])));
  expect(listed()).toBeUndefined();
});
