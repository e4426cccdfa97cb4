/*
 * Puts a remote control for live video on globalThis.phone, so that a test can use the app's
 * operations without screens. Its methods dispatch operations to the store, and results are read
 * back through selectStream. The current view is kept between calls, because leaving needs the
 * object that watching began with. A single video element plays the watched stream and counts its
 * frames.
 */
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import * as operations from './offered';
import { selectStream } from './selectors';
import type { LiveView } from './watching/keeper';

const { dispatch, getState } = store;

declare global {
  /** Live video without its screens, for tests. */
  var phone: {
    signIn(userId: string): void;
    publish(): Promise<void>;
    watch(streamerId: string): Promise<void>;
    /** Ends the user's own stream. */
    close(): void;
    stopWatching(): void;
    /** Like changing from one network to another. */
    loseConnection(streamerId: string): void;
    getStatus(streamerId: string): string | undefined;
    /** Number of video frames drawn so far. */
    countPictures(streamerId: string): number;
    /** Whether camera or microphone is on. */
    isFilming(): boolean;
  };
}

const captured: MediaStreamTrack[] = [];
/**
 * The browser's own function is kept before it is replaced, or the wrapper would call itself. It
 * must stay bound, as it throws when called without its mediaDevices object.
 */
const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
// Tracks are remembered even after they end, so isFilming can check later whether one was left on.
navigator.mediaDevices.getUserMedia = async (wanted) => {
  const stream = await getUserMedia(wanted);
  captured.push(...stream.getTracks());
  return stream;
};

const video = document.createElement('video');
// Browsers may refuse to start a video with sound before the user has touched the page.
video.muted = true;
document.body.append(video);

let view: LiveView | undefined;

function stopWatching(): void {
  if (view) dispatch(operations.leaveStream(view));
  view = undefined;
}

globalThis.phone = {
  signIn: (userId) => void dispatch(openSession({ token: `${userId}.phone`, userId }, false)),
  // The promise settles through the callbacks in the options, not when dispatch returns.
  publish: () =>
    new Promise((resolve, reject) => {
      const options = { autoPublish: true, streamMode: 'livestream', resolve: () => resolve(), reject } as const;
      void dispatch(operations.preparePublishStream(options));
    }),
  async watch(streamerId) {
    await dispatch(operations.getChatcamInfo({ id: streamerId }));
    // The previous view must be left before it is overwritten, since leaveStream needs that
    // object.
    stopWatching();
    view = { streamerId, autoPlay: true, wantsSound: true };
    dispatch(operations.watchStream(view));
  },
  close: () => void dispatch(operations.closeCamStream()),
  stopWatching,
  // Only the signalling socket is closed, and the store is not told. The stream must already have
  // a connection, or this throws.
  loseConnection: (streamerId) =>
    (selectStream(getState(), streamerId)!.janus as unknown as { webSocket: WebSocket }).webSocket.close(),
  getStatus: (streamerId) => selectStream(getState(), streamerId)?.status.replace('CHAT_CAM_STATUS_', ''),
  countPictures(streamerId) {
    const stream = selectStream(getState(), streamerId)?.stream ?? null;
    // Setting srcObject restarts loading even with the same stream, so it is set only on a change.
    if (video.srcObject !== stream) video.srcObject = stream;
    // Playing can be interrupted by a newly set stream. The failure is ignored because the next
    // count tries again.
    if (video.paused) void video.play().catch(() => undefined);
    return video.getVideoPlaybackQuality().totalVideoFrames;
  },
  isFilming: () => captured.some(({ readyState }) => readyState === 'live'),
};
