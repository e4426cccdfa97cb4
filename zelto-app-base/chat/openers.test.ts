/*
 * Runs the chat openers against the real store and a test service, with Navigation.push replaced
 * by a spy whose arguments show which screen would open and on which root. The tests also check
 * the current tab, the unseen count, the logged events and the requests sent. The store and the
 * service are created once and shared by the tests, while the setup before each one resets the tab
 * and reloads the conversation list.
 */
import * as events from 'platform/events';
import { Navigation } from 'platform/navigation';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi, type MockInstance } from 'vitest';
import { CHAT_PAGE, CHAT_THREAD_PAGE, CONVERSATION_PAGE, HOME_PAGE, ROOM_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { releasePresentation } from 'zelto-app-base/navigation/presentation';
import { appearRoute, getCurrentTabIndex, getTabIndex, setCurrentTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { updateConversations } from './actions';
import { getConversationList } from './conversations/operations';
import { selectConversations } from './conversations/selectors';
import { selectMessageThreads } from './messages/selectors';
import { openChat, openChatThread, openRoomMemberList } from './openers';

const service = await startServiceForLan();
const { dispatch, getState } = store;
const GROUP = 'hoi-me-an';

let push: MockInstance<typeof Navigation.push>;
let logged: MockInstance<typeof events.logEvent>;

beforeEach(async () => {
  releasePresentation();
  vi.spyOn(Navigation, 'mergeOptions').mockReturnValue(undefined);
  push = vi.spyOn(Navigation, 'push').mockResolvedValue('');
  logged = vi.spyOn(events, 'logEvent');
  // The order matters: HOME_PAGE comes last, so each test starts on its tab, the index 0 that the
  // last test expects to find unchanged.
  for (const root of [CONVERSATION_PAGE, ROOM_LIST_PAGE, HOME_PAGE]) {
    setCurrentTabIndex(getTabIndex(root));
    appearRoute(root, root);
  }
  await dispatch(getConversationList());
});

// The first two requests carry no type, so openChat looks for it in the loaded list. The third
// brings its own, which takes precedence and leads to the rooms tab.
it.each([
  { conversationId: 'lan-minh', tab: 1, root: CONVERSATION_PAGE },
  { conversationId: GROUP, tab: 1, root: CONVERSATION_PAGE },
  { conversationId: 'unknown-room', conversationType: 'room' as const, tab: 2, root: ROOM_LIST_PAGE },
])('opens $conversationId on its tab and marks its messages as seen', async ({ tab, root, ...request }) => {
  const { conversationId } = request;
  // openChat returns nothing to await, so the promise resolves through its onOpened callback.
  await new Promise<void>((resolve) => dispatch(openChat(request, resolve)));
  const componentId = `${CHAT_PAGE}_${conversationId}`;
  const screen = { id: componentId, name: CHAT_PAGE, passProps: expect.objectContaining({ conversationId }) };
  expect(push).toHaveBeenCalledExactlyOnceWith(root, expect.objectContaining(screen));
  expect(getCurrentTabIndex()).toBe(tab);
  expect(selectMessageThreads(getState()).get(conversationId)?.unseenCount ?? 0).toBe(0);
  expect(logged.mock.calls).toEqual([['open_chat']]);
});

// openChat does not look at the front screen itself, so this covers the check made beneath
// pushScreen, using the same component id that openChat builds.
it('does not open the chat again when it is in front', () => {
  vi.spyOn(Navigation, 'frontId').mockReturnValue(`${CHAT_PAGE}_${GROUP}`);
  dispatch(openChat({ conversationId: GROUP }, () => expect.fail('was opened')));
  expect(push).not.toHaveBeenCalled();
});

// openChat runs twice here, first with the people and then with the id that inviteConversation
// returned. The first pass returns before logging, so the event appears once, under the name
// handed on.
it('finds or creates the conversation with a person, and logs the opening once under the given name', async () => {
  const source = { type: 'room', id: 'phong' } as const;
  await new Promise<void>((resolve) => dispatch(openChat({ userIds: ['tuan'], eventLog: 'open_chat_room', source }, resolve)));
  const { conversationId, conversationType } = push.mock.lastCall![1].passProps as Record<string, string>;
  expect(selectConversations(getState())!.get(conversationId!)!.members.has('tuan')).toBe(true);
  expect(conversationType).toBe('solo');
  expect(push.mock.lastCall![1].passProps).toMatchObject({ source });
  expect(logged.mock.calls).toEqual([['open_chat_room']]);

  // None of these names a target, so each returns early and the count stays at the one push from
  // above.
  dispatch(openChat({ userIds: [] }));
  dispatch(openChat({}));
  dispatch(openChatThread({}));
  expect(push).toHaveBeenCalledTimes(1);
});

// openChat hands both requests to openChatThread before it reaches its own logging, which is why
// no event is expected at the end.
it('opens single topics and reply threads in the colour of the topic, and loads missing data', async () => {
  const asked = service.record(paths.getConversationInfos);
  const topicId = 'chu-de-gop-tien';
  dispatch(openChat({ conversationId: GROUP, topicId }));
  const id = `${CHAT_THREAD_PAGE}_${GROUP}_`;
  const passProps = { conversationId: GROUP, topicId, tintColor: '#42A5F5' };
  expect(push.mock.lastCall).toMatchObject([CONVERSATION_PAGE, { id: id + topicId, name: CHAT_THREAD_PAGE, passProps }]);

  releasePresentation();
  const repliedThreadId = 'tuan-nay-an-gi';
  dispatch(openChat({ conversationId: GROUP, repliedThreadId }));
  expect(push.mock.lastCall).toMatchObject([CONVERSATION_PAGE, { id: id + repliedThreadId, passProps: { repliedThreadId } }]);
  // The openers do not wait for these requests, so the test polls until both have arrived. Their
  // order is left open.
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  expect(asked).toEqual(expect.arrayContaining([{ ids: [topicId] }, { ids: [repliedThreadId] }]));
  expect(logged).not.toHaveBeenCalled();
});

// The count starts at 3 so that the final 0 proves the reset. The parent is named directly instead
// of through showTabOf, so the current tab stays at 0.
it('opens a room beside its member list without changing the current tab', () => {
  dispatch(updateConversations([{ id: 'phong', roomType: 'room', unseenCount: 3 }]));
  dispatch(openRoomMemberList({ roomId: 'phong', conversationType: 'room' }));
  expect(push.mock.lastCall).toMatchObject([ROOM_LIST_PAGE, { id: 'RoomChat_phong', name: CHAT_PAGE }]);
  expect(getCurrentTabIndex()).toBe(0);
  expect(selectMessageThreads(getState()).get('phong')?.unseenCount ?? 0).toBe(0);
});
