/*
 * Checks which screen, balloon or dialog appears when the user, lan, opens a stream or goes live.
 * The store is real and talks to a test service, while dialogs, publishing and navigation are
 * replaced, so results are read from the recorded calls. The openers remember the last opening
 * outside the store, so the clock moves on before each test.
 */
import { alert } from 'platform/dialogs';
import { Navigation } from 'platform/navigation';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, type MockInstance, test, vi } from 'vitest';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { getText } from 'zelto-app-base/chat/pickers/asking';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { CHATCAM_BALLOON, HOME_PAGE, LIVECAM_PAGE } from 'zelto-app-base/model/screenNames';
import { CHAT_CAM_TYPE_SUBCRIBERS, type ChatCamPrivacyScope } from 'zelto-app-base/model/streams';
import { releasePresentation } from 'zelto-app-base/navigation/presentation';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { paths } from 'zelto-app-base/service-client/paths';
import { prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';
import { openChatcamBalloon, openLivecamPlayer, openLivecamRecorder, startChatcam } from './openers';
import { addToChatcamWhitelist } from './privacy/operations';
import type { PublishOptions } from './publishing/connection';
import { enterLivecamScreen, leaveLivecamScreen } from './screens/livecamScreen';
import { selectChatCamPrivacy, selectChatCamStreamMap } from './selectors';
import { reset, updateChatCamStreamInfo } from './state';

vi.mock('platform/dialogs');
vi.mock('zelto-app-base/chat/pickers/asking');
// Going live succeeds at once, without a camera or gateway, and leaves no camera in the store.
// These are plain functions, so resetting the mocks in beforeEach doesn't affect them.
vi.mock('./publishing/operations', () => ({
  preparePublishStream:
    ({ resolve }: PublishOptions) =>
    async () =>
      resolve?.({ streamerId: 'lan' }),
}));

const service = await startServiceForLan();
const { dispatch, getState } = store;

let showModal: MockInstance<typeof Navigation.showModal>;
let showOverlay: MockInstance<typeof Navigation.showOverlay>;
let dismissModal: MockInstance<typeof Navigation.dismissModal>;
/**
 * Lists what was opened since the test began, including screens that were dismissed later. A
 * screen is shown either inside a stack or by itself.
 */
const screens = () => showModal.mock.calls.flat().map((shown) => ('stack' in shown ? shown.stack[0] : shown));
const balloons = () => showOverlay.mock.calls.flat();

/**
 * The replaced showModal brings up no screen, so the home page is reported as visible by hand.
 */
function showHome(): void {
  releasePresentation();
  appearRoute(HOME_PAGE, HOME_PAGE);
}

/**
 * Kept outside beforeEach so that it grows from test to test.
 */
let now = Date.now();

beforeEach(() => {
  // This also removes prepared results, so the navigation spies have to be set up after it.
  vi.resetAllMocks();
  showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue('');
  showOverlay = vi.spyOn(Navigation, 'showOverlay').mockResolvedValue('');
  dismissModal = vi.spyOn(Navigation, 'dismissModal').mockResolvedValue('');
  showHome();
  dispatch(reset());
  // more than the time in which a second touch is ignored
  now += TIME_HOUR;
  // Only Date stands still. Timers must keep running, because vi.waitFor and the delayed opening
  // of a second livecam depend on them.
  vi.useFakeTimers({ toFake: ['Date'], now });
  // Vitest calls the returned function after the test.
  return () => vi.useRealTimers();
});

/**
 * Makes another person live by calling the service with that person's token, bypassing the store.
 * The stream is prepared before it is started.
 */
async function goLive(streamerId: string, scopes: string[], passcode?: string) {
  const token = `${streamerId}.test`;
  await prepareStream(token, { streamMode: 'livestream' });
  await startStream(token, { streamMode: 'livestream', scopes, passcode });
}

const { sendChatcamRequest, chatCamPasscodeFail } = commonAlertStrings;

// A row without 'says' expects no dialog. In the row with a passcode scope but nothing typed,
// neither a screen nor a dialog may appear. In the last row, minh doesn't go live at all.
it.each([
  { scopes: ['anyone'], isOpen: true },
  { scopes: ['friend'], isOpen: true },
  { scopes: [], says: sendChatcamRequest },
  { scopes: ['passcode'], typed: '2468', isOpen: true },
  { scopes: ['passcode'], typed: '1357', says: chatCamPasscodeFail },
  { scopes: ['passcode'] },
  { scopes: undefined, says: { title: commonLabels.inform } },
])('a viewer allowed by $scopes with passcode $typed sees the stream: $isOpen', async ({ scopes, typed, says, isOpen }) => {
  // A rejected promise stands for a user who closes the question without an answer.
  vi.mocked(getText).mockImplementation(() => (typed ? Promise.resolve(typed) : Promise.reject()));
  if (scopes) await goLive('minh', scopes, '2468');
  await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
  expect(screens().map((screen) => screen?.id)).toEqual(isOpen ? [`${LIVECAM_PAGE}:minh`] : []);
  // Without a dialog both titles are undefined, so this also proves that nothing was said.
  const { title } = vi.mocked(alert).mock.calls[0]?.[0] ?? {};
  expect(title).toBe(says?.title);
});

test('the passcode is asked for once, and again after it was changed', async () => {
  await goLive('minh', ['passcode'], '2468');
  vi.mocked(getText).mockResolvedValue('2468');
  await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
  // Five seconds exceed the 2000 ms in which a repeated touch is ignored. The new time is stored
  // so that the next test starts later still.
  now = vi
    .setSystemTime(now + 5000)
    .getMockedSystemTime()!
    .getTime();
  await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
  expect(getText).toHaveBeenCalledOnce();
  // The accepted passcode is kept in the store, which is why the second opening didn't have to
  // ask.
  expect(selectChatCamStreamMap(getState()).get('minh')).toMatchObject({ passcode: '2468', subscribeMode: 'anyone' });
});

test('a user without access can ask for it', async () => {
  await goLive('minh', ['request']);
  await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
  // Recording starts after the opening, so only the request sent by the button is counted.
  const asked = service.record(paths.requestChatcam);
  vi.mocked(alert).mock.calls[0]![0].buttons![1]!.onPress!();
  await vi.waitFor(() => expect(asked).toEqual([{ id: 'minh' }]));
  service.fault({ path: paths.requestChatcam, status: 503 });
  // Pressing the same button again now meets a failing service, which must lead to a second
  // dialog.
  vi.mocked(alert).mock.calls[0]![0].buttons![1]!.onPress!();
  await vi.waitFor(() => expect(alert).toHaveBeenLastCalledWith(expect.objectContaining({ message: sentences.notDone })));
});

test('a second touch opens nothing, even after the clock was set back', async () => {
  await goLive('minh', ['anyone']);
  const open = async () => {
    // Returning to the home page leaves the recent touch as the reason for opening nothing.
    showHome();
    await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
    return screens().length;
  };
  // The clock stands still, so no time passes between the two touches, and the total stays at 1.
  expect([await open(), await open()]).toEqual([1, 1]);
  // Screens and balloons share the time of the last opening, so a balloon is held back as well.
  await dispatch(openChatcamBalloon({ streamerId: 'minh' }));
  expect(balloons()).toEqual([]);
  // The last opening now lies an hour ahead. A plain difference would be negative, hence below
  // 2000 ms, and touches would be ignored until the clock caught up.
  vi.setSystemTime(now - TIME_HOUR);
  expect(await open()).toBe(2);
});

test('opening another livecam moves the current one into a balloon', async () => {
  await goLive('minh', ['anyone']);
  await goLive('bao', ['anyone']);
  const watched = {
    componentId: 'watched',
    streamerId: 'bao',
    streamType: CHAT_CAM_TYPE_SUBCRIBERS,
    streamMode: 'livestream',
  } as const;
  // Registers the screen as the one on display, which the replaced navigation can't do.
  enterLivecamScreen({ props: watched });
  // This livecam is already on screen, so nothing happens. The time of the last opening isn't
  // touched either, or the next call would count as a repeated touch.
  await dispatch(openLivecamPlayer({ streamerId: 'bao' }));
  expect(balloons()).toEqual([]);

  await dispatch(openLivecamPlayer({ streamerId: 'minh' }));
  await vi.waitFor(() => expect(dismissModal).toHaveBeenCalledWith('watched', undefined));
  expect(balloons()).toMatchObject([{ name: CHATCAM_BALLOON, passProps: { streamerId: 'bao', initialPosition: 'bottom' } }]);
  // The new screen opens 600 ms after the old one made way, so it has to be waited for.
  await vi.waitFor(() => expect(screens()).toMatchObject([{ id: `${LIVECAM_PAGE}:minh` }]));
  // The openers look up the screen on display without the store, so it must be removed here for
  // later tests.
  leaveLivecamScreen({ props: watched });
});

describe('going live', () => {
  const members = [{ id: 'lan' }, { id: 'minh' }, { id: 'hoa' }];
  const NOBODY: string[] = [];
  type Case = { name: string; request: Parameters<typeof startChatcam>[0]; scopes: ChatCamPrivacyScope[]; invited: string[] };

  // A group invites its other members, without lan herself. A chat with no known members invites
  // nobody, and 'an' from the earlier whitelist is dropped. The remaining cases keep 'an', and the
  // last one keeps the earlier scopes too.
  it.each<Case>([
    {
      name: 'in a group',
      request: { source: { conversationId: 'group' } },
      scopes: ['whitelist', 'request'],
      invited: ['minh', 'hoa'],
    },
    {
      name: 'in a chat that is not loaded yet',
      request: { source: { conversationId: 'empty' } },
      scopes: ['whitelist', 'request'],
      invited: NOBODY,
    },
    { name: 'in a room', request: { source: { conversationId: 'room' } }, scopes: ['anyone'], invited: ['an'] },
    { name: 'for friends', request: { scopes: ['friend', 'connect'] }, scopes: ['friend', 'connect'], invited: ['an'] },
    { name: 'from elsewhere', request: {}, scopes: ['whitelist'], invited: ['an'] },
  ])('$name allows $scopes and $invited', async ({ request, scopes, invited }) => {
    dispatch(
      updateConversations([
        { id: 'group', conversationType: 'group', members },
        { id: 'empty', conversationType: 'solo' },
        { id: 'room', conversationType: 'room', members },
      ]),
    );
    // Gives the user earlier settings, so that each case shows what it replaces and what it keeps.
    // The replaced publishing leaves no camera in the store, so the second start isn't refused as
    // busy.
    await dispatch(startChatcam({ scopes: ['whitelist'] }));
    await dispatch(addToChatcamWhitelist(['an'], true));

    await dispatch(startChatcam(request));
    const privacy = selectChatCamPrivacy(getState())!;
    // The order of scopes has no meaning, so both lists are sorted.
    expect(privacy.scopes.toArray().sort()).toEqual([...scopes].sort());
    expect(privacy.whiteList.toArray()).toEqual(invited);
  });

  // The status is READY throughout, so mode and alive decide. A livecam that isn't alive makes
  // room, a live one doesn't, and a chatcam blocks another as soon as it is being prepared.
  it.each([
    ['starts a chatcam', 'instead of a livecam that is only prepared', { streamMode: 'livestream', alive: false }, 1],
    ['starts no chatcam', 'during a livecam', { streamMode: 'livestream', alive: true }, 0],
    ['starts no chatcam', 'while one is starting', { streamMode: 'chatcam', alive: false }, 0],
  ] as const)('%s %s', async (_, __, camera, count) => {
    const own = { streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', status: 'CHAT_CAM_STATUS_READY' } as const;
    dispatch(updateChatCamStreamInfo({ ...own, ...camera }));
    await dispatch(startChatcam());
    await vi.waitFor(() => expect(balloons()).toHaveLength(count));
  });

  it('shows the user’s own camera at once, even right after another touch', async () => {
    await dispatch(openLivecamRecorder({ source: { conversationId: 'group' } }));
    expect(screens()).toMatchObject([
      { id: `${LIVECAM_PAGE}:lan`, passProps: { streamType: 'CHAT_CAM_TYPE_PUBLISHERS', source: { conversationId: 'group' } } },
    ]);
    // No time has passed since the recorder opened, but the limit on repeated touches applies only
    // to watched streams.
    await dispatch(startChatcam());
    // The balloon is opened from the resolve callback, which startChatcam doesn't wait for.
    await vi.waitFor(() => expect(balloons()).toMatchObject([{ passProps: { streamerId: 'lan', initialPosition: 'top' } }]));
  });

  it('stops when the service can’t be told who may watch', async () => {
    const own = { streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', status: 'CHAT_CAM_STATUS_STREAMING' } as const;
    dispatch(updateChatCamStreamInfo(own));
    // The audience can't be set, so openLivecamRecorder returns before it reaches the screen.
    service.fault({ path: paths.updateChatcamPrivacy, status: 500 });
    await dispatch(openLivecamRecorder({ scopes: ['request'] }));
    expect(screens()).toEqual([]);
  });

  it('ends the stream when the user’s own camera can’t be shown', async () => {
    const status = 'CHAT_CAM_STATUS_STREAMING';
    dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', status }));
    // Replaces the success prepared in beforeEach. A failed balloon closes the user's own stream,
    // because nobody should be live without seeing it.
    showOverlay.mockRejectedValue(new Error('out of reach'));
    await dispatch(openChatcamBalloon({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS' }));
    expect(selectChatCamStreamMap(getState()).get('lan')).toMatchObject({ alive: false });
  });
});
