import type { StreamInfo } from 'zelto-app-base/live/state';
import { STATUS_CHAT_CAM, STATUS_LIVE_CAM } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
  type StreamStatus,
} from 'zelto-app-base/model/streams';

const STATUSES: { [Mode in StreamMode]?: string } = { chatcam: STATUS_CHAT_CAM, livestream: STATUS_LIVE_CAM };

/** The status to show on the avatar of a person who is live. */
export const getLiveStatus = (stream?: StreamInfo) => (stream?.alive ? STATUSES[stream.streamMode] : undefined);

const ACTIVE: readonly StreamStatus[] = [CHAT_CAM_STATUS_INITIALIZING, CHAT_CAM_STATUS_READY, CHAT_CAM_STATUS_STREAMING];

/** Whether this phone sends or receives the stream, or is connecting. */
export const isActive = ({ status }: StreamInfo) => ACTIVE.includes(status);

/** Whether the user's camera is in use. A livecam that is only prepared makes room for another stream. */
export const isBusy = (camera?: StreamInfo) =>
  Boolean(camera) && (camera!.alive || (isActive(camera!) && camera!.streamMode === CHAT_CAM_STREAM_MODE_CHATCAM));

/** Whether a watched stream is reconnecting. The last picture stays meanwhile. */
export const isReconnecting = ({ status, stream, streamType }: StreamInfo) =>
  streamType === CHAT_CAM_TYPE_SUBCRIBERS && status !== CHAT_CAM_STATUS_STREAMING && Boolean(stream);

/** Whether the stream is live, or is being watched. */
export const isOn = (stream?: StreamInfo) =>
  Boolean(stream) && (stream!.status === CHAT_CAM_STATUS_STREAMING || isReconnecting(stream!));

/** Whether the user can watch without asking or typing a passcode first. */
export const mayWatch = ({ passcode, subscribeMode }: Pick<StreamInfo, 'passcode' | 'subscribeMode'>) =>
  subscribeMode === CHAT_CAM_PRIVACY_PUBLIC || (subscribeMode === CHAT_CAM_PRIVACY_PASSCODE && Boolean(passcode));
