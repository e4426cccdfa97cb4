import { keepOpen, releaseStream, switchCamera } from 'platform/webrtc';
import { environment } from './environment';
import {
  newWebrtcStuff,
  type DescriptionOptions,
  type DtmfOptions,
  type JanusPluginHandle,
  type Media,
  type WebrtcStuff,
} from './JanusPluginHandle';
import { watchConnection } from './watchConnection';
import type { Callbacks, Candidate, Failure } from './messages';
import { readVideo } from './statistics';

const INVALID_HANDLE = 'Invalid handle';
const NO_BITRATE = '0 kbits/sec';
const BITRATE_INTERVAL = 1000;

const isOn = (kind?: boolean, way?: boolean | null) => kind !== false && (way ?? true);

/** The WebRTC part of the gateway client: one connection for each handle. */
export abstract class PeerClient {
  readonly pluginHandles = new Map<number, JanusPluginHandle>();
  /** The last stream from the camera, or the last one sent. */
  private localStream?: MediaStream;
  /** Camera and microphone, opened in advance. */
  private opening?: Promise<MediaStream>;

  abstract readonly options: { iceServers: RTCIceServer[] };
  abstract sendTrickleCandidate(handleId: number, candidate: Candidate): void;
  protected abstract sendHangup(handleId: number): void;

  isAudioSendEnabled = (media?: Media) => isOn(media?.audio, media?.audioSend);
  isAudioRecvEnabled = (media?: Media) => isOn(media?.audio, media?.audioRecv);
  isVideoSendEnabled = (media?: Media) => isOn(media?.video, media?.videoSend);
  isVideoRecvEnabled = (media?: Media) => isOn(media?.video, media?.videoRecv);
  isDataEnabled = (media?: Media) => media?.data === true;
  _isTrickleEnabled = (trickle?: boolean | null) => trickle ?? true;

  /** Creates an offer, or an answer to the gateway's offer. Each connection of a handle does so only once. */
  async _prepareWebrtc(handleId: number, options: DescriptionOptions): Promise<void> {
    const handle = this.pluginHandles.get(handleId);
    if (!handle) return options.error?.(INVALID_HANDLE);
    const stuff = handle.webrtcStuff;
    const isOver = () => handle.webrtcStuff !== stuff;
    try {
      if (!stuff.pc) {
        stuff.streamExternal = Boolean(options.stream);
        stuff.trickle = this._isTrickleEnabled(options.trickle);
        const stream = options.stream ?? (await this.capture(handle, options.media));
        if (isOver() || stuff.pc) {
          // the connection was closed before the camera was ready
          if (stream && !options.stream) releaseStream(stream);
          return;
        }
        this._streamsDone(handle, options.media, stream);
      }
      const description = await this.describe(stuff, options);
      if (isOver() || stuff.sdpSent) return;
      stuff.sdpSent = true;
      options.success?.(description);
    } catch (failure) {
      if (!isOver()) options.error?.(failure as Failure);
    }
  }

  /**
   * Opens camera and microphone in advance. This can take a phone a second, which the gateway can use to get ready.
   * Errors are reported when the offer is created.
   */
  openCamera(): Promise<MediaStream> {
    this.opening ??= environment.mediaDevices.getUserMedia({ audio: true, video: { facingMode: 'user' } });
    return this.opening;
  }

  protected closeUnusedCamera(): void {
    this.opening?.then(releaseStream, () => undefined);
    this.opening = undefined;
  }

  /** Gets camera and microphone. Both are opened even if only one is sent. */
  private async capture(handle: JanusPluginHandle, media?: Media): Promise<MediaStream | undefined> {
    if (!this.isAudioSendEnabled(media) && !this.isVideoSendEnabled(media)) return undefined;
    handle.callbacks.consentDialog?.(true);
    const opening = this.openCamera();
    this.opening = undefined;
    const stream = await opening;
    // without sound the microphone must be off even for the gateway
    for (const sound of stream.getAudioTracks()) sound.enabled = this.isAudioSendEnabled(media);
    return stream;
  }

  /** Creates the connection and adds the tracks to send. */
  private _streamsDone(handle: JanusPluginHandle, media?: Media, stream?: MediaStream): void {
    const stuff = handle.webrtcStuff;
    const { callbacks } = handle;
    // first, so that the camera is turned off again if the browser has no connections
    stuff.myStream = stream;
    const pc = new environment.RTCPeerConnection({ iceServers: this.options.iceServers });
    stuff.pc = pc;
    stuff.watches.push(
      watchConnection(pc, { onPicture: () => callbacks.onpicture?.(), onLost: () => callbacks.onconnectionlost?.() }),
    );
    pc.addEventListener('icecandidate', ({ candidate }) => {
      // an empty candidate ends the list
      if (!candidate?.candidate || !stuff.trickle) return;
      const { candidate: way, sdpMid, sdpMLineIndex } = candidate;
      this.sendTrickleCandidate(handle.id, { candidate: way, sdpMid, sdpMLineIndex });
    });
    pc.addEventListener('track', ({ streams: [remote] }) => {
      // the event fires once for each track of the stream
      if (!remote || remote === stuff.remoteStream) return;
      stuff.remoteStream = remote;
      callbacks.onremotestream?.(remote);
    });
    if (stream) {
      for (const track of stream.getTracks()) pc.addTrack(track, stream);
      if (!stuff.streamExternal) stuff.watches.push(keepOpen(stream, () => pc.getSenders()));
      this.localStream = stream;
      callbacks.onlocalstream?.(stream);
    }
    if (this.isDataEnabled(media)) {
      const channel = pc.createDataChannel('JanusDataChannel', { ordered: false });
      stuff.dataChannel = channel;
      channel.addEventListener('message', ({ data }) => callbacks.ondata?.(data));
      channel.addEventListener('open', () => callbacks.ondataopen?.());
    }
  }

  private async describe(stuff: WebrtcStuff, { jsep, media }: DescriptionOptions): Promise<RTCSessionDescriptionInit> {
    const pc = stuff.pc!;
    if (jsep) {
      await pc.setRemoteDescription(new environment.RTCSessionDescription(jsep));
      this.refuseUnwanted(pc, media);
    }
    const { type, sdp } = jsep ? await pc.createAnswer() : await pc.createOffer();
    if (stuff.mySdp) return { type, sdp };
    stuff.mySdp = sdp;
    const gathering = pc.setLocalDescription({ type, sdp }).catch(() => undefined);
    if (stuff.trickle) return { type, sdp };
    await gathering;
    while (pc.iceGatheringState !== 'complete') {
      await new Promise((resolve) => pc.addEventListener('icegatheringstatechange', resolve, { once: true }));
    }
    return { type, sdp: pc.localDescription!.sdp };
  }

  private refuseUnwanted(pc: RTCPeerConnection, media?: Media): void {
    for (const transceiver of pc.getTransceivers()) {
      const isAudio = transceiver.receiver.track.kind === 'audio';
      if (isAudio ? this.isAudioRecvEnabled(media) : this.isVideoRecvEnabled(media)) continue;
      transceiver.direction = transceiver.sender.track ? 'sendonly' : 'inactive';
    }
  }

  /** Applies the gateway's answer to an offer. */
  async _prepareWebrtcPeer(handleId: number, options: Callbacks & { jsep?: RTCSessionDescriptionInit }): Promise<void> {
    const { jsep, success, error } = options;
    const handle = this.pluginHandles.get(handleId);
    if (!handle) return error?.(INVALID_HANDLE);
    if (!jsep) return error?.('Invalid JSEP');
    const { pc } = handle.webrtcStuff;
    if (!pc) return error?.('No PeerConnection: if this is an answer, use createAnswer and not handleRemoteJsep');
    try {
      await pc.setRemoteDescription(new environment.RTCSessionDescription(jsep));
    } catch (failure) {
      return error?.(failure as Failure);
    }
    success?.();
  }

  /** Closes the connection of a handle. The handle can be used again. */
  _cleanupWebrtc(handleId: number, sendRequest?: boolean): void {
    const handle = this.pluginHandles.get(handleId);
    if (!handle) return;
    if (sendRequest === true) this.sendHangup(handleId);
    const { bitrate, myStream, pc, streamExternal, trickle, watches } = handle.webrtcStuff;
    handle.webrtcStuff = newWebrtcStuff(trickle);
    clearInterval(bitrate.timer);
    for (const watch of watches) watch.remove();
    if (myStream && !streamExternal) releaseStream(myStream);
    pc?.close();
    handle.callbacks.oncleanup?.();
  }

  private findSentTrack(handleId: number, isVideo: boolean): MediaStreamTrack | undefined {
    const { pc, myStream } = this.pluginHandles.get(handleId)?.webrtcStuff ?? {};
    return pc && myStream?.getTracks().find(({ kind }) => kind === (isVideo ? 'video' : 'audio'));
  }

  isMuted(handleId: number, isVideo: boolean): boolean {
    return !this.findSentTrack(handleId, isVideo)?.enabled;
  }

  /**
   * Mutes the sound or the video that is sent, without telling the gateway. Returns false if there is no such track.
   */
  mute(handleId: number, isVideo: boolean, isToMute: boolean): boolean {
    const track = this.findSentTrack(handleId, isVideo);
    if (track) track.enabled = !isToMute;
    return Boolean(track);
  }

  getVolume = (_handleId: number) => 0;

  /** Received video bitrate, measured every second from the first call on. */
  getBitrate(handleId: number): string {
    const handle = this.pluginHandles.get(handleId);
    if (!handle) return INVALID_HANDLE;
    const { bitrate, pc, remoteStream } = handle.webrtcStuff;
    if (!pc) return 'Invalid PeerConnection';
    if (!remoteStream) return 'Remote stream unavailable';
    bitrate.timer ??= setInterval(async () => {
      const { bytesReceived, timestamp } = (await readVideo(pc).catch(() => undefined)) ?? {};
      if (bytesReceived === undefined || timestamp === undefined) return;
      const { bsbefore, tsbefore } = bitrate;
      Object.assign(bitrate, { bsbefore: bytesReceived, tsbefore: timestamp });
      if (bsbefore === undefined || tsbefore === undefined || timestamp === tsbefore) return;
      bitrate.value = `${Math.round((8 * (bytesReceived - bsbefore)) / (timestamp - tsbefore))} kbits/sec`;
    }, BITRATE_INTERVAL);
    return bitrate.value ?? NO_BITRATE;
  }

  /** Switches to the phone's other camera. Returns whether there is one. */
  async changeLocalCamera(): Promise<boolean> {
    const stream = this.localStream;
    const connections = Array.from(this.pluginHandles.values(), ({ webrtcStuff }) => webrtcStuff.pc);
    return Boolean(stream) && switchCamera(stream!, () => connections.flatMap((pc) => pc?.getSenders() ?? []));
  }

  _sendData(handleId: number, { text, success, error }: Callbacks & { text?: string }): void {
    const handle = this.pluginHandles.get(handleId);
    if (!handle) return error?.(INVALID_HANDLE);
    if (!text) return error?.('Invalid text');
    try {
      handle.webrtcStuff.dataChannel!.send(text);
    } catch (failure) {
      return error?.(failure as Failure);
    }
    success?.();
  }

  /** Sends phone key tones (DTMF). */
  _sendDtmf(handleId: number, { dtmf, error }: DtmfOptions): void {
    const stuff = this.pluginHandles.get(handleId)?.webrtcStuff;
    if (!stuff) return error?.(INVALID_HANDLE);
    stuff.dtmfSender ??= stuff.pc?.getSenders().find(({ track }) => track?.kind === 'audio')?.dtmf ?? undefined;
    if (!stuff.dtmfSender) return error?.('Invalid DTMF configuration');
    if (!dtmf) return error?.('Invalid DTMF parameters');
    if (!dtmf.tones) return error?.('Invalid DTMF string');
    stuff.dtmfSender.insertDTMF(dtmf.tones, dtmf.duration ?? 500, dtmf.gap ?? 50);
  }

  /** Lists cameras, microphones and speakers. The list is empty without permission. */
  async listDevices(callback: (devices: MediaDeviceInfo[]) => void): Promise<void> {
    let devices: MediaDeviceInfo[] = [];
    try {
      // browsers reveal the names of the devices only while one of them is open
      const stream = await environment.mediaDevices.getUserMedia({ audio: true, video: true });
      devices = await environment.mediaDevices.enumerateDevices().finally(() => releaseStream(stream));
    } catch {
      // no camera or no permission
    }
    callback(devices);
  }
}
