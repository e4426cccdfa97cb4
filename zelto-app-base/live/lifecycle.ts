import { Set } from 'immutable';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { CONVERSATION_TYPE_USER_ROOMS, TIME_SEC } from 'zelto-app-base/model/domain';
import { keepIds } from 'zelto-app-base/model/identified';
import {
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STATUS_ERROR,
  CHAT_CAM_STATUS_NOT_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_SUBCRIBERS,
} from 'zelto-app-base/model/streams';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { refreshAudioRouting } from './audioRouting';
import type { Failure } from './gateway';
import { closeResources, reportEnd } from './release';
import { selectStream } from './selectors';
import {
  clearAllChatcamRequests,
  isCamera,
  type StreamChange,
  type StreamError,
  type StreamInfo,
  updateChatCamStreamInfo,
} from './state';

// Starting and ending of streams, published or watched.

const ignore = () => undefined;

/** Resets the fields that exist only while a stream is active. */
const NOTHING_OPEN = {
  attempt: null,
  janus: null,
  lastJanus: null,
  handler: null,
  jsep: null,
  stream: null,
  pingInterval: null,
  isCounted: false,
  isRoomGuest: false,
  party: null,
  error: null,
};

/** From then on, the user's own stream is like anyone else's. */
const OFF = { streamType: CHAT_CAM_TYPE_SUBCRIBERS, status: CHAT_CAM_STATUS_NOT_READY, alive: false } as const;

/** Ends a stream completely and updates its record. */
function end(stream: StreamInfo, changes: StreamChange): Operation {
  return async (dispatch, getState) => {
    const { streamerId, isRoomGuest } = stream;
    dispatch(updateChatCamStreamInfo({ ...NOTHING_OPEN, ...changes, streamerId }));
    closeResources(stream);
    dispatch(refreshAudioRouting());
    if (!stream.isCounted) return;
    if (isCamera(stream)) dispatch(clearAllChatcamRequests());
    if (isCamera(stream) || isRoomGuest) {
      dispatch(updateConversations([{ id: streamerId, conversationType: CONVERSATION_TYPE_USER_ROOMS, attending: false }]));
    }
    await reportEnd(stream, selectToken(getState()));
  };
}

/** Stops watching a stream, or without an id ends the user's own. Does nothing if it is closed. */
export function closeCamStream({ streamerId }: Partial<Pick<StreamInfo, 'streamerId'>> = {}): Operation {
  return async (dispatch, getState) => {
    const stream = selectStream(getState(), streamerId);
    if (!stream || (!isCamera(stream) && !stream.attempt && !stream.isCounted && !stream.error)) return;
    const { status } = stream;
    const isOver = status === CHAT_CAM_STATUS_STREAMING || status === CHAT_CAM_STATUS_END;
    const watched = { status: isOver ? CHAT_CAM_STATUS_END : CHAT_CAM_STATUS_NOT_READY } as const;
    await dispatch(end(stream, isCamera(stream) ? OFF : watched));
  };
}

/**
 * Interrupts a watched stream until the next attempt. The last picture stays, and the user still counts as a viewer,
 * because the problem may be on this phone only.
 */
function interrupt(stream: StreamInfo, error: StreamError): ThunkAction<void> {
  return (dispatch) => {
    const { streamerId, status, janus, lastJanus, pingInterval } = stream;
    const hasPicture = status === CHAT_CAM_STATUS_STREAMING;
    dispatch(
      updateChatCamStreamInfo({
        streamerId,
        status: CHAT_CAM_STATUS_ERROR,
        error,
        attempt: null,
        janus: null,
        lastJanus: hasPicture ? janus : lastJanus,
        handler: null,
        jsep: null,
        pingInterval: null,
      }),
    );
    closeResources({ janus: hasPicture ? null : janus, lastJanus: null, pingInterval });
  };
}

/** Ends the user's own stream, or interrupts a watched one, and stores the reason. */
function failStream(stream: StreamInfo, error: StreamError): ThunkAction<void> {
  return (dispatch) => {
    const failure = { status: CHAT_CAM_STATUS_ERROR, error } as const;
    if (isCamera(stream)) void dispatch(end(stream, { ...failure, alive: false }));
    else if (error.code === ApiErrorCode.RESPONSE_CODE_ATTEND_FORBIDDEN)
      void dispatch(end(stream, { ...failure, passcode: null }));
    else dispatch(interrupt(stream, error));
  };
}

/** Closes the user's own stream, so that another can start. */
export function stopStream(): Operation {
  return async (dispatch, getState) => {
    const stream = selectStream(getState());
    if (!stream) return;
    dispatch(
      updateChatCamStreamInfo({
        ...NOTHING_OPEN,
        streamerId: stream.streamerId,
        status: CHAT_CAM_STATUS_NOT_READY,
        audioEnable: true,
        startedTime: null,
        startedTimeMs: 0,
        noSubscribers: 0,
        subcriberIdSet: Set(),
      }),
    );
    closeResources(stream);
    if (stream.isCounted) await reportEnd(stream, selectToken(getState()));
  };
}

/** The gateway gives some reasons as text. */
export const toStreamError = (reason: StreamError | Failure) =>
  typeof reason === 'string' ? { message: reason } : (reason as StreamError);

/** Error of a stream whose media no longer gets through. */
export const CONNECTION_LOST = 'Lost connection to the gateway';

/** How often to report a stream to the service if it doesn't name an interval, in seconds. */
const TOUCH_INTERVAL = 30;

/** A failed report is soon repeated, because the service ends the stream of a phone that is silent for long. */
const PING_TRIES = 3;
/** In ms. */
const PING_PAUSE = 3 * TIME_SEC;

/** Other intervals would flood the service. That includes very long ones, because timers can't wait for weeks. */
const isUsable = (touchInterval = 0) => touchInterval >= 1 && touchInterval <= 3600;

/**
 * One attempt to publish or watch a stream. It lasts until the stream ends or another attempt replaces it. After
 * waiting for the service, the gateway or the phone, callers must check that the record still belongs to the attempt.
 */
export interface Attempt {
  /** The record of the stream, or undefined if it no longer belongs to this attempt. */
  getStream(): StreamInfo | undefined;
  update(changes: StreamChange): void;
  fail(error: StreamError | Failure): void;
  /** Wraps a listener so that it is ignored after the attempt has ended. */
  whileCurrent<Values extends unknown[]>(listener: (...values: Values) => void): (...values: Values) => void;
  /** Reports the stream to the service at intervals, and updates the number of viewers. */
  ping(touchInterval?: number): ReturnType<typeof setInterval>;
}

export function beginAttempt(streamerId: string, changes: StreamChange): ThunkAction<Attempt> {
  return (dispatch, getState) => {
    const attempt = Symbol(streamerId);
    dispatch(updateChatCamStreamInfo({ ...changes, streamerId, attempt }));

    const getStream = () => {
      const stream = selectStream(getState(), streamerId);
      return stream?.attempt === attempt ? stream : undefined;
    };
    const whileCurrent: Attempt['whileCurrent'] =
      (listener) =>
      (...values) => {
        if (getStream()) listener(...values);
      };
    const update = whileCurrent((changed: StreamChange) => dispatch(updateChatCamStreamInfo({ ...changed, streamerId })));

    async function sendStreamPing(triesLeft = PING_TRIES): Promise<void> {
      const token = selectToken(getState());
      if (!token || !triesLeft || !getStream()) return;
      const answer = await service.pingStream(token, { streamerId }).catch(ignore);
      if (!answer) setTimeout(() => void sendStreamPing(triesLeft - 1), PING_PAUSE);
      if (answer?.code !== ApiErrorCode.RESPONSE_CODE_OK || !answer.data) return;
      const { noSubscribers = 0, latestSubscribers } = answer.data;
      update({ noSubscribers, subcriberIdSet: Set(keepIds(latestSubscribers)) });
    }

    return {
      getStream,
      update,
      whileCurrent,
      fail: whileCurrent((reason) => dispatch(failStream(getStream()!, toStreamError(reason)))),
      ping(touchInterval) {
        const seconds = isUsable(touchInterval) ? touchInterval! : TOUCH_INTERVAL;
        return setInterval(() => void sendStreamPing(), seconds * 1000);
      },
    };
  };
}
