import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome, MaterialIcons } from 'common-components/icons/iconSets';

export interface StreamModeIconProps {
  /** Nothing is drawn for an unknown one. */
  mode?: string;
  size: number;
  color: string;
}

/** Tells a chatcam from a livecam and from a video call. */
export function StreamModeIcon({ mode, size, color }: StreamModeIconProps) {
  switch (mode) {
    case 'chatcam':
      return <AppIcon name="chatcam" size={size} color={color} />;
    case 'livestream':
      return <FontAwesome name="video-camera" size={size} color={color} />;
    case 'videocall':
      return <MaterialIcons name="call" size={size} color={color} />;
    default:
      return null;
  }
}
