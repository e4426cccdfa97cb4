import type { mediaDevices, RTCPeerConnection, RTCSessionDescription } from 'platform/webrtc';

interface Environment {
  mediaDevices: typeof mediaDevices;
  RTCPeerConnection: typeof RTCPeerConnection;
  RTCSessionDescription: typeof RTCSessionDescription;
}

/** What all clients capture, connect and describe with. */
export const environment = {} as Environment;

/** To be called once, before there is a client. */
export function setupJanusEnvironment(given: Environment): void {
  Object.assign(environment, given);
}
