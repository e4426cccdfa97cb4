import { delay } from 'es-toolkit';
import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { type Failure, JanusClient, type JanusPluginHandle } from 'zelto-app-base/live/gateway';
import { type Attempt, beginAttempt, closeCamStream, LOST_LINE } from 'zelto-app-base/live/lifecycle';
import { readPicture } from 'zelto-app-base/live/model/picture';
import { letGo, signOff } from 'zelto-app-base/live/release';
import { selectStream } from 'zelto-app-base/live/selectors';
import type { StreamError } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_SOURCE_VIDEO_ROOM,
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_SUBCRIBERS,
  JANUS_STREAMING_PLUGIN,
  JANUS_VIDEO_ROOM_PLUGIN,
} from 'zelto-app-base/model/streams';
import { ApiError, ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';

export interface ViewerOptions {
  onWebrtcState?(isUp: boolean): void;
  /** Width by height, where the streamer doesn't say. */
  defaultPlayerRatio?: number;
  /** Whether it begins with sound. */
  audioEnable?: boolean;
}

/** The user has closed the stream before it was there. */
export const CLOSED: StreamError = { message: 'The stream was closed' };

/** As phones show most cameras: upright. */
const PLAYER_RATIO = 0.5625;

/** How often a lost line is tried anew, and the time between, in ms. */
const TRIES = 20;
const TIME_BETWEEN_TRIES = 3000;

/** Of the line to a stream whose pictures were there. */
interface Loss {
  reason: StreamError | Failure;
  triesLeft: number;
}

/**
 * Asks the service for the stream and opens the connection to it. Gives the reason when there is nothing to watch: with a
 * code when the service refuses it. Fails when the service can't be asked.
 */
export function subscribe(
  attempt: Attempt,
  options: ViewerOptions,
  loss?: Loss,
): ThunkAction<Promise<StreamError | undefined>> {
  return async (dispatch, getState) => {
    const asked = attempt.getStream()!;
    const { streamerId, passcode } = asked;
    const token = selectToken(getState());
    const { code, data } = await service.subcribeStream(token, { streamerId, passcode });
    const isAccepted = code === ApiErrorCode.RESPONSE_CODE_OK;
    if (!attempt.getStream()) {
      // the user may have begun to watch again
      if (isAccepted && !selectStream(getState(), streamerId)?.attempt) await signOff(asked, token);
      return CLOSED;
    }
    if (!isAccepted) return { message: `Call Subcribe API error: ${code}`, code };
    if (!data?.streamUrl || !data.streamAccessToken) return { message: 'No Stream Info' };
    dispatch(connect(attempt, data, options, loss));
    return undefined;
  };
}

function connect(attempt: Attempt, grant: service.ViewerAccess, options: ViewerOptions, loss?: Loss): ThunkAction<void> {
  return (dispatch) => {
    const { whileOn, update, fail } = attempt;
    const { onWebrtcState, defaultPlayerRatio = PLAYER_RATIO, audioEnable = false } = options;
    const { sourceType, noSubscribers = 0, streamAccessToken = null, streamRoom = null, streamUrl = null } = grant;
    const { streamerId } = attempt.getStream()!;
    const janus = new JanusClient({ server: streamUrl!, token: streamAccessToken! });
    update({
      ratio: defaultPlayerRatio,
      orientation: 'portrait',
      ...readPicture(grant.streamMetaData),
      streamType: CHAT_CAM_TYPE_SUBCRIBERS,
      sourceType,
      status: CHAT_CAM_STATUS_INITIALIZING,
      startedTime: grant.streamStartedTime ?? null,
      noSubscribers,
      streamAccessToken,
      streamRoom,
      streamUrl,
      audioEnable,
      isCounted: true,
      janus,
      pingInterval: attempt.ping(grant.touchInterval),
    });

    let hasBeenUp = false;
    /** Whether the gateway was asked for sound. */
    let sendsAudio = audioEnable;

    /** Pictures that were there may come again; what has never shown any fails. */
    const lose = whileOn((reason: Failure) => {
      const known = hasBeenUp ? { reason, triesLeft: TRIES } : loss;
      if (known) void dispatch(joinAgain(attempt, options, known));
      else fail(reason);
    });

    function changeMedia(isUp: boolean): void {
      if (isUp) {
        hasBeenUp = true;
        const { audioEnable: audio, handler } = attempt.getStream()!;
        // the user may have switched it while the line was opening
        if (audio !== sendsAudio) handler?.send({ message: { request: 'configure', audio, video: true } });
        update({ status: CHAT_CAM_STATUS_STREAMING });
        dispatch(refreshAudioRouting());
      } else if (attempt.getStream()!.status === CHAT_CAM_STATUS_STREAMING) {
        update({ status: CHAT_CAM_STATUS_END });
      }
      onWebrtcState?.(isUp);
    }

    function answer(handler: JanusPluginHandle, offer: RTCSessionDescriptionInit): void {
      update({ jsep: offer, status: CHAT_CAM_STATUS_READY });
      handler.createAnswer({
        jsep: offer,
        media: { audioSend: false, videoSend: false, audioRecv: true },
        success: whileOn((jsep) => {
          sendsAudio = attempt.getStream()!.audioEnable;
          handler.send({ message: { request: 'configure', audio: sendsAudio } });
          handler.send({ message: { request: 'start', room: streamRoom }, jsep });
        }),
        error: fail,
      });
    }

    /** The gateway offers once what the viewer is to receive. */
    function receive(offer?: RTCSessionDescriptionInit): void {
      const { handler, status } = attempt.getStream()!;
      if (handler && offer && status === CHAT_CAM_STATUS_INITIALIZING) answer(handler, offer);
    }

    const { streamPin: pin, streamPublisher: feed } = grant;
    const isVideoRoom = sourceType === CHAT_CAM_SOURCE_VIDEO_ROOM;
    const join = isVideoRoom
      ? { request: 'join', room: streamRoom, pin, ptype: 'subscriber', feed }
      : { request: 'watch', id: streamRoom, pin };

    const attach = () =>
      janus.attach({
        plugin: isVideoRoom ? JANUS_VIDEO_ROOM_PLUGIN : JANUS_STREAMING_PLUGIN,
        success: whileOn((handler) => {
          if (!handler) return;
          update({ handler });
          handler.send({ message: join });
        }),
        error: fail,
        webrtcState: whileOn(changeMedia),
        onmessage: whileOn((_, offer) => receive(offer)),
        onremotestream: whileOn((stream) => update({ stream })),
        onlostline: () => lose(LOST_LINE),
        oncleanup: whileOn(() => void dispatch(closeCamStream({ streamerId }))),
      });
    janus.createSession({ success: whileOn(attach), error: lose });
  };
}

/** The last picture stays, and the sound as the user has it, while the stream is joined anew. */
function joinAgain(attempt: Attempt, options: ViewerOptions, { reason, triesLeft }: Loss): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const stream = attempt.getStream()!;
    const closed = { janus: null, handler: null, jsep: null, pingInterval: null };
    const next = dispatch(beginAttempt(stream.streamerId, { ...closed, status: CHAT_CAM_STATUS_INITIALIZING }));
    letGo(stream);
    const { audioEnable } = stream;
    for (let left = triesLeft; left > 0; left -= 1) {
      if (left < TRIES) await delay(TIME_BETWEEN_TRIES);
      if (!next.getStream()) return;
      try {
        const refusal = await dispatch(subscribe(next, { ...options, audioEnable }, { reason, triesLeft: left - 1 }));
        return refusal && next.fail(refusal);
      } catch (failure) {
        if (!(failure instanceof ApiError)) throw failure;
      }
    }
    next.fail(reason);
  };
}
