/*
 * Drives ChatPage through its appear and disappear calls and checks the effects on the outside:
 * status reports to the service, the partner's video balloon, the room rules and the error view.
 * The message view itself is replaced by an empty component, and time is simulated.
 */
import { act } from 'react';
import { Navigation } from 'platform/navigation';
import { sentTo } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { addBalloon } from 'common-components/live/balloons';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { changeChatcamAutoplayMode } from 'zelto-app-base/chat/conversations/infos';
import 'zelto-app-base/chat/slices';
import { openChatcamBalloon } from 'zelto-app-base/live/openers';
import 'zelto-app-base/live/slices';
import { updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_END, CHAT_CAM_STATUS_STREAMING, type StreamStatus } from 'zelto-app-base/model/streams';
import type { ConversationType } from 'zelto-app-base/model/domain';
import { CHAT_PAGE } from 'zelto-app-base/model/screenNames';
import { paths } from 'zelto-app-base/service-client/paths';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { changeTutorialState, TUT_ROOM_WARNING } from 'zelto-app-base/tutorials/state';
import { ChatPage } from './ChatPage';
import { ChatPages } from './ChatPages';

vi.mock('platform/http');
// Returns an empty thunk, so that the real store can dispatch it while the test counts the calls.
vi.mock('zelto-app-base/live/openers', () => ({ openChatcamBalloon: vi.fn(() => () => undefined) }));
vi.mock('./ChatPages', () => ({ ChatPages: vi.fn(() => null) }));

beforeEach(() => {
  // The function returned below runs after each test and brings the real clock back.
  vi.useFakeTimers();
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  return () => vi.useRealTimers();
});

function open(conversationType?: ConversationType) {
  const { container, draw, clear } = newDrawing();
  // React passes null to the ref when the page is removed. The callback then keeps the last
  // instance, so that a test can still use it.
  let screen!: ChatPage;
  draw(
    <ChatPage
      componentId="page"
      conversationId="chat"
      conversationType={conversationType}
      ref={(shown: ChatPage | null) => void (screen = shown ?? screen)}
    />,
  );
  return { container, screen, clear };
}

/**
 * The statuses sent to the service so far, over the whole test; later checks slice off the ones
 * already seen.
 */
const reports = () => sentTo(paths.changeConversationStatus).map(({ status }) => status);
const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

it('reports every half minute that the chat is open, and reports once that it was closed', async () => {
  const { screen, clear } = open();
  act(() => screen.componentDidAppear());
  // happens for example when a modal above it closes
  act(() => screen.componentForceDidAppear());
  await pass(30_000);
  // One report for each of the two appearances and one from the timer after 30 s. If the second
  // appearance left the first timer running, there would be four.
  expect(reports()).toEqual(['active', 'active', 'active']);
  act(() => screen.componentDidDisappear());
  await pass(60_000);
  clear();
  // Neither the minute that has passed nor the removal of the page adds a report after "inactive".
  expect(reports().slice(3)).toEqual(['inactive']);

  const other = open();
  act(() => other.screen.componentDidAppear());
  // Removed without disappearing first: the page still has to report once that it was closed, and
  // stop its timer.
  other.clear();
  await pass(60_000);
  expect(reports().slice(4)).toEqual(['active', 'inactive']);
});

it('hides the chat partner’s video balloon, and shows it again if they are still live', () => {
  const members = ['lan', 'minh'].map((id) => ({ id }));
  store.dispatch(updateConversations([{ id: 'chat', conversationType: 'solo', members }]));
  const dismiss = vi.fn();
  const leave = addBalloon('minh', { componentId: 'balloon', firstPlace: 0, dismiss });
  // One full visit to the chat, with the partner's stream in the given state throughout.
  const visit = (status: StreamStatus) => {
    store.dispatch(updateChatCamStreamInfo({ streamerId: 'minh', status }));
    const { screen, clear } = open();
    act(() => screen.componentDidAppear());
    act(() => screen.componentDidDisappear());
    clear();
  };
  // The balloon is dismissed on entering and opened again on leaving.
  visit(CHAT_CAM_STATUS_STREAMING);
  expect(dismiss).toHaveBeenCalledOnce();
  expect(vi.mocked(openChatcamBalloon).mock.calls).toEqual([[{ streamerId: 'minh', initialPosition: 'bottom' }]]);
  // The balloon is dismissed here too, but a stream that has ended isn't opened again. That makes
  // two dismissals and one opening.
  visit(CHAT_CAM_STATUS_END);
  // the balloon stays if their video doesn't play behind the messages
  store.dispatch(changeChatcamAutoplayMode({ conversationId: 'chat', chatcamAutoplayMode: 'off' }));
  visit(CHAT_CAM_STATUS_STREAMING);
  // The counts are the same as before the third visit, so with autoplay off the balloon was left
  // alone.
  expect([dismiss, openChatcamBalloon].map((call) => vi.mocked(call).mock.calls.length)).toEqual([2, 1]);
  leave();
});

it('shows the rules each time a room opens, until the user has accepted them', async () => {
  const showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue('rules');
  const { screen, clear } = open('room');
  const visit = async () => {
    appearRoute('page', CHAT_PAGE);
    act(() => screen.componentForceDidAppear());
    // Long enough for the delay before the rules to run out.
    await pass(600);
    return showModal.mock.calls.length;
  };
  expect(await visit()).toBe(1);
  // Leaving before the delay is over cancels the rules. The next visit therefore makes the count 2
  // and not 3.
  act(() => screen.componentForceDidAppear());
  act(() => screen.componentDidDisappear());
  await pass(600);
  expect(await visit()).toBe(2);
  store.dispatch(changeTutorialState(TUT_ROOM_WARNING, true));
  // After the rules are accepted, another visit leaves the count at 2.
  expect(await visit()).toBe(2);
  clear();
});

it('can be closed when a part of it crashes', () => {
  // React logs errors that a component catches; this keeps the expected one out of the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  vi.mocked(ChatPages).mockImplementation(() => {
    throw new Error('No room');
  });
  const { container } = open();
  // The error text, followed directly by the label of the close button.
  expect(container.textContent).toBe('Error: No roomĐÓNG');
});
