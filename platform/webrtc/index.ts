import { openMedia } from './microphone';

export { keepOpen, releaseStream, switchCamera } from './camera';
export { StreamView, type StreamViewProps } from './StreamView';

/** Camera and microphone of the phone. */
export const mediaDevices = {
  getUserMedia: openMedia,
  enumerateDevices: () => navigator.mediaDevices.enumerateDevices(),
};

export const { RTCPeerConnection, RTCSessionDescription } = globalThis;

/** Fails at once for an address that is none, or that a secure page may not reach. */
export const openSocket = (address: string, protocol: string) => new WebSocket(address, protocol);
