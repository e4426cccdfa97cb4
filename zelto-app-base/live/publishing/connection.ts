/*
 * Brings a camera stream from an access grant to being live. `connect` opens a gateway session,
 * attaches the video room plugin, joins the room and creates an offer; once the gateway confirms
 * the configuration, `startPublishedStream` announces the stream to the service. The steps share
 * their state through the attempt's stream, and gateway callbacks are wrapped in `whileCurrent` so
 * that they belong to the current attempt. Failures before and after going live meet in
 * `makeFailureHandler`.
 */
import { currentTime } from 'platform/clock';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import type { Failure, JanusPluginHandle, PluginData } from 'zelto-app-base/live/gateway';
import { type Attempt, closeCamStream, CONNECTION_LOST, toStreamError } from 'zelto-app-base/live/lifecycle';
import { sendWithPrivacy } from 'zelto-app-base/live/privacy/operations';
import { reportEnd } from 'zelto-app-base/live/release';
import { canSendSound, selectChatCamPrivacy, selectStream } from 'zelto-app-base/live/selectors';
import type { ChatCamPrivacy, StreamError, StreamInfo } from 'zelto-app-base/live/state';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CONVERSATION_TYPE_USER_ROOMS } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_WHITELIST,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  JANUS_VIDEO_ROOM_PLUGIN,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { isBlank } from 'zelto-app-base/model/text';
import { ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Orientation } from 'zelto-app-base/shell/state';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';

export interface PublishOptions {
  /**
   * `resolve` is called when the stream is prepared or, with `autoPublish`, live; `reject` when that fails. Neither is
   * called if the user closes the stream first.
   */
  resolve?(stream: { streamerId: string }): void;
  reject?(reason: StreamError): void;
  /** Width divided by height. */
  screenRatio?: number;
  screenOrientation?: Orientation;
  /** Returns whether the user may go live. */
  checkPermissionCallback?(): boolean;
  onWebrtcState?(isUp: boolean): void;
  /** Goes live without waiting for `publishStream`. */
  autoPublish?: boolean;
  streamMode?: StreamMode;
}

export const currentOrientation = (): Orientation => (DeviceInfo.isLandscape() ? 'landscape' : 'portrait');

/** A chatcam never sends sound. */
export const sendsSound = (state: RootState, { streamMode, audioEnable }: Pick<StreamInfo, 'streamMode' | 'audioEnable'>) =>
  streamMode !== CHAT_CAM_STREAM_MODE_CHATCAM && audioEnable && canSendSound(state);

/**
 * Sends a passcode or list only if its scope is on, though the settings may hold more. With the
 * scope 'friend' and a stored passcode '1234', the result has scopes ['friend'] and neither
 * passcode nor whitelist. An empty whitelist is left out even when its scope is on.
 */
function describePolicy({ scopes, passcode, whiteList }: ChatCamPrivacy) {
  const isInvited = scopes.has(CHAT_CAM_PRIVACY_WHITELIST) && whiteList.size > 0;
  return {
    scopes: scopes.toArray(),
    passcode: scopes.has(CHAT_CAM_PRIVACY_PASSCODE) && !isBlank(passcode) ? passcode : undefined,
    whitelist: isInvited ? whiteList.toArray() : undefined,
  };
}

/** Ends a failed attempt. `reject` receives the reason, unless the stream was already live. */
export const makeFailureHandler = (attempt: Attempt, reject: PublishOptions['reject']) =>
  attempt.whileCurrent((reason: StreamError | Failure) => {
    // Has to be read before `fail` ends the attempt. Once the stream is live, `resolve` has been
    // called, so a later failure must not call `reject` as well.
    if (!attempt.getStream()!.alive) reject?.(toStreamError(reason));
    attempt.fail(reason);
  });

/** Tells the service that video arrives at the gateway. Only then do others see the stream. */
function startPublishedStream(attempt: Attempt, { resolve, reject }: PublishOptions): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // The gateway can confirm a configuration again later. By then a live stream has the streaming
    // status and the check below stops a second start.
    const stream = attempt.getStream();
    const token = selectToken(getState());
    if (!token || stream?.status !== CHAT_CAM_STATUS_READY) return;
    const { streamerId, streamMode, ratio, orientation } = stream;
    const refuse = makeFailureHandler(attempt, reject);
    // Runs only after `sendWithPrivacy` has waited for restored settings and pending changes. It
    // therefore reads the attempt and the audience at that moment; if the user has closed the
    // stream meanwhile, nothing is sent.
    const start = async () =>
      attempt.getStream() &&
      service.startStream(token, {
        metaData: JSON.stringify({ ratio, orientation }),
        streamMode,
        ...describePolicy(selectChatCamPrivacy(getState())!),
      });
    try {
      const answer = await dispatch(sendWithPrivacy(start));
      if (!answer) return;
      const isAccepted = answer.code === ApiErrorCode.RESPONSE_CODE_OK;
      // The user may also close the stream while the request is under way. The service then has a
      // started stream that nobody here sends, so its end is reported with the `stream` and
      // `token` read at the beginning.
      if (!attempt.getStream()) {
        // a newer stream has already replaced this one at the service
        if (isAccepted && !selectStream(getState(), streamerId)?.attempt) await reportEnd(stream, token);
      } else if (isAccepted) {
        const conversationType = CONVERSATION_TYPE_USER_ROOMS;
        dispatch(updateConversations([{ id: streamerId, conversationType, attending: true }]));
        // Without a start time in the reply, the phone's clock has to do.
        const startedTime = answer.data?.streamStartedTime ?? new Date(currentTime()).toISOString();
        // From here on `alive` keeps failures away from `reject`, and the new status makes further
        // confirmations do nothing.
        attempt.update({ alive: true, status: CHAT_CAM_STATUS_STREAMING, isCounted: true, startedTime });
        dispatch(refreshAudioRouting());
        resolve?.({ streamerId });
      } else {
        refuse(answer);
      }
    } catch (failure) {
      // Also reached when the stored settings couldn't be read in time: the stream then fails
      // rather than starting with an unknown audience.
      refuse(failure as StreamError);
    }
  };
}

/** Connects the camera to the gateway. `publish` is called when the stream is ready to be sent. */
export function connect(
  attempt: Attempt,
  grant: service.StreamAccess,
  { onWebrtcState, ...options }: PublishOptions,
  publish?: () => void,
): ThunkAction<void> {
  return (dispatch, getState) => {
    const { whileCurrent, update } = attempt;
    const fail = makeFailureHandler(attempt, options.reject);
    // Fields that the grant leaves out are stored as 0 or null, not as undefined.
    const { noSubscribers = 0, streamAccessToken = null, streamPin = null, streamRoom = null, streamUrl = null } = grant;
    const janus = attempt.getStream()!.janus!;
    janus.init({ server: streamUrl!, token: streamAccessToken! });
    const pingInterval = attempt.ping(grant.touchInterval);
    update({ noSubscribers, streamAccessToken, streamPin, streamRoom, streamUrl, pingInterval });

    // Whether sound is sent is decided when the offer is made, not when `connect` is called.
    // Nothing is received on this connection.
    function offer(handler: JanusPluginHandle): void {
      const audioSend = sendsSound(getState(), attempt.getStream()!);
      handler.createOffer({
        media: { audioRecv: false, videoRecv: false, audioSend, videoSend: true },
        success: whileCurrent((jsep) => {
          // Must precede `publish`, which gets no arguments and finds the offer in the stream. The
          // ready status is also what `startPublishedStream` insists on.
          update({ jsep, status: CHAT_CAM_STATUS_READY });
          publish?.();
        }),
        error: fail,
      });
    }

    // The checks aren't exclusive: one message can confirm the configuration and carry the
    // gateway's session description, and both have to be handled.
    function receive({ videoroom, configured }: PluginData, jsep?: RTCSessionDescriptionInit): void {
      const { handler } = attempt.getStream()!;
      if (!handler) return;
      if (videoroom === 'joined') offer(handler);
      if (videoroom === 'event' && configured === 'ok') void dispatch(startPublishedStream(attempt, options));
      if (jsep) handler.handleRemoteJsep({ jsep, error: fail });
    }

    function join(handler?: JanusPluginHandle): void {
      if (!handler) return;
      // Stored before the join request goes out, because `receive` ignores messages as long as the
      // stream has no handler.
      update({ handler });
      handler.send({ message: { request: 'join', room: streamRoom, pin: streamPin, ptype: 'publisher' } });
    }

    const attach = () =>
      janus.attach({
        plugin: JANUS_VIDEO_ROOM_PLUGIN,
        success: whileCurrent(join),
        error: fail,
        webrtcState: whileCurrent((isUp) => onWebrtcState?.(isUp)),
        onmessage: whileCurrent(receive),
        onlocalstream: whileCurrent((stream) => update({ stream, facing: true })),
        // `fail` is already bound to the current attempt, so it needs no second `whileCurrent`.
        onconnectionlost: () => fail(CONNECTION_LOST),
        oncleanup: whileCurrent(() => {
          // the service has ended the stream, perhaps for that of another phone, which must not end too
          update({ isCounted: false });
          void dispatch(closeCamStream());
        }),
      });
    // Sets the chain in motion: session, `attach`, `join`, and from then on the messages in
    // `receive`. `janus.init` above has to come first, as it supplies the server and the token.
    janus.createSession({ success: whileCurrent(attach), error: fail });
  };
}
