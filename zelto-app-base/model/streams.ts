import { build } from 'platform/device';

/**
 * Who may watch a stream. For a viewer, "unknown" means that they must ask first, "passcode" that they need the
 * passcode, and "anyone" that they may watch.
 */
export const CHAT_CAM_PRIVACY_UNKNOWN = 'unknown';
export const CHAT_CAM_PRIVACY_PUBLIC = 'anyone';
export const CHAT_CAM_PRIVACY_PASSCODE = 'passcode';
/** Viewers must ask, and the streamer decides. */
export const CHAT_CAM_PRIVACY_REQUEST = 'request';
export const CHAT_CAM_PRIVACY_CONNECTS = 'connect';
export const CHAT_CAM_PRIVACY_FRIENDS = 'friend';
export const CHAT_CAM_PRIVACY_WHITELIST = 'whitelist';

export type ChatCamPrivacyScope =
  | typeof CHAT_CAM_PRIVACY_UNKNOWN
  | typeof CHAT_CAM_PRIVACY_PUBLIC
  | typeof CHAT_CAM_PRIVACY_PASSCODE
  | typeof CHAT_CAM_PRIVACY_REQUEST
  | typeof CHAT_CAM_PRIVACY_CONNECTS
  | typeof CHAT_CAM_PRIVACY_FRIENDS
  | typeof CHAT_CAM_PRIVACY_WHITELIST;

/** Address of the video gateway, if the service names none. */
export const JANUS_SERVER = build.JANUS_SERVER ?? '';
/** Without it, the gateway is reachable only in the same network. */
export const STUN_SERVER = build.STUN_SERVER ?? '';

export const JANUS_VIDEO_ROOM_PLUGIN = 'janus.plugin.videoroom';
export const JANUS_STREAMING_PLUGIN = 'janus.plugin.streaming';

/** Video without sound for contacts, shown in a small window. */
export const CHAT_CAM_STREAM_MODE_CHATCAM = 'chatcam';
/** Video and sound, with the chat of the streamer's room. */
export const CHAT_CAM_STREAM_MODE_LIVECAM = 'livestream';
export const CHAT_CAM_STREAM_MODE_VIDEO_CALL = 'videocall';

export type StreamMode =
  | typeof CHAT_CAM_STREAM_MODE_CHATCAM
  | typeof CHAT_CAM_STREAM_MODE_LIVECAM
  | typeof CHAT_CAM_STREAM_MODE_VIDEO_CALL;

/** The gateway plugin that serves the viewers. */
export const CHAT_CAM_SOURCE_STREAMING = 'streaming';
export const CHAT_CAM_SOURCE_VIDEO_ROOM = 'videoroom';

export type StreamSource = typeof CHAT_CAM_SOURCE_STREAMING | typeof CHAT_CAM_SOURCE_VIDEO_ROOM;

/** The user's own stream. */
export const CHAT_CAM_TYPE_PUBLISHERS = 'CHAT_CAM_TYPE_PUBLISHERS';
/** All other streams, watched or not. */
// misspelt, but others rely on this name
export const CHAT_CAM_TYPE_SUBCRIBERS = 'CHAT_CAM_TYPE_SUBCRIBERS';

export type StreamType = typeof CHAT_CAM_TYPE_PUBLISHERS | typeof CHAT_CAM_TYPE_SUBCRIBERS;

export const CHAT_CAM_STATUS_NOT_READY = 'CHAT_CAM_STATUS_NOT_READY';
export const CHAT_CAM_STATUS_INITIALIZING = 'CHAT_CAM_STATUS_INITIALIZING';
/** The connection is prepared, but not open yet. */
export const CHAT_CAM_STATUS_READY = 'CHAT_CAM_STATUS_READY';
/** The user's own stream is live, or video of a watched stream arrives. */
export const CHAT_CAM_STATUS_STREAMING = 'CHAT_CAM_STATUS_STREAMING';
/** A watched stream has ended. */
export const CHAT_CAM_STATUS_END = 'CHAT_CAM_STATUS_END';
export const CHAT_CAM_STATUS_ERROR = 'CHAT_CAM_STATUS_ERROR';

export type StreamStatus =
  | typeof CHAT_CAM_STATUS_NOT_READY
  | typeof CHAT_CAM_STATUS_INITIALIZING
  | typeof CHAT_CAM_STATUS_READY
  | typeof CHAT_CAM_STATUS_STREAMING
  | typeof CHAT_CAM_STATUS_END
  | typeof CHAT_CAM_STATUS_ERROR;

/** Highest bit rate to send, in bits per second. */
export const CHAT_CAM_3G_BIT_RATE = 256_000;
export const CHAT_CAM_WIFI_BIT_RATE = 512_000;
export const LIVE_STREAM_3G_BIT_RATE = 1_024_000;
export const LIVE_STREAM_WIFI_BIT_RATE = 2_048_000;
