/*
 * Takes the user's camera from nothing to a live stream and changes it while it runs.
 * `preparePublishStream` begins an attempt in the store, asks the service for an address and
 * connects to the gateway. `publishStream` then sends the offer, either called back by the
 * connection (`autoPublish`) or later by the caller. The two meet in the store entry of the
 * camera: publishing needs a handler, an unused offer and the status ready, and does nothing
 * otherwise. The remaining thunks read the same entry at the moment of the call, so they act on
 * whichever stream is current.
 */
import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { JanusClient } from 'zelto-app-base/live/gateway';
import { beginAttempt, stopStream } from 'zelto-app-base/live/lifecycle';
import { selectCamera } from 'zelto-app-base/live/selectors';
import { type StreamError, type StreamInfo, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  CHAT_CAM_3G_BIT_RATE,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_WIFI_BIT_RATE,
  LIVE_STREAM_3G_BIT_RATE,
  LIVE_STREAM_WIFI_BIT_RATE,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { Orientation } from 'zelto-app-base/shell/state';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { connect, currentOrientation, makeFailureHandler, type PublishOptions, sendsSound } from './connection';

const isStreaming = ({ status }: StreamInfo) => status === CHAT_CAM_STATUS_STREAMING;

/** Prepares everything for the user's stream. A stream that is already live is kept if it has the same mode. */
export function preparePublishStream(options: PublishOptions = {}): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { resolve, reject, checkPermissionCallback, autoPublish, streamMode = CHAT_CAM_STREAM_MODE_CHATCAM } = options;
    // Comes before anything is stopped or created, so a refusal leaves a running stream as it is.
    // The promise itself doesn't fail: the caller learns of it through `reject`.
    if (checkPermissionCallback && !checkPermissionCallback()) return reject?.({ message: 'No Permission' });
    const token = selectToken(getState());
    const streamerId = selectUserId(getState());
    if (!token || !streamerId) return reject?.({ message: 'No access token' });
    const known = selectCamera(getState());
    if (known && isStreaming(known) && known.streamMode === streamMode) return resolve?.({ streamerId });
    // Runs before `beginAttempt`, so that it meets the old stream in the store and not the new
    // one. A stream that is prepared but not yet live is stopped too, even in the same mode.
    void dispatch(stopStream());
    const janus = new JanusClient();
    const attempt = dispatch(
      beginAttempt(streamerId, {
        streamType: CHAT_CAM_TYPE_PUBLISHERS,
        streamMode,
        status: CHAT_CAM_STATUS_INITIALIZING,
        alive: false,
        audioEnable: streamMode !== CHAT_CAM_STREAM_MODE_CHATCAM,
        ratio: options.screenRatio ?? 1,
        orientation: options.screenOrientation ?? currentOrientation(),
        janus,
      }),
    );
    // The camera opens in parallel with the request below, so its picture may arrive after the
    // stream was closed or replaced. `whileCurrent` wraps the callback for that case.
    const { update, whileCurrent } = attempt;
    // show the user their own picture while service and gateway are getting ready
    janus.openCamera().then(
      whileCurrent((stream) => update({ stream, facing: true })),
      () => undefined,
    );
    const refuse = makeFailureHandler(attempt, reject);
    try {
      const { code, data } = await service.prepareStream(token, { streamMode });
      // The user may have closed the stream during the request. This check precedes the one of
      // `code`, so a cancelled attempt reports neither success nor failure.
      if (!attempt.getStream()) return;
      // An answer with code 7, for example, reaches the caller as `{ code: 7, message: 7 }`.
      if (code !== ApiErrorCode.RESPONSE_CODE_OK) return refuse({ code, message: code });
      if (!data?.streamUrl || !data.streamAccessToken) return refuse({ message: 'No Stream Info' });
      // Here the connection gets the caller's callbacks and reports when the stream is live. In
      // the other case it doesn't get them, because `resolve` is called right away and a later
      // failure must not follow it with `reject`.
      if (autoPublish) return dispatch(connect(attempt, data, options, () => dispatch(publishStream())));
      dispatch(connect(attempt, data, { onWebrtcState: options.onWebrtcState }));
      resolve?.({ streamerId });
    } catch (failure) {
      refuse(failure as StreamError);
    }
  };
}

function chooseBitRate(state: RootState, streamMode: StreamMode): number {
  // Whatever is not Wi-Fi counts as slow, an unknown network included. A livestream gets 2,048,000
  // on Wi-Fi and 1,024,000 on 3g.
  const hasWifi = selectNetworkType(state) === NETWORK_STATE_WIFI;
  if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM) return hasWifi ? CHAT_CAM_WIFI_BIT_RATE : CHAT_CAM_3G_BIT_RATE;
  return hasWifi ? LIVE_STREAM_WIFI_BIT_RATE : LIVE_STREAM_3G_BIT_RATE;
}

/** Goes live with the stream from `preparePublishStream`. */
export function publishStream({ orientation }: { orientation?: Orientation } = {}): ThunkAction<void> {
  return (dispatch, getState) => {
    const stream = selectCamera(getState());
    if (!stream?.handler || !stream.jsep || stream.status !== CHAT_CAM_STATUS_READY) return;
    const { streamerId, streamMode, handler, jsep } = stream;
    // Measured again here, because the phone may have been turned since the stream was prepared.
    const picture = { ratio: DeviceInfo.getCurrentFullScreenRatio(), orientation: orientation || currentOrientation() };
    // an offer can be used only once
    dispatch(updateChatCamStreamInfo({ streamerId, ...picture, jsep: null }));
    const audio = sendsSound(getState(), stream);
    const bitrate = chooseBitRate(getState(), streamMode);
    // The status stays ready for now. It changes to streaming after the gateway has confirmed this
    // message and the service has accepted the start.
    handler.send({ message: { request: 'configure', audio, video: true, bitrate }, jsep });
  };
}

/** Turns the sound of the user's livestream on or off. */
export function setPublishStreamAudio(enable = true): ThunkAction<void> {
  return (dispatch, getState) => {
    const stream = selectCamera(getState());
    if (!stream) return;
    const { streamerId, streamMode, handler } = stream;
    // The wish alone doesn't decide: for a chatcam the result is false even if `enable` is true.
    const audioEnable = sendsSound(getState(), { streamMode, audioEnable: enable });
    dispatch(updateChatCamStreamInfo({ streamerId, audioEnable }));
    if (audioEnable) handler?.unmuteAudio();
    else handler?.muteAudio();
    // Before the stream is live the stored `audioEnable` is enough, since `publishStream` reads it
    // for its own 'configure' message.
    if (isStreaming(stream)) handler?.send({ message: { request: 'configure', audio: audioEnable } });
    dispatch(refreshAudioRouting());
  };
}

export function changeLocalCamera(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { janus } = selectCamera(getState()) ?? {};
    const hasChanged = await janus?.changeLocalCamera();
    // Read again, because the stream may have ended or been replaced while the camera was
    // switching. A new stream must not have its `facing` turned over by the old camera.
    const stream = selectCamera(getState());
    if (hasChanged && stream?.janus === janus) {
      dispatch(updateChatCamStreamInfo({ streamerId: stream!.streamerId, facing: !stream!.facing }));
    }
  };
}

interface Picture {
  /** Width divided by height. */
  ratio?: number;
  orientation?: Orientation;
}

/** Tells the viewers about the new picture format. */
export function updateChatcamMetaData({ ratio, orientation }: Picture): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const stream = selectCamera(getState());
    if (!token || !stream || !isStreaming(stream)) return;
    // A missing value, and also a ratio of 0, is filled in from the stream, so viewers get both
    // fields.
    const picture = { ratio: ratio || stream.ratio, orientation: orientation || stream.orientation };
    dispatch(updateChatCamStreamInfo({ streamerId: stream.streamerId, ...picture }));
    // A failed request is ignored. The store already has the new format, and the next change sends
    // both fields again.
    await service.updateChatcamMetaData(token, { metaData: JSON.stringify(picture) }).catch(() => undefined);
  };
}
