import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { beginAttempt, failStream, stopStream } from 'zelto-app-base/live/lifecycle';
import { isActive } from 'zelto-app-base/live/model/presence';
import { getChatcamInfo } from 'zelto-app-base/live/operations';
import { isOwn } from 'zelto-app-base/live/release';
import { canHearSound, selectStream } from 'zelto-app-base/live/selectors';
import { type StreamError, type StreamInfo, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { CLOSED, subscribe, type ViewerOptions } from './connection';

export interface SubscribeOptions extends ViewerOptions {
  streamerId?: string;
  /** Watches only a stream of this kind. */
  preferStreamMode?: StreamMode;
  /**
   * Hears when the service lets the user watch; pictures come later. `reject` hears why there is nothing to watch. Neither
   * is called when the user closes the stream before.
   */
  resolve?(stream: { streamerId: string }): void;
  reject?(reason?: StreamError): void;
}

const NO_STREAM: StreamError = { message: 'No Stream Info' };

/** The user's own stream is alive only once it is on air. */
const isThere = (stream: StreamInfo) =>
  isActive(stream) && !stream.error && (stream.alive || isOwn(stream));

const fetchStreamInfo = (streamerId: string): ThunkAction<Promise<unknown>> => (dispatch) =>
  new Promise((resolve, reject) => void dispatch(getChatcamInfo({ id: streamerId, resolve, reject })));

/** Gives the reason why there is nothing to watch. */
function watch(streamerId: string, options: SubscribeOptions): ThunkAction<Promise<StreamError | undefined>> {
  return async (dispatch, getState) => {
    const known = selectStream(getState(), streamerId);
    if (known && isThere(known)) return undefined;
    let attempt = dispatch(beginAttempt(streamerId, {}, known?.attempt));
    try {
      await dispatch(fetchStreamInfo(streamerId));
      const stream = attempt.getStream();
      if (!stream) return CLOSED;
      const { preferStreamMode = stream.streamMode } = options;
      if (preferStreamMode !== stream.streamMode) {
        const message = `Stream mode not match. Prefer is: ${preferStreamMode} But stream mode is: ${stream.streamMode}`;
        return { message };
      }
      if (isActive(stream)) return undefined;
      void dispatch(stopStream({ streamerId }));
      attempt = dispatch(beginAttempt(streamerId, {}));
      const refusal = await dispatch(subscribe(attempt, options));
      if (refusal?.code) attempt.fail(refusal);
      return refusal;
    } catch (failure) {
      if (!attempt.getStream()) return CLOSED;
      const reason = (failure ?? NO_STREAM) as StreamError;
      attempt.fail(reason);
      return reason;
    }
  };
}

/** By streamer: what the service has yet to answer. Whoever else wants to watch the same stream waits for it. */
const pending = new Map<string, Promise<unknown>>();

/** Watches a stream. Its record tells how far that has come. */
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
