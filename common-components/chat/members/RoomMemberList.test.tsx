/*
 * Tests the member list of a room against the real store, with the platform list replaced by a
 * plain one. The replacement keeps its latest props in a shared variable, from which the tests
 * read the order of the rows and call the scroll and refresh handlers directly. open signs a user
 * in, fills the room and draws it, so the same room can be seen as a normal member or as a
 * manager.
 */
import { act } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import type { ListProps } from 'platform/lists';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { addMembers, removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import type { ConversationMember } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { RoomMemberList } from './RoomMemberList';

let list: ListProps<ConversationMember>;

// jsdom has no layout, so the real list would draw nothing
vi.mock('platform/lists', () => ({
  List(props: ListProps<ConversationMember>) {
    list = props;
    return props.data.map((item, index) => <article key={item.id}>{props.renderItem(item, index)}</article>);
  },
}));
vi.mock('common-components/sound/SoundPlayer', () => ({ SoundPlayer: { playPullDown: vi.fn(), playRefresh: vi.fn() } }));

const offered = {
  openChat: vi.fn(() => () => undefined),
  getRoomMembers: vi.fn((_request: object) => () => Promise.resolve()),
  showRoomAdminOptions: vi.fn(() => () => undefined),
  // Rows ask for profiles when they mount, so this has to exist although no test looks at its
  // calls.
  getUserProfiles: () => () => Promise.resolve(),
};
const MEMBERS = ['lan', 'minh', 'quan', 'hoa', 'son'];
const members = MEMBERS.map((id) => ({ id }));

beforeEach(() => {
  // Drops the recorded calls but keeps the implementations, so the mocks can be shared by the
  // tests.
  vi.clearAllMocks();
  setLanguage('en');
  setReduxContext(offered as never, store);
  store.dispatch(updateContacts(MEMBERS.map((id) => ({ id, name: id }))));
});

function open(userId: string, reloadKey = 1) {
  // The managers come last in MEMBERS, so the order on screen has to differ from the stored one.
  const managers = { admin: ['quan'], mod: ['hoa'], supervisor: ['son'] };
  act(() => {
    store.dispatch(openSession({ token: `${userId}.test`, userId }, false));
    store.dispatch(updateConversations([{ id: 'lobby', roomType: 'room', members, managers }]));
  });
  const { container, draw } = newDrawing();
  const redraw = (key: number) =>
    draw(
      <Provider store={store}>
        <RoomMemberList roomId="lobby" reloadKey={key} ListEmptyComponent={() => <Text>Nobody</Text>} />
      </Provider>,
    );
  redraw(reloadKey);
  const rows = () => [...container.querySelectorAll('article')];
  return {
    container,
    redraw,
    ids: () => list.data.map(({ id }) => id),
    // The first button of a row is the frame around the member, which comes before the badge and
    // the menu.
    press: (place: number) => act(() => rows()[place]!.querySelector<HTMLElement>('[role=button]')!.click()),
    menus: () => container.querySelectorAll('[aria-label=Options]').length,
  };
}

/**
 * The component reads just the offset; the other numbers only complete the event.
 */
const scrollTo = (offset: number) => act(() => list.onScroll!({ offset, topInset: 0, contentLength: 900, viewLength: 500 }));

it('lists managers first, and opens a chat with any other member', () => {
  const { ids, press, menus } = open('lan');
  // Admin and moderator move up, the others keep the stored order. son is a supervisor and isn't
  // moved, although that role gets the menus checked below.
  expect(ids()).toEqual(['quan', 'hoa', 'lan', 'minh', 'son']);
  press(2);
  expect(offered.openChat).not.toHaveBeenCalled();
  press(0);
  const source = { type: 'room', id: 'lobby' };
  expect(offered.openChat.mock.calls).toEqual([[{ userIds: ['quan'], eventLog: 'open_chat_room', source }]]);
  expect(menus()).toBe(0);
  for (const manager of ['quan', 'hoa', 'son']) expect(open(manager).menus()).toBe(5);
});

it('keeps the rows in place after the user has scrolled down', () => {
  const { container, ids } = open('lan');
  const leave = (id: string) => act(() => void store.dispatch(removeMembers({ id: 'lobby', memberIds: [id] })));
  // One less than the row height of 92 still counts as the top, so the removal shows at once.
  scrollTo(91);
  leave('minh');
  expect(ids()).toEqual(['quan', 'hoa', 'lan', 'son']);
  // From 92 on the rows are held: son stays and huy is missing until the offset is back at 0.
  scrollTo(92);
  leave('son');
  act(() => void store.dispatch(addMembers({ id: 'lobby', members: [{ id: 'huy' }] })));
  expect(ids()).toEqual(['quan', 'hoa', 'lan', 'son']);
  scrollTo(0);
  expect(ids()).toEqual(['quan', 'hoa', 'lan', 'huy']);
  // ids() is read once, before the first removal, so the loop goes over all four members.
  for (const id of ids()) leave(id);
  expect(container.textContent).toBe('Nobody');
});

it('reloads the members after pulling down and when the key changes', async () => {
  const { redraw } = open('lan');
  expect(offered.getRoomMembers).not.toHaveBeenCalled();
  act(() => list.onRefresh!());
  expect(list.refreshing).toBe(true);
  await act(async () => undefined);
  expect(list.refreshing).toBe(false);
  redraw(2);
  // The first call came from pulling down, so the slice leaves the one that the new key caused.
  expect(offered.getRoomMembers.mock.calls.slice(1)).toEqual([[{ roomId: 'lobby' }]]);
});
