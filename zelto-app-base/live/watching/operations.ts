import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { type Attempt, beginAttempt, closeCamStream, failStream } from 'zelto-app-base/live/lifecycle';
import { NO_PICTURE } from 'zelto-app-base/live/model/failure';
import { isActive } from 'zelto-app-base/live/model/presence';
import { getChatcamInfo } from 'zelto-app-base/live/operations';
import { signOff } from 'zelto-app-base/live/release';
import { canHearSound, selectStream } from 'zelto-app-base/live/selectors';
import { type StreamError, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { connect, type ViewerOptions } from './connection';

export interface SubscribeOptions extends ViewerOptions {
  streamerId?: string;
  /** Watches the stream only if it has this mode. */
  preferStreamMode?: StreamMode;
  /**
   * `resolve` is called when the service allows the user to watch; the video starts later. `reject` receives the reason
   * if there is nothing to watch. Neither is called if the user closes the stream first.
   */
  resolve?(stream: { streamerId: string }): void;
  reject?(reason?: StreamError): void;
}

/** The user closed the stream before it was connected. */
const CLOSED: StreamError = { message: 'The stream was closed' };
const NO_STREAM: StreamError = { message: 'No Stream Info' };

type Outcome = ThunkAction<Promise<StreamError | undefined>>;

const fetchStreamInfo = (streamerId: string): ThunkAction<Promise<unknown>> => (dispatch) =>
  new Promise((resolve, reject) => void dispatch(getChatcamInfo({ id: streamerId, resolve, reject })));

/** Requests the stream from the service and connects to it. */
function subscribe(attempt: Attempt, options: SubscribeOptions): Outcome {
  return async (dispatch, getState) => {
    const asked = attempt.getStream()!;
    const { streamerId, passcode } = asked;
    const token = selectToken(getState());
    const { code, data } = await service.subcribeStream(token, { streamerId, passcode });
    const isAccepted = code === ApiErrorCode.RESPONSE_CODE_OK;
    if (!attempt.getStream()) {
      // the user may have started to watch again
      if (isAccepted && !selectStream(getState(), streamerId)?.attempt) await signOff(asked, token);
      return CLOSED;
    }
    if (!isAccepted) return { name: NO_PICTURE, message: `Call Subcribe API error: ${code}`, code };
    if (!data?.streamUrl || !data.streamAccessToken) return NO_STREAM;
    const joinAgain = () => void dispatch(subcribeChatcam({ ...options, resolve: undefined, reject: undefined }));
    dispatch(connect(attempt, data, options, joinAgain));
    return undefined;
  };
}

/** Resolves to the reason if there is nothing to watch. */
function watch(streamerId: string, options: SubscribeOptions): Outcome {
  return async (dispatch, getState) => {
    const known = selectStream(getState(), streamerId);
    if (known && isActive(known)) return undefined;
    const attempt = dispatch(beginAttempt(streamerId, { status: CHAT_CAM_STATUS_INITIALIZING }));
    try {
      await dispatch(fetchStreamInfo(streamerId));
      const stream = attempt.getStream();
      if (!stream) return CLOSED;
      const { preferStreamMode = stream.streamMode } = options;
      if (preferStreamMode !== stream.streamMode) {
        void dispatch(closeCamStream({ streamerId }));
        const message = `Stream mode not match. Prefer is: ${preferStreamMode} But stream mode is: ${stream.streamMode}`;
        return { message };
      }
      const refusal = await dispatch(subscribe(attempt, options));
      if (refusal) attempt.fail(refusal);
      return refusal;
    } catch (failure) {
      const stream = attempt.getStream();
      if (!stream) return CLOSED;
      if (stream.alive) attempt.fail(failure as StreamError);
      else void dispatch(closeCamStream({ streamerId }));
      return (failure ?? NO_STREAM) as StreamError;
    }
  };
}

/** Requests that the service hasn't answered yet, by streamer. Other views of the same stream wait for them. */
const pending = new Map<string, Promise<unknown>>();

/** Watches a stream. Its record shows the progress. */
export function subcribeChatcam(options: SubscribeOptions): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { streamerId, resolve, reject } = options;
    if (!streamerId || !selectToken(getState())) {
      const error = { message: 'No access token' };
      reject?.(error);
      return streamerId ? dispatch(failStream({ streamerId, error })) : undefined;
    }
    while (pending.has(streamerId)) await pending.get(streamerId);
    const watching = dispatch(watch(streamerId, options)).finally(() => pending.delete(streamerId));
    pending.set(streamerId, watching);
    const refusal = await watching;
    if (!refusal) resolve?.({ streamerId });
    else if (refusal !== CLOSED) reject?.(refusal);
  };
}

/** Turns the sound of a watched livestream on or off. */
export function setSubcriptionStreamAudio(streamerId: string, enable = true): ThunkAction<void> {
  return (dispatch, getState) => {
    const stream = selectStream(getState(), streamerId);
    if (!stream || stream.streamType !== CHAT_CAM_TYPE_SUBCRIBERS) return;
    const { streamMode, status, handler } = stream;
    if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM || stream.audioEnable === enable) return;
    const audioEnable = enable && canHearSound(getState());
    dispatch(updateChatCamStreamInfo({ streamerId, audioEnable }));
    if (status === CHAT_CAM_STATUS_STREAMING) {
      handler?.send({ message: { request: 'configure', audio: audioEnable, video: true } });
    }
    dispatch(refreshAudioRouting());
  };
}
