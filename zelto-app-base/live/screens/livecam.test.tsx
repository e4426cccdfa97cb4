import { act, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { changeUnseenCount, updateConversations } from 'zelto-app-base/chat/actions';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import 'zelto-app-base/chat/slices';
import { closeCamStream } from 'zelto-app-base/live/lifecycle';
import { alertMergeStream } from 'zelto-app-base/live/party';
import { setPublishStreamAudio } from 'zelto-app-base/live/publishing/operations';
import 'zelto-app-base/live/slices';
import { reset, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STATUS_ERROR,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamStatus,
} from 'zelto-app-base/model/streams';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { StoreAction } from 'zelto-app-base/store/types';
import { setLanguage } from 'zelto-app-base/strings/language';
import { LivecamPublisherControls } from './LivecamPublisherControls';
import type { LivecamPageProps } from './livecamScreen';
import { LivecamView } from './LivecamView';
import { LivecamViewerControls } from './LivecamViewerControls';

// Vitest moves these calls above the imports, so the components already get the mocks when they
// load. Without a factory, the exported functions become mocks that return undefined.
vi.mock('platform/dialogs');
vi.mock('zelto-app-base/live/lifecycle');
vi.mock('zelto-app-base/live/party');
vi.mock('zelto-app-base/live/publishing/operations');
// The fixed text tells the tests whether the chat page is showing.
vi.mock('zelto-app-base/chat/screens/ChatView', () => ({ ChatView: () => 'Room chat' }));
// Puts the id into the text, so a test can tell whose camera is drawn.
vi.mock('common-components/live/ChatCamViewer', () => ({ ChatCamViewer: ({ id }: { id: string }) => `Camera of ${id}` }));
vi.mock('common-components/live/PinnedChatCamStrip', () => ({ PinnedChatCamStrip: () => null }));
// Draws only the current page, plus a button for each page that reports a swipe to it. The real
// index handling of `LivecamView` is thereby still tested.
vi.mock('platform/pager', () => ({
  Pager({
    routes,
    index,
    renderPage,
    onIndexChange,
  }: { routes: object[]; index: number } & Record<string, (value: unknown) => ReactNode>) {
    return (
      <div>
        {renderPage!(routes[index])}
        {routes.map((_, page) => (
          <button key={page} type="button" aria-label={`Swipe to ${page}`} onClick={() => onIndexChange!(page)} />
        ))}
      </div>
    );
  },
}));

/**
 * `act` applies the resulting renders before the next line of a test reads the page.
 */
const dispatch = (action: StoreAction) => act(() => void store.dispatch(action));
/**
 * Describes a livecam on air unless told otherwise: fields in `stream` override the defaults, as
 * they are spread last.
 */
const changeStream = (stream: StreamChange) =>
  dispatch(updateChatCamStreamInfo({ streamMode: 'livestream', status: CHAT_CAM_STATUS_STREAMING, ...stream }));
const permit = (permission: string, status = 'authorized') =>
  dispatch(updateGlobalPermissions({ permissions: [{ permission, status }] }));

beforeEach(() => {
  vi.clearAllMocks();
  setLanguage('en');
  // Mocked action creators must return something that the store can dispatch, hence the functions
  // that do nothing. A bare mock would return undefined, which the store rejects.
  vi.mocked(closeCamStream).mockReturnValue(async () => undefined);
  for (const operation of [alertMergeStream, setPublishStreamAudio]) vi.mocked(operation).mockReturnValue(() => undefined);
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  dispatch(reset());
  // Both rooms count as attended, so the chat page exists as soon as a stream is live.
  for (const id of ['lan', 'minh'])
    dispatch(updateConversations([{ id, conversationType: 'userroom', attending: true, attachments: [] }]));
});

/**
 * Looks the buttons up anew on each call, so results stay right after a render. A name must match
 * the whole label or the whole text, apart from upper and lower case. Pressing a name that isn't
 * there throws and fails the test.
 */
function open(element: ReactNode) {
  const { container, draw } = newDrawing();
  draw(<Provider store={store}>{element}</Provider>);
  const buttons = () => [...container.querySelectorAll('[aria-label], [data-touchable]')];
  const find = (name: string) =>
    buttons().find((each) =>
      [each.getAttribute('aria-label'), each.textContent].some((text) => text?.toLowerCase() === name.toLowerCase()),
    );
  return {
    text: () => container.textContent,
    has: (name: string) => Boolean(find(name)),
    press: (name: string) => act(() => (find(name) as HTMLElement).click()),
  };
}

describe('the screen', () => {
  const unseenCount = () => selectMessageThreads(store.getState()).get('minh')?.unseenCount;

  function watch(screen: Partial<LivecamPageProps> = {}) {
    const props = { streamerId: 'minh', streamType: CHAT_CAM_TYPE_SUBCRIBERS, streamMode: 'livestream', ...screen } as const;
    return open(<LivecamView {...props} componentId="livecam" active />);
  }

  it('marks the messages as read only when the user leaves them', () => {
    changeStream({ streamerId: 'minh' });
    const { text, press } = watch();
    dispatch(changeUnseenCount({ conversationId: 'minh', unseenCount: 3 }));
    // The controls are already showing, so this swipe changes nothing and the count stays at 3.
    press('Swipe to 0');
    press('Message');
    expect([text(), unseenCount()]).toEqual([expect.stringContaining('Room chat'), 3]);
    press('Swipe to 0');
    expect(unseenCount()).toBe(0);

    // Here the chat is closed by the end of the stream and not by the user. The index falls back
    // to the controls, the count of 2 survives, and the chat stays closed when the stream returns.
    press('Message');
    dispatch(changeUnseenCount({ conversationId: 'minh', unseenCount: 2 }));
    changeStream({ streamerId: 'minh', status: CHAT_CAM_STATUS_END });
    changeStream({ streamerId: 'minh' });
    expect([text(), unseenCount()]).toEqual([expect.not.stringContaining('Room chat'), 2]);
  });

  // Both cases ask for page 1. With a live stream it exists from the first render; otherwise the
  // index falls to 0 and stays there, even though the stream goes live afterwards.
  it.each<[string, StreamStatus, boolean]>([
    ['the messages that it was opened for', CHAT_CAM_STATUS_STREAMING, true],
    ['the controls if there are no messages yet', CHAT_CAM_STATUS_INITIALIZING, false],
  ])('opens with %s', (_, status, isChat) => {
    changeStream({ streamerId: 'minh', status });
    const { text } = watch({ initTabIndex: 1 });
    changeStream({ streamerId: 'minh' });
    expect(text()!.includes('Room chat')).toBe(isChat);
  });

  // An empty pin has no `order` and so is the main one. The streamer's camera must be drawn in
  // each case, because the guest only comes on top of it.
  it.each([
    ['the main camera of the room, on top of the streamer’s', {}, true, true],
    ['no main camera that is turned off', {}, false, false],
    ['no camera that is pinned beside the main one', { order: 1 }, true, false],
  ])('shows %s', (_, pin, alive, isShown) => {
    changeStream({ streamerId: 'minh' });
    changeStream({ streamerId: 'hoa', alive });
    dispatch(updateConversations([{ id: 'minh', attachments: [{ type: 'chatcam', streamerId: 'hoa', ...pin }] }]));
    const { text } = watch();
    expect([text()!.includes('Camera of minh'), text()!.includes('Camera of hoa')]).toEqual([true, isShown]);
  });

  it('asks for confirmation before it ends the user’s stream', () => {
    changeStream({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS });
    const { press } = watch({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS });
    press('Close');
    expect(closeCamStream).not.toHaveBeenCalled();
    // The mocked alert shows nothing, so the handler of its button is called by hand. The text
    // `Yes` depends on the language set in `beforeEach`.
    vi.mocked(alert).mock.calls[0]![0].buttons!.find(({ text }) => text === 'Yes')!.onPress!();
    expect(closeCamStream).toHaveBeenCalledOnce();
  });
});

describe('the controls of the streamer', () => {
  const show = (stream: StreamChange) => {
    changeStream({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS, ...stream });
    return open(<LivecamPublisherControls streamerId="lan" streamMode="livestream" />);
  };

  // `filter` keeps the order of the names tested below, so the expected lists must follow that
  // order and not the layout on the screen.
  it.each<[StreamStatus, string[]]>([
    [CHAT_CAM_STATUS_INITIALIZING, []],
    [CHAT_CAM_STATUS_READY, ['Start Livecam', 'Switch camera']],
    [CHAT_CAM_STATUS_STREAMING, ['Switch camera', 'Finish']],
    [CHAT_CAM_STATUS_ERROR, ['Retry']],
  ])('match the status %s', (status, shown) => {
    const { has } = show({ status });
    expect(['Start Livecam', 'Switch camera', 'Finish', 'Retry'].filter(has)).toEqual(shown);
  });

  // Without the permission the button offers to unmute, and pressing it must not reach the
  // operation that switches the sound.
  it.each([
    ['authorized', 'Mute microphone', 1],
    ['denied', 'Unmute microphone', 0],
  ])('with "%s" sound offer "%s"', (status, label, calls) => {
    permit('stream_audio_publish', status);
    show({}).press(label);
    expect(setPublishStreamAudio).toHaveBeenCalledTimes(calls);
  });
});

describe('the controls of a viewer', () => {
  // The accessibility label of the join button, which has only icons and no text to search for.
  const JOIN = 'Livecam party';
  const show = () => open(<LivecamViewerControls streamerId="minh" streamMode="livestream" />);

  it.each<[string, { isAllowed?: boolean; contact?: object; own?: StreamChange; offered: string[] }]>([
    ['offer to join the party of a stranger', { offered: [JOIN] }],
    ['offer to join the party of a friend', { contact: { isFriend: true }, offered: [JOIN] }],
    [
      'do not offer to join the party of a contact who is not a friend',
      { contact: { isFriend: false, connect: false }, offered: [] },
    ],
    ['offer nothing to users who may not broadcast', { isAllowed: false, offered: [] }],
    ['offer to stop the user’s camera', { own: {}, offered: ['Finish'] }],
    ['offer to join the party while a chatcam is on', { own: { streamMode: 'chatcam' }, offered: [JOIN] }],
  ])('%s', (_, { isAllowed = true, contact, own, offered }) => {
    permit('stream_video_publish', isAllowed ? 'authorized' : 'denied');
    changeStream({ streamerId: 'minh' });
    dispatch(updateContacts([{ id: 'minh', isFriend: true, ...contact }]));
    // An empty `own` gives the user a livecam on air, so finishing replaces joining. With the mode
    // `chatcam` the camera is on too, but joining stays on offer.
    if (own) changeStream({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS, ...own });
    expect([JOIN, 'Finish'].filter(show().has)).toEqual(offered);
  });

  it('still let the user stop their camera after the party has ended', () => {
    changeStream({ streamerId: 'minh', status: CHAT_CAM_STATUS_END });
    changeStream({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS });
    const { has } = show();
    // The streamer's sound and messages are gone, while the user's own camera still runs and needs
    // its button.
    expect(['Finish', 'Message', 'Mute'].filter(has)).toEqual(['Finish']);
  });

  it('ask only once, even after several presses', () => {
    // Only the date is faked, which is what the press guard goes by here; timers keep running
    // normally.
    vi.useFakeTimers({ toFake: ['Date'] });
    permit('stream_video_publish');
    changeStream({ streamerId: 'minh' });
    const { press } = show();
    // The pauses add up to presses at 0, 2999 and 3000 ms. The second is too early and the third
    // is just late enough, which makes two calls.
    for (const pause of [0, 2999, 1]) {
      vi.setSystemTime(Date.now() + pause);
      press(JOIN);
    }
    expect(alertMergeStream).toHaveBeenCalledTimes(2);
    vi.useRealTimers();
  });
});
