import { openMedia } from './microphone';

export { keepOpen, releaseStream, switchCamera } from './camera';
export { StreamView, type StreamViewProps } from './StreamView';

export const mediaDevices = {
  getUserMedia: openMedia,
  enumerateDevices: () => navigator.mediaDevices.enumerateDevices(),
};

export const { RTCPeerConnection, RTCSessionDescription } = globalThis;

/** Throws immediately if the URL is invalid or not allowed on a secure page. */
export const openSocket = (address: string, protocol: string) => new WebSocket(address, protocol);
