import type { Subscription } from 'platform/subscription';
import type { JanusClient } from './JanusClient';
import type { Callbacks, Failure, PluginData } from './messages';

type Description = RTCSessionDescriptionInit;

/** What goes over the connection. Everything but data does unless it is switched off. */
export interface Media {
  audio?: boolean;
  audioSend?: boolean | null;
  audioRecv?: boolean | null;
  video?: boolean;
  videoSend?: boolean | null;
  videoRecv?: boolean | null;
  data?: boolean;
}

export interface DescriptionOptions {
  media?: Media;
  /** The gateway's offer, to be answered. Without one, an offer is made. */
  jsep?: Description;
  /** What to send in place of camera and microphone. It stays the caller's: nothing here ends it. */
  stream?: MediaStream;
  /** Whether ways to reach the phone follow one by one, rather than all within the description. */
  trickle?: boolean | null;
  /** Gets the phone's description, to be sent to the gateway. It comes once for each connection. */
  success?(jsep: Description): void;
  error?(reason: Failure): void;
}

export interface HandleCallbacks {
  /** Gets the handle once it is attached. Hears too, without one, of messages that were sent without their own `success`. */
  success?(handle?: JanusPluginHandle): void;
  /** The handle can't be attached, or the gateway refuses a message that was sent without an `error` of its own. */
  error?(reason: Failure): void;
  /** The plugin's answers and events, with a description if one belongs to them. */
  onmessage?(data: PluginData, jsep?: Description): void;
  /** Whether media flow. */
  webrtcState?(isUp: boolean): void;
  mediaState?(type?: string, receiving?: boolean): void;
  onslowlink?(uplink?: boolean, nacks?: number): void;
  /** The first picture has got through. It is called once for each connection. */
  onpicture?(): void;
  /**
   * The media no longer get through, though the gateway has not said so: join anew, with a new client. It is called once for
   * each connection.
   */
  onlostline?(): void;
  ondetached?(): void;
  /** Camera and microphone are about to be opened. */
  consentDialog?(isOpen: boolean): void;
  onlocalstream?(stream: MediaStream): void;
  onremotestream?(stream: MediaStream): void;
  ondata?(data: unknown): void;
  ondataopen?(): void;
  /** The connection, camera and microphone have ended, whoever ended them. */
  oncleanup?(): void;
}

/** The connection of one handle. */
export interface WebrtcStuff {
  myStream?: MediaStream;
  /** `myStream` belongs to somebody else. */
  streamExternal: boolean;
  remoteStream?: MediaStream;
  mySdp?: string;
  pc?: RTCPeerConnection;
  dataChannel?: RTCDataChannel;
  dtmfSender?: RTCDTMFSender;
  trickle: boolean;
  sdpSent: boolean;
  /** Received, with the sample before. */
  bitrate: { value?: string; bsbefore?: number; tsbefore?: number; timer?: ReturnType<typeof setInterval> };
  /** Ends with the connection. */
  watches: Subscription[];
}

export const newWebrtcStuff = (trickle = true): WebrtcStuff => ({
  streamExternal: false,
  trickle,
  sdpSent: false,
  bitrate: {},
  watches: [],
});

export interface SendOptions {
  message: object;
  jsep?: Description;
  /** The gateway has the message. What the plugin makes of it mostly comes as an event. */
  success?(data?: PluginData): void;
  /** The gateway or its plugin refuses the message. */
  error?(reason: Failure): void;
}

/** What the gateway's plugin has opened for this client: one published or watched stream. */
export class JanusPluginHandle {
  webrtcStuff = newWebrtcStuff();

  constructor(
    readonly session: JanusClient,
    readonly plugin: string,
    readonly id: number,
    readonly callbacks: HandleCallbacks,
  ) {}

  getId = () => this.id;
  getPlugin = () => this.plugin;

  send = (options: SendOptions) => this.session._sendMessage(this.id, options);
  createOffer = (options: DescriptionOptions) => this.session._prepareWebrtc(this.id, options);
  createAnswer = (options: DescriptionOptions) => this.session._prepareWebrtc(this.id, options);
  handleRemoteJsep = (options: Callbacks & { jsep?: Description }) => this.session._prepareWebrtcPeer(this.id, options);
  data = (options: Callbacks & { text?: string }) => this.session._sendData(this.id, options);
  dtmf = (options: DtmfOptions) => this.session._sendDtmf(this.id, options);

  getVolume = () => this.session.getVolume(this.id);
  isAudioMuted = () => this.session.isMuted(this.id, false);
  muteAudio = () => this.session.mute(this.id, false, true);
  unmuteAudio = () => this.session.mute(this.id, false, false);
  isVideoMuted = () => this.session.isMuted(this.id, true);
  muteVideo = () => this.session.mute(this.id, true, true);
  unmuteVideo = () => this.session.mute(this.id, true, false);
  getBitrate = () => this.session.getBitrate(this.id);
  changeLocalCamera = () => this.session.changeLocalCamera();

  /** Ends the connection. The gateway is told only if `sendRequest` is true. */
  hangup = (sendRequest?: boolean) => this.session._cleanupWebrtc(this.id, sendRequest);
  detach = () => undefined;
  destroyHandler = (callbacks?: Callbacks) => this.session._destroyHandle(this.id, callbacks);
}

export interface DtmfOptions {
  dtmf?: { tones?: string; duration?: number; gap?: number };
  error?(reason: Failure): void;
}
