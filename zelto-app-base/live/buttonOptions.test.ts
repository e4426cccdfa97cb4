/*
 * Runs both stream buttons against the real store, with dialogs, device permission requests and
 * openers replaced by mocks. Each test starts signed in, with the live state reset and all
 * permissions granted, and then changes what it is about. The assertions count calls of the
 * openers or read the alert messages, since the buttons themselves return nothing.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type ActionSheet, actionSheet, alert } from 'platform/dialogs';
import { requestDevicePermissions } from 'zelto-app-base/permissions/openers';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { showChatcamButtonOptions, showLivecamButtonOptions } from './buttonOptions';
import { openChatcamRequestList, openLivecamRecorder, startChatcam } from './openers';
import './slices';
import { addChatcamRequest, addStreams, reset, type StreamChange, updateChatCamStreamInfo } from './state';

vi.mock('platform/dialogs');
vi.mock('zelto-app-base/permissions/openers');
vi.mock('./openers');

const { dispatch } = store;
const START = { scopes: ['anyone'] } as const;

const allow = (status: string) =>
  dispatch(
    updateGlobalPermissions({
      permissions: ['stream_chatcam_publish', 'stream_video_publish'].map((permission) => ({ permission, status })),
    }),
  );

let sheet: ActionSheet | undefined;
/** Index of the option that the user picks. */
let choice: number | undefined;

beforeEach(() => {
  // This also drops the return values set below, so each test needs them again.
  vi.resetAllMocks();
  setLanguage('en');
  [sheet, choice] = [undefined, undefined];
  // Keeps what was shown for the assertions and answers with the index in choice; undefined picks
  // nothing.
  vi.mocked(actionSheet).mockImplementation(async (shown) => {
    sheet = shown;
    return choice;
  });
  // The buttons dispatch what an opener returns, so these mocks must return a function for the
  // store to run.
  for (const opener of [startChatcam, openLivecamRecorder]) vi.mocked(opener).mockReturnValue(async () => undefined);
  vi.mocked(openChatcamRequestList).mockReturnValue(() => true);
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  dispatch(reset());
  dispatch(changePermissions({ camera: 'authorized', microphone: 'authorized', location: 'authorized' }));
  allow('authorized');
});

/**
 * The given fields come last and can replace the defaults, which describe the user's own camera.
 */
const haveStream = (stream: StreamChange) =>
  dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', ...stream }));
const told = () => vi.mocked(alert).mock.calls.map(([{ message }]) => message);

it('asks for device permissions first, and stops if they are denied', async () => {
  // One missing permission is enough to ask, though microphone and location are still authorized.
  dispatch(changePermissions({ camera: 'undetermined' }));
  vi.mocked(requestDevicePermissions).mockReturnValue(async () => false);
  await dispatch(showChatcamButtonOptions(START));
  await dispatch(showLivecamButtonOptions(START));
  expect([requestDevicePermissions, actionSheet, openLivecamRecorder].map((call) => vi.mocked(call).mock.calls.length)).toEqual([
    2, 0, 0,
  ]);
});

it('starts the chosen stream if the account is allowed to', async () => {
  choice = 0;
  await dispatch(showChatcamButtonOptions(START));
  // The button doesn't await showOptions, so the pick may take effect after its promise has
  // resolved.
  await vi.waitFor(() => expect(startChatcam).toHaveBeenCalledExactlyOnceWith(START));
  expect(sheet).toMatchObject({ labels: ['Chatcam - Video chat', 'Livecam - Broadcast', 'Close'], destructiveButtonIndex: 1 });
  choice = 1;
  await dispatch(showChatcamButtonOptions(START));
  await vi.waitFor(() => expect(openLivecamRecorder).toHaveBeenCalledExactlyOnceWith(START));

  // From here the account may not publish. The sheet still opens and the refusal comes only after
  // a choice; the livecam button has no sheet and refuses at once.
  allow('denied');
  choice = 0;
  await dispatch(showChatcamButtonOptions(START));
  await vi.waitFor(() => expect(told()).toEqual(['Your account is not allowed to use Chatcam']));
  await dispatch(showLivecamButtonOptions(START));
  expect(told()[1]).toBe('Your account is not allowed to use Livecam');
  // This is still the one call each from before the permission was denied.
  expect([startChatcam, openLivecamRecorder].map((call) => vi.mocked(call).mock.calls.length)).toEqual([1, 1]);
});

it('can start a stream while the user’s other phone has one', async () => {
  // The entry says that the user is live, but not that this phone is streaming, so the recorder
  // must open.
  dispatch(addStreams([{ streamerId: 'lan', alive: true, streamMode: 'livestream' }]));
  await dispatch(showLivecamButtonOptions(START));
  dispatch(addStreams([{ streamerId: 'lan', alive: false }]));
  await dispatch(showLivecamButtonOptions(START));
  expect([openLivecamRecorder, alert].map((call) => vi.mocked(call).mock.calls.length)).toEqual([2, 0]);
});

it('says what is using the camera, or shows who asks to watch', async () => {
  // A chatcam that is only ready already blocks the livecam button, which relies on isBusy and not
  // just on the streaming status.
  haveStream({ streamMode: 'chatcam', status: 'CHAT_CAM_STATUS_READY' });
  await dispatch(showLivecamButtonOptions(START));
  haveStream({ streamMode: 'livestream', status: 'CHAT_CAM_STATUS_STREAMING' });
  await dispatch(showChatcamButtonOptions(START));
  expect(told()).toEqual(['Camera is currently using for Chatcam', 'Camera is currently using for Livecam']);
  // With someone waiting, both buttons show the request list in place of the busy message.
  dispatch(addChatcamRequest({ id: 'asked', senderId: 'minh', createdTimeMs: 1 }));
  await dispatch(showChatcamButtonOptions(START));
  await dispatch(showLivecamButtonOptions(START));
  expect(openChatcamRequestList).toHaveBeenCalledTimes(2);
  expect([actionSheet, openLivecamRecorder].map((call) => vi.mocked(call).mock.calls.length)).toEqual([0, 0]);
});
