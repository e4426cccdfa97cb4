import type { StreamInfo } from 'zelto-app-base/live/state';
import { STATUS_CHAT_CAM, STATUS_LIVE_CAM } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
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
