import type { StreamInfo } from 'zelto-app-base/live/state';
import { STATUS_CHAT_CAM, STATUS_LIVE_CAM } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
  type StreamStatus,
} from 'zelto-app-base/model/streams';

const STATUSES: { [Mode in StreamMode]?: string } = { chatcam: STATUS_CHAT_CAM, livestream: STATUS_LIVE_CAM };

/** What the mark over somebody's avatar says while they are live. */
export const getLiveStatus = (stream?: StreamInfo) => (stream?.alive ? STATUSES[stream.streamMode] : undefined);

const ACTIVE: readonly StreamStatus[] = [
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
];

/** Whether this phone sends or receives the stream, or is about to. */
export const isActive = ({ status }: StreamInfo) => ACTIVE.includes(status);

/** Whether a watched stream has lost its line: the last picture stands until the next one is there. */
export const isReturning = ({ status, stream, streamType }: StreamInfo) =>
  streamType === CHAT_CAM_TYPE_SUBCRIBERS && status !== CHAT_CAM_STATUS_STREAMING && Boolean(stream);

/** Whether the own stream is on air, or the user is in the middle of watching another one. */
export const isOn = (stream?: StreamInfo) =>
  Boolean(stream) && (stream!.status === CHAT_CAM_STATUS_STREAMING || isReturning(stream!));

/** Whether the service lets the user watch as it stands: some streamers want to be asked, or a passcode. */
export const mayWatch = ({ passcode, subscribeMode }: Pick<StreamInfo, 'passcode' | 'subscribeMode'>) =>
  subscribeMode === CHAT_CAM_PRIVACY_PUBLIC || (subscribeMode === CHAT_CAM_PRIVACY_PASSCODE && Boolean(passcode));
