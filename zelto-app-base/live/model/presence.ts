import type { StreamInfo } from 'zelto-app-base/live/state';
import { STATUS_CHAT_CAM, STATUS_LIVE_CAM } from 'zelto-app-base/model/domain';
import type { StreamMode } from 'zelto-app-base/model/streams';

const STATUSES: { [Mode in StreamMode]?: string } = { chatcam: STATUS_CHAT_CAM, livestream: STATUS_LIVE_CAM };

/** What the mark over somebody's avatar says while they are live. */
export const getLiveStatus = (stream?: StreamInfo) => (stream?.alive ? STATUSES[stream.streamMode] : undefined);
