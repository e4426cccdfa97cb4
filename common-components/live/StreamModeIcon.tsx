/*
 * Maps a stream mode to its icon, so that callers pass a size and a colour and needn't know which
 * icon set it is drawn from.
 */
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome, MaterialIcons } from 'common-components/icons/iconSets';
import {
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_STREAM_MODE_VIDEO_CALL,
} from 'zelto-app-base/model/streams';

interface StreamModeIconProps {
  /** Unknown modes have no icon. */
  mode?: string;
  size: number;
  color: string;
}

/** Icon for a chatcam, livecam or video call. */
export function StreamModeIcon({ mode, size, color }: StreamModeIconProps) {
  switch (mode) {
    case CHAT_CAM_STREAM_MODE_CHATCAM:
      return <AppIcon name="chatcam" size={size} color={color} />;
    case CHAT_CAM_STREAM_MODE_LIVECAM:
      return <FontAwesome name="video-camera" size={size} color={color} />;
    case CHAT_CAM_STREAM_MODE_VIDEO_CALL:
      return <MaterialIcons name="call" size={size} color={color} />;
    // Also reached when the mode is missing, so a caller can hand over the field of a record
    // unchecked.
    default:
      return null;
  }
}
