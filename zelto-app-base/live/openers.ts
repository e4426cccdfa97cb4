import { getBalloon } from 'common-components/live/balloons';
import type { ChatcamBalloonProps } from 'common-components/live/ChatcamBalloon';
import type { LivecamBalloonProps } from 'common-components/live/LivecamBalloon';
import { currentTime } from 'platform/clock';
import { Navigation, type Options, type ScreenOrientation } from 'platform/navigation';
import { appError, informInSession } from 'zelto-app-base/alerts/alerts';
import { dismissTopNotification } from 'zelto-app-base/banner/operations';
import { inviteConversation } from 'zelto-app-base/chat/conversations/members';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_PRIVACY_SETTING_MODAL,
  CHAT_CAM_REQUEST_MODAL,
  CHAT_CAM_VIEWER_MODAL,
  CHATCAM_BALLOON,
  LIVECAM_BALLOON,
  LIVECAM_PAGE,
  LIVECAM_PARTY_REQUEST_MODAL,
} from 'zelto-app-base/model/screenNames';
import {
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { PLAIN_MODAL_OPTIONS, SYSTEM_SHEET_MODAL_OPTIONS, TRANSPARENT_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { dismissModal, releasePresentation, showModalInStack, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { checkStreamAccess } from './access';
import { closeCamStream } from './lifecycle';
import { explainStreamError } from './model/failure';
import { isBusy } from './model/presence';
import { chooseAudience, type LiveRequest } from './privacy/audience';
import { preparePublishStream } from './publishing/operations';
import { getLivecamScreenInstance, type LivecamPageProps } from './screens/livecamScreen';
import { selectCamera, selectChatCamStreamMap } from './selectors';

const ignore = () => undefined;

/** When a livecam screen or balloon was last opened. A second touch right after that is ignored. */
let lastLiveOpenTime = 0;

/** In ms. */
const REPEATED_TOUCH = 2000;

const isRepeatedTouch = () => elapsedSince(lastLiveOpenTime) <= REPEATED_TOUCH;

type BalloonRequest = Partial<Omit<ChatcamBalloonProps, 'componentId'>>;

/** Finds the private chat with a streamer, and creates it if needed. */
const findChatWith =
  (streamerId: string): Operation<string> =>
  async (dispatch, getState) => {
    const known = selectConversations(getState())?.find(
      ({ conversationType, members }) => conversationType === CONVERSATION_TYPE_PM && members.has(streamerId),
    );
    return (known ?? (await dispatch(inviteConversation(null, [streamerId]))))?.id;
  };

const BALLOON_OPTIONS = { layout: { backgroundColor: 'transparent' }, overlay: { interceptTouchOutside: false } };

/** The streamers whose balloon is just opening. */
const openingBalloons = new Set<string>();

type BalloonContent = BalloonRequest & Pick<LivecamBalloonProps, 'streamMode'> & { streamerId: string };

/** Returns whether the streamer's balloon is shown. Its script may fail to load. */
async function showBalloon(name: string, passProps: BalloonContent): Promise<boolean> {
  const { streamerId } = passProps;
  if (openingBalloons.has(streamerId) || getBalloon(streamerId)) return true;
  openingBalloons.add(streamerId);
  const isShown = await Navigation.showOverlay({ name, passProps, options: BALLOON_OPTIONS }).then(
    () => true,
    () => false,
  );
  openingBalloons.delete(streamerId);
  return isShown;
}

function showStreamInBalloon(request: BalloonRequest, isReplacement: boolean): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const { streamerId, streamType = CHAT_CAM_TYPE_SUBCRIBERS, initialPosition, initAudioEnable } = request;
    if (!streamerId || !(await dispatch(checkStreamAccess(streamerId)))) return;
    const isWatched = streamType === CHAT_CAM_TYPE_SUBCRIBERS;
    const conversationId = request.conversationId ?? (isWatched ? await dispatch(findChatWith(streamerId)) : undefined);
    if (isWatched && !conversationId) return;
    if (isWatched && !isReplacement && isRepeatedTouch()) return;
    lastLiveOpenTime = currentTime();
    const audio = initAudioEnable === undefined ? {} : { initAudioEnable };
    const isShown = await showBalloon(CHATCAM_BALLOON, { streamerId, conversationId, streamType, initialPosition, ...audio });
    // the user must not be live without seeing it
    if (!isWatched && !isShown) await dispatch(closeCamStream());
    if (!isReplacement && getLivecamScreenInstance()?.props.streamerId === streamerId) dispatch(dismissLivecamModal());
  };
}

/** Shows a live camera on top of all screens, if the user may see it. */
export const openChatcamBalloon = (request: BalloonRequest) => showStreamInBalloon(request, false);

export function dismissChatcamBalloon({ componentId }: { componentId: string }): ThunkAction<void> {
  return () => void Navigation.dismissOverlay(componentId).catch(ignore);
}

export function dismissLivecamModal(): ThunkAction<void> {
  return () => {
    const componentId = getLivecamScreenInstance()?.props.componentId;
    if (componentId) dismissModal(componentId);
  };
}

/** Moves a livecam into a balloon, so that the user can do something else. A tap on it opens the screen again. */
export function minimizeLivecam({ streamerId, streamMode, streamType }: LivecamPageProps): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const initAudioEnable = selectChatCamStreamMap(getState()).get(streamerId)?.audioEnable ?? true;
    const passProps = { streamerId, streamMode, streamType, initialPosition: 'bottom', initAudioEnable };
    if (await showBalloon(LIVECAM_BALLOON, passProps)) dispatch(dismissLivecamModal());
  };
}

/** Time until the previous livecam screen has closed, in ms. */
const CLOSING_TIME = 600;

function chooseOrientation(state: RootState, { streamerId, streamType }: LivecamPageProps): ScreenOrientation {
  if (streamType === CHAT_CAM_TYPE_PUBLISHERS) return 'all';
  const ratio = selectChatCamStreamMap(state).get(streamerId)?.ratio ?? 0;
  return ratio > 1 ? 'landscape' : 'portrait';
}

/** Moves the livecam of a screen into a balloon and keeps its sound setting. */
function makeWay({
  componentId,
  streamerId,
  streamType,
}: LivecamPageProps & { componentId: string }): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const initialPosition = streamType === CHAT_CAM_TYPE_SUBCRIBERS ? 'bottom' : 'top';
    const initAudioEnable = selectChatCamStreamMap(getState()).get(streamerId)?.audioEnable ?? true;
    await dispatch(showStreamInBalloon({ streamerId, streamType, initialPosition, initAudioEnable }, true));
    dismissModal(componentId);
  };
}

/** Moves the livecam on screen, if any, into a balloon when the user opens something else. */
export function moveLivecamToBalloon(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const shown = getLivecamScreenInstance()?.props;
    if (shown) await dispatch(makeWay(shown));
  };
}

interface LivecamRequest {
  streamerId?: string;
  passProps: LivecamPageProps;
  options?: Options;
}

/** Shows a livecam in full screen. A livecam that is already open moves into a balloon. */
export function openLivecamScreen({ streamerId, passProps, options }: LivecamRequest): ThunkAction<void> {
  return (dispatch, getState) => {
    const shown = getLivecamScreenInstance()?.props;
    if (!streamerId || streamerId === shown?.streamerId || isRepeatedTouch()) return;
    getBalloon(streamerId)?.dismiss();
    if (shown) {
      void dispatch(makeWay(shown));
      releasePresentation();
    }
    lastLiveOpenTime = currentTime();
    // the notification about the stream would cover its video
    dispatch(dismissTopNotification());
    const layout = { backgroundColor: 'black', orientation: [chooseOrientation(getState(), passProps)] };
    const open = () =>
      dispatch(showModalInStack(LIVECAM_PAGE, `${LIVECAM_PAGE}:${streamerId}`, passProps, { ...options, layout }));
    if (shown) setTimeout(open, CLOSING_TIME);
    else open();
  };
}

interface PlayerRequest {
  streamerId?: string;
  /** The first tab. Defaults to the messages if there are new ones. */
  initTabIndex?: number;
}

/** Opens a livecam, if the user may watch it. */
export function openLivecamPlayer({ streamerId, initTabIndex }: PlayerRequest): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const unseenCount = selectMessageThreads(getState()).get(streamerId ?? '')?.unseenCount;
    if (!streamerId || !(await dispatch(checkStreamAccess(streamerId)))) return;
    const passProps: LivecamPageProps = {
      streamerId,
      streamMode: CHAT_CAM_STREAM_MODE_LIVECAM,
      streamType: CHAT_CAM_TYPE_SUBCRIBERS,
      initTabIndex: initTabIndex ?? (unseenCount ? 1 : 0),
    };
    dispatch(openLivecamScreen({ streamerId, passProps }));
  };
}

/** Sets who may watch. If the service can't be reached, the user must not go live. */
function prepareAudience(streamMode: StreamMode, request: LiveRequest): ThunkAction<Promise<boolean>> {
  return async (dispatch) => {
    const isChosen = await dispatch(chooseAudience(streamMode, request));
    if (!isChosen) informInSession(sentences.notDone);
    return isChosen;
  };
}

/**
 * Shows the user's camera to others, and to the user in a balloon. Device permissions must have been granted before.
 */
export function startChatcam(request: LiveRequest = {}): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (isBusy(selectCamera(getState()))) return;
    if (!(await dispatch(prepareAudience(CHAT_CAM_STREAM_MODE_CHATCAM, request)))) return;
    await dispatch(
      preparePublishStream({
        screenRatio: DeviceInfo.screenRatio,
        screenOrientation: 'portrait',
        autoPublish: true,
        streamMode: CHAT_CAM_STREAM_MODE_CHATCAM,
        resolve({ streamerId }) {
          const streamType = CHAT_CAM_TYPE_PUBLISHERS;
          void dispatch(openChatcamBalloon({ streamerId, streamType, initialPosition: 'top' }));
        },
        reject(reason) {
          void dispatch(closeCamStream());
          appError(explainStreamError(reason), alertStrings.chatcamPublishNotAllowed.title);
        },
      }),
    );
  };
}

/** Opens the screen for broadcasting a livecam and passes the request on to it. */
export function openLivecamRecorder(request: LiveRequest = {}): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (!(await dispatch(prepareAudience(CHAT_CAM_STREAM_MODE_LIVECAM, request)))) return;
    const streamerId = selectUserId(getState());
    if (!streamerId) return;
    const own = { streamerId, streamType: CHAT_CAM_TYPE_PUBLISHERS, streamMode: CHAT_CAM_STREAM_MODE_LIVECAM } as const;
    dispatch(openLivecamScreen({ streamerId, passProps: { ...request, ...own } }));
  };
}

const LIST_OPTIONS = DeviceInfo.hasModalCards ? PLAIN_MODAL_OPTIONS : TRANSPARENT_MODAL_OPTIONS;

export const openChatcamViewerList = ({ streamerId }: { streamerId?: string }) =>
  showModalScreen(CHAT_CAM_VIEWER_MODAL, `${CHAT_CAM_VIEWER_MODAL}:${streamerId}`, { streamerId }, LIST_OPTIONS);

export const openChatcamRequestList = () =>
  showModalScreen(CHAT_CAM_REQUEST_MODAL, CHAT_CAM_REQUEST_MODAL, undefined, LIST_OPTIONS);

export const openLivecamPartyRequestList = () =>
  showModalScreen(LIVECAM_PARTY_REQUEST_MODAL, LIVECAM_PARTY_REQUEST_MODAL, undefined, LIST_OPTIONS);

export const showChatcamPrivacySettingModal = (passProps?: object) =>
  showModalScreen(CHAT_CAM_PRIVACY_SETTING_MODAL, CHAT_CAM_PRIVACY_SETTING_MODAL, passProps, SYSTEM_SHEET_MODAL_OPTIONS);
