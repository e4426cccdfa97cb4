export type { VideoEvents } from './player';
export { Video, type VideoHandle, type VideoProps } from './Video';
export { openPlayer, videoInfo, type YoutubeInfo, type YoutubePlayerOptions } from './youtube';
