import { memo } from 'react';
import { Video, type VideoProps } from 'platform/video';
import { contentStyle, type VideoShape } from './videoShape';

interface VideoSurfaceProps extends VideoShape, Omit<VideoProps, 'source' | 'style'> {
  uri: string;
}

/** The running video, apart from its controls, which are drawn anew each second. */
export const VideoSurface = memo(function VideoSurface(props: VideoSurfaceProps) {
  return <Video {...props} source={{ uri: props.uri }} style={contentStyle(props)} />;
});
