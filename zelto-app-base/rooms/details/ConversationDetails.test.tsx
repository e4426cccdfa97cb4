import { act } from 'react';
import { Provider } from 'react-redux';
import { request } from 'platform/http';
import type { ListProps } from 'platform/lists';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { changeConversationStatus, changeTypingStatus, updateConversations } from 'zelto-app-base/chat/actions';
import type { ConversationMember, ConversationWire } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ConversationDetails } from './ConversationDetails';

vi.mock('platform/http');
vi.mock('platform/dialogs', () => ({ alert: vi.fn() }));
// jsdom has no layout, so the real list would draw nothing
vi.mock('platform/lists', async (original) => ({
  ...(await original<typeof import('platform/lists')>()),
  List: ({ data, renderItem, ListHeaderComponent, ListFooterComponent }: ListProps<ConversationMember>) => (
    <>
      {ListHeaderComponent}
      {data.map((item, index) => (
        <div key={item.id}>{renderItem(item, index)}</div>
      ))}
      {ListFooterComponent}
    </>
  ),
}));

const ICON = /^[\ue000-\uffff\u{f0000}-\u{fffff}]$/u;
const PEOPLE = ['lan', 'minh', 'quan', 'hoa'];
/** Each member joined a year after the previous one. */
const members = PEOPLE.map((id, index) => ({ id, joinedTime: `202${index}-01-01T00:00:00.000Z` }));
const pair = members.slice(0, 2);

beforeEach(() => {
  setLanguage('en');
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  store.dispatch(updateContacts(PEOPLE.map((id) => ({ id, name: id }))));
});

type Details = Omit<ConversationWire, 'id' | 'permissions'> & { permissions?: string[] };

let count = 0;

/** Shows a new conversation. */
function open({ permissions = [], ...record }: Details) {
  const id = `conversation-${(count += 1)}`;
  const granted = Object.fromEntries(permissions.map((name) => [name, 'authorized']));
  const noMembers = record.members?.length;
  act(() => void store.dispatch(updateConversations([{ id, noMembers, ...record, permissions: granted }])));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <ConversationDetails id={id} componentId="details" />
    </Provider>,
  );
  const leaves = () => [...container.querySelectorAll<HTMLElement>('*')].filter((each) => !each.childElementCount);
  return {
    id,
    texts: () => leaves().flatMap(({ textContent }) => (textContent && !ICON.test(textContent) ? textContent : [])),
    press: (text: string) =>
      act(() =>
        leaves()
          .find((each) => each.textContent === text)!
          .click(),
      ),
  };
}

it.each<[string, Details, string]>([
  [
    'a private chat',
    { roomType: 'solo', members: pair },
    'minh/View Profile/Set mute/Auto play Chatcam/Always/2 MEMBERS/minh/lan/TOPIC/BLOCK',
  ],
  [
    'a private chat with an unknown person',
    { roomType: 'solo', members: [{ id: 'stranger' }] },
    'View Profile/Set mute/Auto play Chatcam/Always/1 MEMBERS/Vek User/TOPIC',
  ],
  [
    'a group managed by others',
    { roomType: 'group', title: 'Chè', members: pair, managers: { admin: ['minh'] } },
    'Chè/Set mute/Auto play Chatcam/Always/2 MEMBERS/minh/lan/TOPIC',
  ],
  [
    'an own group',
    {
      roomType: 'group',
      members: pair,
      managers: { supervisor: ['lan'] },
      permissions: ['room_profile_edit', 'room_member_add', 'room_topic_create'],
    },
    'EDIT/Chat Group/Set mute/Auto play Chatcam/Always/2 MEMBERS/Add member/minh/lan/TOPIC/Create topic/DISMISS GROUP',
  ],
  [
    'a room',
    {
      roomType: 'room',
      members,
      managers: { admin: ['lan'], mod: ['lan', 'minh'] },
      permissions: ['room_member_add', 'room_topic_create'],
    },
    'Chat room/Auto play Chatcam/Always/4 MEMBERS/lan/Admin/minh/Mod/hoa/View all/DISMISS GROUP',
  ],
  ['a mention', { roomType: 'mentionroom', members: pair, noMembers: 9 }, '2 MEMBERS/minh/lan'],
  ['a deleted conversation', { roomType: 'solo', members: pair, status: 'deleted' }, 'Conversation was deleted'],
])('shows the right details for %s', (_kind, record, texts) => {
  expect(open(record).texts().join('/')).toBe(texts);
});

it('lists all members on request, with what they are doing', () => {
  const { id, texts, press } = open({ roomType: 'group', members });
  expect(texts()).not.toContain('lan');
  press('View all');
  const rows = () => texts().slice(texts().indexOf('4 MEMBERS') + 1, -1);
  expect(rows()).toEqual(['hoa', 'quan', 'minh', 'lan']);
  act(() => {
    for (const userId of ['hoa', 'quan']) store.dispatch(changeTypingStatus(id, { userId, typing: 'typing' }));
    for (const userId of ['hoa', 'minh']) store.dispatch(changeConversationStatus(id, { userId, status: 'active' }));
  });
  expect(rows()).toEqual(['hoa', 'is typing', 'quan', 'minh', 'is seeing', 'lan']);
});

it('shows a new name of the group before the service has answered, and the old one if it refuses', async () => {
  let refuse = () => {};
  vi.mocked(request).mockReturnValue(new Promise((_resolve, reject) => (refuse = () => reject(new Error('Refused')))));
  const { texts, press } = open({ roomType: 'group', title: 'Chè', permissions: ['room_profile_edit'] });
  press('Chè');
  await act(async () => {});
  const field = document.querySelector('input')!;
  act(() => {
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, 'Chè bưởi');
    field.dispatchEvent(new Event('input', { bubbles: true }));
  });
  act(() => [...document.querySelectorAll<HTMLElement>('[role=button]')].at(-1)!.click());
  expect(texts()).toContain('Chè bưởi');
  await act(async () => refuse());
  expect(texts()).toContain('Chè');
});
