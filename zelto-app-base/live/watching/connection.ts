/*
 * Opens the gateway connection for a stream that the service has granted, and turns the gateway's
 * callbacks into changes of the stream's record. Control passes from session to plugin, join
 * request, offer, answer and start, until the first picture sets the status to streaming. The
 * steps share the record behind `attempt` and two local variables, for the media and for the sound
 * last requested. The record must hold `janus` and then `handler` before the gateway's offer can
 * be answered.
 */
import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { JanusClient, type JanusPluginHandle } from 'zelto-app-base/live/gateway';
import { type Attempt, closeCamStream, CONNECTION_LOST } from 'zelto-app-base/live/lifecycle';
import { readPicture } from 'zelto-app-base/live/model/picture';
import { canHearSound } from 'zelto-app-base/live/selectors';
import {
  CHAT_CAM_SOURCE_VIDEO_ROOM,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_SUBCRIBERS,
  JANUS_STREAMING_PLUGIN,
  JANUS_VIDEO_ROOM_PLUGIN,
} from 'zelto-app-base/model/streams';
import type { ViewerAccess } from 'zelto-app-base/service-client/streams';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Width divided by height, if the streamer doesn't send a format. Most phones film upright. */
const PLAYER_RATIO = 0.5625;

/** Connects to a stream that the service allows the user to watch. */
export function connect(attempt: Attempt, grant: ViewerAccess): ThunkAction<void> {
  return (dispatch, getState) => {
    const { whileCurrent, update, fail } = attempt;
    const { sourceType, noSubscribers = 0, streamAccessToken = null, streamRoom = null, streamUrl = null } = grant;
    const { streamerId } = attempt.getStream()!;
    const janus = new JanusClient({ server: streamUrl!, token: streamAccessToken! });
    // Values from the metadata override the defaults above them: a ratio of 0.75 replaces 0.5625,
    // while unreadable metadata leaves 0.5625. With `janus` in the record, the keeper no longer
    // treats the stream as merely requested and may close it.
    update({
      ratio: PLAYER_RATIO,
      orientation: 'portrait',
      ...readPicture(grant.streamMetaData),
      streamType: CHAT_CAM_TYPE_SUBCRIBERS,
      sourceType,
      startedTime: grant.streamStartedTime ?? null,
      noSubscribers,
      streamAccessToken,
      streamRoom,
      streamUrl,
      janus,
      pingInterval: attempt.ping(grant.touchInterval),
    });

    let media: MediaStream | undefined;
    /** Whether sound was requested from the gateway. */
    let sendsAudio = false;

    const wantsAudio = () => attempt.getStream()!.audioEnable && canHearSound(getState());

    function show(): void {
      const { handler, lastJanus } = attempt.getStream()!;
      const audio = wantsAudio();
      // the user may have turned the sound on or off while connecting
      if (audio !== sendsAudio) handler?.send({ message: { request: 'configure', audio, video: true } });
      update({ status: CHAT_CAM_STATUS_STREAMING, stream: media, audioEnable: audio, error: null, lastJanus: null });
      // The old connection goes after the new media is in the record, so the last picture stays
      // until then.
      lastJanus?.destroySession();
      dispatch(refreshAudioRouting());
    }

    function answer(handler: JanusPluginHandle, offer: RTCSessionDescriptionInit): void {
      // The status changes before the answer is created, so a second offer arriving meanwhile
      // fails the check in `receive`.
      update({ jsep: offer, status: CHAT_CAM_STATUS_READY });
      handler.createAnswer({
        jsep: offer,
        media: { audioSend: false, videoSend: false, audioRecv: true },
        success: whileCurrent((jsep) => {
          // Remembered for `show`: if this is true and the user mutes before the first picture,
          // `show` sends another configure request with audio false.
          sendsAudio = wantsAudio();
          handler.send({ message: { request: 'configure', audio: sendsAudio } });
          handler.send({ message: { request: 'start', room: streamRoom }, jsep });
        }),
        error: fail,
      });
    }

    /** Answers the gateway's first offer and ignores repeated ones. */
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
        success: whileCurrent((handler) => {
          if (!handler) return;
          // Must precede the join request, because `receive` drops an offer while the record has
          // no handler.
          update({ handler });
          handler.send({ message: join });
        }),
        error: fail,
        onmessage: whileCurrent((_, offer) => receive(offer)),
        // Kept aside until `show`, so the record gets no media before there is a picture.
        onremotestream: (stream) => void (media = stream),
        onpicture: whileCurrent(show),
        onconnectionlost: () => fail(CONNECTION_LOST),
        oncleanup: whileCurrent(() => void dispatch(closeCamStream({ streamerId }))),
      });
    // Comes last because success may be called before this returns, and `attach` needs the record
    // filled above.
    janus.createSession({ success: whileCurrent(attach), error: fail });
  };
}
