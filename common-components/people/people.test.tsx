/*
 * Covers the relation button, the summary card and the list of people against the real store, with
 * mocked operations, dialogs and service calls. The registries and the session are set up again
 * before each test; a test then prepares an answer of getFriends or puts contacts into the store,
 * draws a component and reads its text.
 */
import { act, type ReactElement } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setAppApis, setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { type Contact, updateContacts, updatePhoneBookContacts } from 'zelto-app-base/people/state';
import type { PeoplePage } from 'zelto-app-base/service-client/people';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { PeopleList, type PeopleListProps } from './PeopleList';
import { RelationButton } from './RelationButton';
import { usePeoplePages } from './usePeoplePages';
import { UserSummaryCard } from './UserSummaryCard';

vi.mock('platform/dialogs', () => ({ alert: vi.fn() }));

/**
 * An operation here is a function that returns another function; this one has no effect. The mocks
 * are built on it so that the arguments of the outer call can be checked.
 */
const nothing = () => () => undefined;
const setFollow = vi.fn(nothing);
const unblockUsers = vi.fn(nothing);
const getFriends = vi.fn<() => Promise<PeoplePage>>();

beforeEach(() => {
  setLanguage('en');
  vi.clearAllMocks();
  setReduxContext({ setFollow, unblockUsers, getUserProfiles: nothing, updateContacts } as never, store);
  setAppApis({ getFriends });
  store.dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
});

function draw(element: ReactElement) {
  const { container, draw: render } = newDrawing();
  render(<Provider store={store}>{element}</Provider>);
  return container;
}

// The rows also fix which flag wins: blocking over friendship, friendship over connect, and
// connect over plain following. An unknown relation offers nothing, as following is undefined
// there, not false.
it.each<[string, Partial<Contact>, string | undefined]>([
  ['a stranger', { following: false }, 'FOLLOW'],
  ['a friend', { following: true, isFriend: true, connect: true }, 'FRIENDSHIP'],
  ['a person who follows back', { following: true, connect: true }, 'AQUAINTANCESHIP'],
  ['a person who does not follow back', { following: true }, 'FOLLOWING'],
  ['a blocked person', { following: true, isFriend: true, blocking: true }, 'UNBLOCK'],
  ['a person with an unknown relation', {}, undefined],
])('offers the right change for %s', (_, relation, text) => {
  const button = draw(<RelationButton contact={{ id: 'minh', ...relation }} />).querySelector<HTMLElement>('[role=button]');
  expect(button?.textContent).toBe(text);
  if (!button) return;
  act(() => button.click());
  expect(unblockUsers.mock.calls.length).toBe(relation.blocking ? 1 : 0);
  // unfollowing needs a confirmation
  expect(vi.mocked(alert).mock.calls.length).toBe(relation.following && !relation.blocking ? 1 : 0);
  expect(setFollow.mock.calls).toEqual(relation.following ? [] : [['minh', true]]);
  // Presses the second button of the dialog, which confirms. Without a dialog the optional
  // chaining makes this a no-op, so the stranger stays at the one call made by the click.
  vi.mocked(alert).mock.calls[0]?.[0].buttons![1]!.onPress!();
  expect(setFollow.mock.calls.length).toBe(relation.blocking ? 0 : 1);
});

it('summarizes a person, and shows no relation buttons to the user themselves', () => {
  const stats = { followerStat: { totalCount: 1500 }, feedStat: { totalCount: 1 }, friendStat: { mutualCount: 2 } };
  store.dispatch(updateContacts(['minh', 'lan'].map((id) => ({ id, name: id, following: false, ...stats }))));
  // 1500 is shortened to 1.5K and a single post takes the singular. The friends' total is absent
  // because showFriendStatistic isn't set, but the 2 mutual friends are shown.
  expect(draw(<UserSummaryCard id="minh" />).textContent).toBe('minh1.5Kfollowers1post2 mutual friendsCHATFOLLOW');
  expect(draw(<UserSummaryCard id="lan" />).textContent).toBe('lan1.5Kfollowers1post');
});

const page = (ids: string[], rest: PeoplePage): PeoplePage => ({ profiles: ids.map((id) => ({ id, name: id })), ...rest });

async function openList(props: PeopleListProps = {}) {
  const container = draw(<PeopleList userId="lan" {...props} />);
  // The list loads asynchronously: the empty act lets pending promises and state updates finish,
  // and the wait is over when no progress indicator is left.
  await vi.waitFor(async () => {
    await act(async () => undefined);
    expect(container.querySelector('[role=progressbar]')).toBeNull();
  });
  return container.textContent;
}

it('shows the number of people, and mentions those that the service hides', async () => {
  // The service counts 5 but sends 2, so 3 are reported as unknown.
  getFriends.mockResolvedValueOnce(page(['an', 'binh'], { size: 5 }));
  expect(await openList()).toBe('5 friendsanFollowbinhFollowHide 3 unknown people');
});

it('doesn’t offer users to follow themselves in somebody else’s list', async () => {
  getFriends.mockResolvedValueOnce(page(['an', 'lan'], { size: 2 }));
  expect((await openList({ userId: 'minh' }))!.match(/Follow/g)).toHaveLength(1);
});

it('shows "following" for an acquaintance who was followed again', async () => {
  const relate = (following: boolean) => updateContacts([{ id: 'an', following, connect: following }]);
  store.dispatch(relate(true));
  getFriends.mockResolvedValueOnce({ profiles: [{ id: 'an', name: 'an' }], size: 1 });
  const container = draw(<PeopleList userId="lan" />);
  const sees = (text: string) =>
    vi.waitFor(async () => {
      await act(async () => undefined);
      expect(container.textContent).toContain(text);
    });
  await sees('AquaintanceShip');
  act(() => void store.dispatch(relate(false)));
  await sees('Follow');
  // The same two flags that gave 'AquaintanceShip' above must give 'Following' once the person was
  // unfollowed and followed again in the open list.
  act(() => void store.dispatch(relate(true)));
  await sees('Following');
});

/**
 * A bare user of the hook, with the ids as text and load on the button, so paging is tested apart
 * from the list.
 */
function Pages() {
  const { profiles, load } = usePeoplePages('friends', 'lan');
  return <button onClick={load}>{profiles.map(({ id }) => id).join(' ')}</button>;
}

it('loads people page by page, without duplicates, until the end', async () => {
  // 'binh' is in both pages and must appear once. The blank nextToken of the second page means the
  // end.
  const answers = [page(['an', 'binh'], { nextToken: 'next' }), page(['binh', 'chi'], { nextToken: ' ' })];
  getFriends.mockImplementation(async () => answers[getFriends.mock.calls.length - 1]!);
  const button = draw(<Pages />).querySelector('button')!;
  // Three rounds of two clicks end in just two requests: a click while a page is loading and
  // clicks after the last page ask for nothing.
  for (let presses = 0; presses < 3; presses += 1) {
    await act(async () => {
      button.click();
      button.click();
    });
  }
  expect(button.textContent).toBe('an binh chi');
  expect(getFriends.mock.calls).toEqual([
    ['lan.1', { id: 'lan', size: 20, nextToken: undefined }],
    ['lan.1', { id: 'lan', size: 20, nextToken: 'next' }],
  ]);
});

// size decides between the first two: 0 is a really empty list, while 5 without profiles means 5
// hidden people.
it.each<[string, PeoplePage | Error, string]>([
  ['an empty list', { size: 0 }, 'Find somebody'],
  ['a list with hidden people only', { size: 5 }, 'Hide 5 unknown people'],
  ['a failure', new Error('No connection'), 'Cannot display content'],
])('shows the right text for %s', async (_, answer, text) => {
  if (answer instanceof Error) getFriends.mockRejectedValueOnce(answer);
  else getFriends.mockResolvedValueOnce(answer);
  expect(await openList({ ListEmptyComponent: () => <Text>Find somebody</Text> })).toContain(text);
});

it('searches a whole long list, with and without accents, by all names', async () => {
  const names = ['Đỗ Thị Ánh', 'Trần Minh', 'Nguyễn Văn An'];
  const people = Array.from({ length: 60 }, (_, place) => ({ id: `p${place}`, name: names[place] ?? `Ai ${place}` }));
  // The phone number links this entry to 'Bé' in the second page, who is then found and shown
  // under the phone book's name.
  store.dispatch(updatePhoneBookContacts([{ phoneNumber: '+841', firstName: 'Chị Hàng Xóm' }]));
  // The first page holds places 20 to 39, the second 0 to 19 and one more, so the names searched
  // for arrive with the second page. They are found only if the search covers more than the first
  // page.
  getFriends.mockImplementation(async () => {
    const isFirst = getFriends.mock.calls.length === 1;
    const found = isFirst ? people.slice(20, 40) : [...people.slice(0, 20), { id: 'q', name: 'Bé', phoneNumber: '+841' }];
    return { profiles: found, size: 61, nextToken: isFirst ? 'next' : null };
  });
  const container = draw(<PeopleList userId="lan" searchable />);
  await vi.waitFor(async () => {
    await act(async () => undefined);
    expect(container.querySelector('input')).not.toBeNull();
  });
  const field = container.querySelector('input')!;
  for (const [text, name] of [
    ['anh do', names[0]],
    ['ĐỖ', names[0]],
    ['hang xom', 'Chị Hàng Xóm'],
    ['nguyễn an', names[2]],
    ['xyz', ''],
  ]) {
    await act(async () => {
      // React keeps its own record of a field's value; setting it through the prototype's setter
      // bypasses that record, so the input event is taken for a real change.
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, text);
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
    await vi.waitFor(async () => {
      await act(async () => undefined);
      const [, ...shown] = container.textContent!;
      expect(shown.join('')).toBe(name ? `${name}Follow` : 'Friends not found');
    });
  }
});
