import type { Subscription } from 'platform/subscription';
import type { JanusClient } from './JanusClient';
import type { Callbacks, Failure, PluginData } from './messages';

type Description = RTCSessionDescriptionInit;

/** What to send and receive. Everything except `data` is on by default. */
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
  /** The gateway's offer to answer. Without it, a new offer is created. */
  jsep?: Description;
  /** Sent instead of camera and microphone. The caller must stop it. */
  stream?: MediaStream;
  /** Whether to send ICE candidates one by one instead of all within the description. */
  trickle?: boolean | null;
  /** Receives the description to send to the gateway. Called once for each connection. */
  success?(jsep: Description): void;
  error?(reason: Failure): void;
}

export interface HandleCallbacks {
  /**
   * Receives the handle once it is attached. Also called without an argument for sent messages that have no `success`
   * callback.
   */
  success?(handle?: JanusPluginHandle): void;
  /** The handle can't be attached, or the gateway refused a message that has no `error` callback. */
  error?(reason: Failure): void;
  /** Answers and events of the plugin, with a session description if there is one. */
  onmessage?(data: PluginData, jsep?: Description): void;
  /** Whether media is being transferred. */
  webrtcState?(isUp: boolean): void;
  mediaState?(type?: string, receiving?: boolean): void;
  onslowlink?(uplink?: boolean, nacks?: number): void;
  /** The first video frame has arrived. Called once for each connection. */
  onpicture?(): void;
  /**
   * No media gets through any more, although the gateway hasn't reported it. Join again with a new client. Called once
   * for each connection.
   */
  onconnectionlost?(): void;
  ondetached?(): void;
  /** Camera and microphone are about to be opened. */
  consentDialog?(isOpen: boolean): void;
  onlocalstream?(stream: MediaStream): void;
  onremotestream?(stream: MediaStream): void;
  ondata?(data: unknown): void;
  ondataopen?(): void;
  /** The connection, camera and microphone were closed, for any reason. */
  oncleanup?(): void;
}

/** The connection of one handle. */
export interface WebrtcStuff {
  myStream?: MediaStream;
  /** Whether the caller provided `myStream`, so that it must not be stopped here. */
  streamExternal: boolean;
  remoteStream?: MediaStream;
  mySdp?: string;
  pc?: RTCPeerConnection;
  dataChannel?: RTCDataChannel;
  dtmfSender?: RTCDTMFSender;
  trickle: boolean;
  sdpSent: boolean;
  /** The received bitrate, and the previous sample that it is calculated from. */
  bitrate: { value?: string; bsbefore?: number; tsbefore?: number; timer?: ReturnType<typeof setInterval> };
  /** Subscriptions that end with the connection. */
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
  /** The gateway has received the message. The plugin's result usually comes later as an event. */
  success?(data?: PluginData): void;
  /** The gateway or the plugin has refused the message. */
  error?(reason: Failure): void;
}

/** Connection to a gateway plugin for one published or watched stream. */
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

  /** Closes the connection. Tells the gateway only if `sendRequest` is true. */
  hangup = (sendRequest?: boolean) => this.session._cleanupWebrtc(this.id, sendRequest);
  detach = () => undefined;
  destroyHandler = (callbacks?: Callbacks) => this.session._destroyHandle(this.id, callbacks);
}

export interface DtmfOptions {
  dtmf?: { tones?: string; duration?: number; gap?: number };
  error?(reason: Failure): void;
}
