/*
 * Checks the WebRTC half of the gateway client against fake tracks, streams and connections.
 * Before each test the fakes are installed through `setupJanusEnvironment` and the clock is
 * replaced, so that polling can be advanced by hand. A typical test attaches a handle to a
 * connected client, sets what `getUserMedia` or `reports` delivers, and reaches the connection
 * that the client made through `Connection.latest`. It then looks at callbacks, sent messages or
 * the state of the tracks.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { environment } from './environment';
import { setupJanusEnvironment } from './index';
import { connectClient } from './testing';

class Track {
  enabled = true;
  readyState = 'live';
  constructor(readonly kind: string) {}
  stop = () => void (this.readyState = 'ended');
}

/**
 * `removeTrack` replaces the list instead of changing it, so tracks fetched earlier can still be
 * checked after cleanup.
 */
class Stream {
  private tracks = [new Track('audio'), new Track('video')];
  getTracks = () => Array.from(this.tracks);
  getAudioTracks = () => this.tracks.filter(({ kind }) => kind === 'audio');
  removeTrack = (track: Track) => void (this.tracks = this.tracks.filter((other) => other !== track));
}

/** The statistics that the browser returns for the connection. */
let reports: object[];

/**
 * Extends `EventTarget` so that tests can dispatch `icecandidate` and `track` events themselves.
 * It has no `iceGatheringState`, so the tests rely on trickle being on by default.
 */
class Connection extends EventTarget {
  static latest?: Connection;
  isClosed = false;
  constructor() {
    super();
    Connection.latest = this;
  }
  addTrack = vi.fn();
  getSenders = () => [];
  getTransceivers = () => [];
  /**
   * Reads `reports` at call time, so a test can assign new statistics between two polls.
   */
  getStats = async () => new Map(reports.entries());
  createOffer = async () => ({ type: 'offer', sdp: 'ours' });
  createAnswer = async () => ({ type: 'answer', sdp: 'ours' });
  setLocalDescription = async () => undefined;
  setRemoteDescription = vi.fn(async () => undefined);
  close = () => void (this.isClosed = true);
}

const getUserMedia = vi.fn<() => Promise<MediaStream>>();

beforeEach(() => {
  Connection.latest = undefined;
  getUserMedia.mockReset();
  reports = [];
  vi.useFakeTimers();
  setupJanusEnvironment({
    mediaDevices: { getUserMedia, enumerateDevices: async () => [] },
    RTCPeerConnection: Connection as unknown as typeof RTCPeerConnection,
    RTCSessionDescription: Object as unknown as typeof RTCSessionDescription,
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('sends camera and microphone until it is cleaned up, and can start again', async () => {
  const stream = new Stream();
  const tracks = stream.getTracks();
  getUserMedia.mockResolvedValue(stream as unknown as MediaStream);
  const { attach, socket } = connectClient();
  const [onlocalstream, consentDialog, success] = [vi.fn(), vi.fn(), vi.fn()];
  const handle = attach(7, { onlocalstream, consentDialog });
  const media = { audioRecv: false, videoRecv: false, audioSend: false, videoSend: true };
  await handle.createOffer({ media, success });
  expect(getUserMedia).toHaveBeenCalledExactlyOnceWith({ audio: true, video: { facingMode: 'user' } });
  expect([consentDialog.mock.calls, onlocalstream.mock.calls]).toEqual([[[true]], [[stream]]]);
  expect(success.mock.calls).toEqual([[{ type: 'offer', sdp: 'ours' }]]);
  // Evaluated from left to right: the microphone was opened but disabled by `audioSend: false`,
  // and `unmuteAudio` returns true because the track exists, after which it is no longer muted.
  expect([handle.isAudioMuted(), handle.isVideoMuted(), handle.unmuteAudio(), handle.isAudioMuted()]).toEqual([
    true,
    false,
    true,
    false,
  ]);

  const candidate = { candidate: 'candidate:1', sdpMid: '0', sdpMLineIndex: 0 };
  const connection = Connection.latest!;
  // Only the first of the three is sent on; an empty candidate and `null` both mark the end of the
  // list.
  for (const way of [candidate, { candidate: '' }, null]) {
    connection.dispatchEvent(Object.assign(new Event('icecandidate'), { candidate: way }));
  }
  expect(socket.take()).toMatchObject([{ janus: 'trickle', candidate, handle_id: 7 }]);

  // The description of this connection was already handed over, so `success` isn't called again.
  // `hangup` gives the handle a fresh state, and therefore the offer after it counts.
  await handle.createOffer({ media, success });
  expect(success).toHaveBeenCalledTimes(1);
  handle.hangup(true);
  expect(socket.take()).toMatchObject([{ janus: 'hangup', handle_id: 7 }]);
  expect([connection.isClosed, tracks.map(({ readyState }) => readyState)]).toEqual([true, ['ended', 'ended']]);
  await handle.createOffer({ media, success });
  expect(success).toHaveBeenCalledTimes(2);
});

it('answers an offer without opening the camera', async () => {
  const { attach } = connectClient();
  const success = vi.fn();
  const handle = attach(7);
  const jsep = { type: 'offer', sdp: 'theirs' } as const;
  await handle.createAnswer({ jsep, media: { audioSend: false, videoSend: false, audioRecv: true }, success });
  expect(Connection.latest!.setRemoteDescription).toHaveBeenCalledExactlyOnceWith(jsep);
  expect(success).toHaveBeenCalledExactlyOnceWith({ type: 'answer', sdp: 'ours' });
  expect(getUserMedia).not.toHaveBeenCalled();
  // No track is sent, which reads as muted, and `muteAudio` returns false because there is nothing
  // to mute.
  expect([handle.isAudioMuted(), handle.muteAudio()]).toEqual([true, false]);
});

it('reports that the camera is missing or not allowed', async () => {
  const failure = new DOMException('', 'NotAllowedError');
  getUserMedia.mockRejectedValue(failure);
  const error = vi.fn();
  await connectClient().attach(7).createOffer({ error });
  expect(error).toHaveBeenCalledExactlyOnceWith(failure);
});

it.each(['for an offer', 'ahead of it'])(
  'turns off a camera that was opened %s if the stream has ended meanwhile',
  async (when) => {
    // The promise runs its function at once, so `open` is set before it is needed. Until it is
    // called, the camera counts as still opening.
    let open: (stream: MediaStream) => void;
    getUserMedia.mockReturnValue(new Promise((resolve) => (open = resolve)));
    const { attach, client } = connectClient();
    const [success, error] = [vi.fn(), vi.fn()];
    const opened = when === 'ahead of it' ? client.openCamera() : attach(7).createOffer({ success, error });
    // Ends the session while the camera is pending. The offer finds its `webrtcStuff` replaced and
    // releases the stream, whereas a camera opened in advance is released by `closeUnusedCamera`.
    client.destroySession();
    const stream = new Stream();
    const tracks = stream.getTracks();
    open!(stream as unknown as MediaStream);
    await opened;
    expect(tracks.map(({ readyState }) => readyState)).toEqual(['ended', 'ended']);
    expect([Connection.latest, success.mock.calls, error.mock.calls]).toEqual([undefined, [], []]);
  },
);

it('turns the camera off again in a browser without connections', async () => {
  // Constructing `undefined` throws a `TypeError`. The stream has been stored in `myStream` by
  // then, so `destroySession` can still find and stop it.
  setupJanusEnvironment({ ...environment, RTCPeerConnection: undefined as never });
  const stream = new Stream();
  const tracks = stream.getTracks();
  getUserMedia.mockResolvedValue(stream as unknown as MediaStream);
  const { attach, client } = connectClient();
  const error = vi.fn();
  await attach(7).createOffer({ error });
  expect(error).toHaveBeenCalledExactlyOnceWith(expect.any(TypeError));
  client.destroySession();
  expect(tracks.map(({ readyState }) => readyState)).toEqual(['ended', 'ended']);
});

it('never stops a stream that was opened elsewhere', async () => {
  const stream = new Stream();
  const handle = connectClient().attach(7);
  await handle.createOffer({ stream: stream as unknown as MediaStream });
  handle.hangup();
  expect(stream.getTracks().map(({ readyState }) => readyState)).toEqual(['live', 'live']);
});

/**
 * The audio report has a huge byte count, which would spoil the bitrate if it were included.
 */
const arrived = (framesDecoded: number, bytesReceived = 0, timestamp = 0) => [
  { type: 'inbound-rtp', kind: 'audio', bytesReceived: 9_999_999 },
  { type: 'inbound-rtp', kind: 'video', framesDecoded, bytesReceived, timestamp },
];

it('measures the received video', async () => {
  const handle = connectClient().attach(7);
  expect(handle.getBitrate()).toBe('Invalid PeerConnection');
  await handle.createAnswer({ media: { audioSend: false, videoSend: false } });
  expect(handle.getBitrate()).toBe('Remote stream unavailable');
  Connection.latest!.dispatchEvent(Object.assign(new Event('track'), { streams: [new Stream()] }));
  // This call starts the measuring timer, so it must come before the samples.
  expect(handle.getBitrate()).toBe('0 kbits/sec');
  reports = arrived(1, 1000, 500);
  await vi.advanceTimersByTimeAsync(1000);
  // The first sample only sets the base. This one adds 256,000 bytes in 1000 ms: 8 * 256,000 /
  // 1000 = 2048 bits per ms, which equals kbits per second.
  reports = arrived(2, 257_000, 1500);
  await vi.advanceTimersByTimeAsync(1000);
  expect(handle.getBitrate()).toBe('2048 kbits/sec');
});

it('reports the first frame, and after it a lost connection when the video stands still for five seconds', async () => {
  const [onconnectionlost, onpicture] = [vi.fn(), vi.fn()];
  const handle = connectClient().attach(7, { onconnectionlost, onpicture });
  await handle.createAnswer({ media: { audioSend: false, videoSend: false } });
  reports = arrived(0);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onpicture).not.toHaveBeenCalled();
  reports = arrived(20);
  await vi.advanceTimersByTimeAsync(5000);
  reports = arrived(40);
  await vi.advanceTimersByTimeAsync(5000);
  // Covers the first ten seconds without a frame too: waiting for the first picture doesn't count
  // as a loss.
  expect(onconnectionlost).not.toHaveBeenCalled();
  // Twice the five seconds, so a repeated report would show up in the count.
  await vi.advanceTimersByTimeAsync(10_000);
  expect([onpicture.mock.calls.length, onconnectionlost.mock.calls.length]).toEqual([1, 1]);
});
