/*
 * Importing this module fills the environment with the platform's WebRTC features as a side
 * effect, so importers can create clients without calling `setupJanusEnvironment` themselves.
 */
import { mediaDevices, RTCPeerConnection, RTCSessionDescription } from 'platform/webrtc';
import { setupJanusEnvironment } from './environment';

export { setupJanusEnvironment };
export { JanusClient, type AttachOptions, type JanusOptions } from './JanusClient';
export type { DescriptionOptions, HandleCallbacks, JanusPluginHandle, Media, SendOptions } from './JanusPluginHandle';
export type { Failure, PluginData } from './messages';

setupJanusEnvironment({ mediaDevices, RTCPeerConnection, RTCSessionDescription });
