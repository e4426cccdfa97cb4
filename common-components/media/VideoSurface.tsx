import { memo } from 'react';
import { Video, type VideoProps } from 'platform/video';
import { contentStyle, type VideoShape } from './videoShape';

interface VideoSurfaceProps extends VideoShape, Omit<VideoProps, 'source' | 'style'> {
  uri: string;
}

/** The playing video without its controls, because these are redrawn every second. */
export const VideoSurface = memo(function VideoSurface(props: VideoSurfaceProps) {
  return <Video {...props} source={{ uri: props.uri }} style={contentStyle(props)} />;
});
