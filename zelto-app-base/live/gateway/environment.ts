import type { mediaDevices, RTCPeerConnection, RTCSessionDescription } from 'platform/webrtc';

interface Environment {
  mediaDevices: typeof mediaDevices;
  RTCPeerConnection: typeof RTCPeerConnection;
  RTCSessionDescription: typeof RTCSessionDescription;
}

/** The browser features that all clients use. */
export const environment = {} as Environment;

/** Must be called once before creating a client. */
export function setupJanusEnvironment(given: Environment): void {
  Object.assign(environment, given);
}
