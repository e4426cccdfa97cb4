import { memo, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TvStaticBackground } from 'common-components/indicators/TvStaticBackground';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Image } from 'platform/images';
import { nextFrame } from 'platform/layout';
import type { VideoEvents, VideoHandle, VideoProps } from 'platform/video';
import { formalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import {
  ERROR_FULL_DISK,
  ERROR_NOT_FOUND,
  ERROR_OUT_OF_MEMORY,
  ERROR_PLAY_FAIL,
  ERROR_UNKNOWN,
  ERROR_UNRECOGNIZED_FORMAT,
  MEDIA_STATUS_READY,
  TIME_SEC,
} from 'zelto-app-base/model/domain';
import { resumePoint } from './resumePoint';
import { contentStyle, cornersOf, type VideoShape } from './videoShape';
import { VideoStatus } from './VideoStatus';
import { VideoSurface } from './VideoSurface';

/** All times are in milliseconds. */
export interface VideoPlayerProps extends VideoShape {
  /** A web address or a file of the phone. */
  streamUri?: string;
  /** Whether it isn't the playing one: then it holds no player and shows its cover. */
  stopped: boolean;
  paused?: boolean;
  muted?: boolean;
  repeat?: boolean;
  /** Where it was left the last time. */
  progress?: number;
  playableDuration?: number;
  /** One of the media errors: any but 0 shows `videoLoadingFailString` in place of the video. */
  error?: number | null;
  /** Of the service's work on the video, "ready" once it is done. */
  status?: string;
  coverUrl?: string;
  viewCount?: number;
  networkType?: string;
  resizeMode?: VideoProps['resizeMode'];
  showControls?: boolean;
  isFullScreen?: boolean;
  /** Whether there is a button that leads to full screen. */
  allowedFullScreen?: boolean;
  pictureInPictureButtonHidden?: boolean;
  /** The noise of an empty channel while there is no picture. */
  showTvStaticEffect?: boolean;
  playInBackground?: boolean;
  style?: StyleProp<ViewStyle>;
  videoLoadingFailString?: string;
  /** Whether these guides are done. */
  tutorialVidePlayerControls?: boolean;
  tutorialVidePlayerFreeData?: boolean;
  /** The position, whenever it differs from `progress`. */
  onProgress?(position: number): void;
  onEnd?(): void;
  /** With one of the media errors. */
  onError?(kind: number): void;
  /** The length, where `playableDuration` doesn't tell it. */
  onChangePlayableDuration?(duration: number): void;
  /** `stopped` has become true: now is the time to keep the position. */
  onStopPlayer?(): void;
  onPlay?(): void;
  onPause?(): void;
  onResume?(): void;
  /** The mute button, or a phone that lets no sound start without a touch. */
  onMute?(): void;
  onUnmute?(): void;
  onEnterFullScreen?(): void;
  onExitFullScreen?(): void;
  onPlayPictureInPicture?(): void;
  onPress?(): void;
  onFinishTutorialControls?(): void;
  onFinishTutorialFreeData?(): void;
}

const ERROR_KINDS: Record<number, number> = {
  [-11800]: ERROR_UNKNOWN,
  [-1100]: ERROR_NOT_FOUND,
  [-11801]: ERROR_OUT_OF_MEMORY,
  [-11807]: ERROR_FULL_DISK,
  [-11828]: ERROR_UNRECOGNIZED_FORMAT,
};

/** What is shown at the time: a start or a stop takes up the address anew. */
interface Run {
  streamUri?: string;
  stopped: boolean;
}

function VideoPlayerView(props: VideoPlayerProps) {
  const { stopped, paused = false, muted = true, repeat = false, error, status, coverUrl } = props;
  const [run, setRun] = useState<Run>({ streamUri: props.streamUri, stopped });
  const [isDisplayed, setDisplayed] = useState(false);
  const [isHalted, setHalted] = useState(false);
  if (run.stopped !== stopped || (!run.streamUri && props.streamUri)) {
    setRun({ streamUri: props.streamUri, stopped });
    setHalted(false);
  }
  const uri = formalizeLocalFileUri(run.streamUri, true);

  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const wasStopped = useRef(stopped);
  useLayoutEffect(() => {
    if (stopped && !wasStopped.current) latest.current.onStopPlayer?.();
    wasStopped.current = stopped;
  }, [stopped]);

  const surface = useRef<VideoHandle>(null);
  const [events] = useState<VideoEvents>(() => ({
    onLoad({ duration }) {
      const { progress, playableDuration, onChangePlayableDuration } = latest.current;
      if (!playableDuration) onChangePlayableDuration?.(duration * TIME_SEC);
      const point = resumePoint({ progress, playableDuration }, duration * TIME_SEC);
      if (point) nextFrame(() => surface.current?.seek(point / TIME_SEC));
    },
    onReadyForDisplay: () => setDisplayed(true),
    onProgress({ currentTime }) {
      const position = Math.round(currentTime * TIME_SEC);
      if (position !== latest.current.progress) latest.current.onProgress?.(position);
    },
    onEnd: () => latest.current.onEnd?.(),
    onError: ({ error: { code } }) => latest.current.onError?.(ERROR_KINDS[code] ?? ERROR_PLAY_FAIL),
    onSoundRefused: () => latest.current.onMute?.(),
    onHalt: () => setHalted(true),
  }));

  if (error || (status && status !== MEDIA_STATUS_READY)) {
    return <VideoStatus status={status} ratio={props.ratio} failure={props.videoLoadingFailString} />;
  }
  const isRunning = !stopped && Boolean(uri);
  const hasCover = stopped && Boolean(coverUrl);
  return (
    <View style={[styles.frame, cornersOf(props), props.style]}>
      {isRunning ? (
        <VideoSurface
          {...events}
          ref={surface}
          uri={uri!}
          poster={coverUrl}
          muted={muted}
          paused={paused || isHalted}
          repeat={repeat}
          resizeMode={props.resizeMode}
          playInBackground={props.playInBackground}
          ratio={props.ratio}
          maxWidth={props.maxWidth}
          maxHeight={props.maxHeight}
          {...cornersOf(props)}
        />
      ) : (
        <View style={contentStyle(props)}>
          {hasCover ? <Image source={{ uri: coverUrl }} resizeMode="contain" style={StyleSheet.absoluteFill} /> : null}
        </View>
      )}
      {props.showTvStaticEffect && (stopped ? !hasCover : !isDisplayed) ? (
        <TvStaticBackground style={StyleSheet.absoluteFill} />
      ) : null}
    </View>
  );
}

/** One video in its frame: running, or with its cover while it isn't the playing one. */
export const VideoPlayer = memo(VideoPlayerView);

const styles = StyleSheet.create({
  frame: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden', backgroundColor: 'black' },
});
