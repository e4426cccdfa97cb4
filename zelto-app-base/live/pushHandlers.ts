import { Set } from 'immutable';
import { currentTime } from 'platform/clock';
import './slices';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { showTopNotification } from 'zelto-app-base/banner/operations';
import { appendMessage } from 'zelto-app-base/chat/actions';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { CONVERSATION_TYPE_USER_ROOMS, MEDIA_TYPE_CHATCAM, TIME_SEC } from 'zelto-app-base/model/domain';
import {
  MESSAGE_SYSTEM_REQUEST_CHAT_CAM,
  MESSAGE_SYSTEM_REQUEST_PIN_ATTACHMENT,
  MESSAGE_TYPE_SYSTEM,
} from 'zelto-app-base/model/messages';
import {
  NOTIFICATION_ACTION_STREAM_SUBCRIBE,
  NOTIFICATION_TYPE_CHAT_CAM,
  type NotificationData,
} from 'zelto-app-base/model/notifications';
import {
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  type ChatCamPrivacyScope,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { createAudience } from 'zelto-app-base/push/audience';
import { noteChange } from 'zelto-app-base/service-client/askAgain';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { openChatcamBalloon } from './openers';
import { readPicture } from './model/picture';
import { getLivecamScreenInstance } from './screens/livecamScreen';
import { selectChatcamRequests, selectChatCamStreamMap, selectLivecamPartyRequests, selectStream } from './selectors';
import { addChatcamRequest, addLivecamMergeRequest, isCamera, type StreamChange, updateChatCamStreamInfo } from './state';

type Handler = (data: NotificationData) => ThunkAction<void>;

function receiveStream(change: StreamChange): ThunkAction<void> {
  return (dispatch, getState) => {
    noteChange([change.streamerId]);
    // only this phone knows the state of its own camera
    if (!isCamera(selectStream(getState(), change.streamerId))) dispatch(updateChatCamStreamInfo(change));
  };
}

/** Someone is live. Fields that the push doesn't contain stay unchanged. */
export const handleStreamPublish: Handler = (data) => (dispatch) => {
  const { streamerId, streamStartedTime, subscribeMode, streamMode, metaData } = data;
  dispatch(
    receiveStream({
      ...readPicture(metaData),
      ...(streamStartedTime && { startedTime: streamStartedTime }),
      ...(subscribeMode && { subscribeMode: subscribeMode as ChatCamPrivacyScope }),
      ...(streamMode && { streamMode: streamMode as StreamMode }),
      streamerId,
      alive: true,
    }),
  );
};

export const handleStreamUnpublish: Handler =
  ({ streamerId }) =>
  (dispatch) => {
    dispatch(receiveStream({ streamerId, alive: false }));
  };

/** The picture format has changed. */
export const handleStreamMetaData: Handler =
  ({ streamerId, metaData }) =>
  (dispatch) => {
    const picture = readPicture(metaData);
    if (Object.keys(picture).length) dispatch(receiveStream({ ...picture, streamerId }));
  };

/** In seconds. On Wi-Fi the banner plays the stream, so it stays longer. */
const BANNER_TIME = { onWifi: 30, elsewhere: 10 };

/** Someone whom the user follows is live. Only streams with sound are announced. */
export const announceLivecam: Handler = (data) => (dispatch, getState) => {
  const { ownerId, streamerId, streamMode } = data;
  if (ownerId === selectUserId(getState())) return;
  if (streamerId) dispatch(handleStreamPublish(data));
  if (streamMode !== CHAT_CAM_STREAM_MODE_LIVECAM) return;
  SoundPlayer.playLivecamNotification();
  const seconds = selectNetworkType(getState()) === NETWORK_STATE_WIFI ? BANNER_TIME.onWifi : BANNER_TIME.elsewhere;
  dispatch(showTopNotification(NOTIFICATION_TYPE_CHAT_CAM, { streamerId }, seconds));
};

interface Request {
  /** Also the id of the message that shows the request. */
  id: string;
  senderId: string;
  createdTimeMs: number;
}

/** Reads a request from a push. Returns undefined if the sender is missing. */
function readRequest(kind: string, { userId, sentTime }: NotificationData): Request | undefined {
  if (!userId) return undefined;
  const now = currentTime();
  // a time in the future would keep the request below all later messages
  const createdTimeMs = Math.min(toMsFromIso8601(sentTime) || now, now);
  return { id: `${kind}:${userId}`, senderId: userId, createdTimeMs };
}

/** Whether the same person has asked less than a second before. Many such requests would keep the phone busy. */
const isRepeated = (known: Request | undefined, { createdTimeMs }: Request) =>
  Boolean(known) && Math.abs(createdTimeMs - known!.createdTimeMs) < TIME_SEC;

/** Shows a request among the messages of the user's own room, on this device only. */
function showRequest(code: string, { id, senderId, createdTimeMs }: Request, details?: object): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(
      appendMessage({
        id,
        conversationId: selectUserId(getState())!,
        conversationType: CONVERSATION_TYPE_USER_ROOMS,
        type: MESSAGE_TYPE_SYSTEM,
        data: { owner: senderId, messageId: id, ...details },
        code,
        createdTimeMs,
      }),
    );
  };
}

/** Someone asks to watch the user's camera. */
export const handleViewRequest: Handler = (data) => (dispatch, getState) => {
  const request = readRequest('chatcam-request', data);
  if (!request || isRepeated(selectChatcamRequests(getState())?.get(request.id), request)) return;
  dispatch(addChatcamRequest(request));
  dispatch(showRequest(MESSAGE_SYSTEM_REQUEST_CHAT_CAM, request));
};

/** Someone asks to show their camera in the user's room. They can't ask for the camera of another person. */
export const handlePinRequest: Handler = (data) => (dispatch, getState) => {
  const { type, id: attachmentId, roomId } = data;
  const request = readRequest('merge-livecam-request', data);
  if (!request || type !== MEDIA_TYPE_CHATCAM || attachmentId !== request.senderId || !roomId) return;
  if (isRepeated(selectLivecamPartyRequests(getState())?.get(request.id), request)) return;
  const camera = { roomId, attachmentId, attachmentType: type } as const;
  dispatch(addLivecamMergeRequest({ ...request, ...camera }));
  dispatch(showRequest(MESSAGE_SYSTEM_REQUEST_PIN_ATTACHMENT, request, camera));
};

/** The streamer has accepted the user's request to watch. */
export const handleViewApproval: Handler =
  ({ streamerId }) =>
  (dispatch, getState) => {
    if (streamerId === selectUserId(getState())) return;
    dispatch(updateChatCamStreamInfo({ streamerId, subscribeMode: CHAT_CAM_PRIVACY_PUBLIC }));
    // if the livecam is already open, it shows there
    if (getLivecamScreenInstance()?.props.streamerId === streamerId) return;
    void dispatch(openChatcamBalloon({ streamerId, initialPosition: 'bottom' }));
  };

interface SubscriberChange {
  streamerId?: string;
  /** The current number of viewers. */
  noSubscribers: number;
  subcribe: boolean;
}

const audience = createAudience<SubscriberChange>('changeSubcriber');

/** Calls the listener when the number of viewers of a stream changes. Returns a function that removes it. */
export const addChatCamListener = audience.add;

export const handleSubscriberChange: Handler =
  ({ action, streamerId, noSubscribers }) =>
  (dispatch, getState) => {
    const change = { streamerId, noSubscribers: Math.max(0, Number.parseInt(noSubscribers ?? '', 10) || 0) };
    if (streamerId && selectChatCamStreamMap(getState()).has(streamerId)) {
      // the push doesn't tell who has left
      dispatch(updateChatCamStreamInfo({ ...change, ...(!change.noSubscribers && { subcriberIdSet: Set() }) }));
    }
    audience.tell({ ...change, subcribe: action === NOTIFICATION_ACTION_STREAM_SUBCRIBE });
  };
