import { memo, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TvStaticBackground } from 'common-components/indicators/TvStaticBackground';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Image } from 'platform/images';
import { nextFrame } from 'platform/layout';
import type { VideoEvents, VideoHandle, VideoProps } from 'platform/video';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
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
import { useStream, type Run } from './useStream';
import {
  SPEED_TYPE_CELLULAR,
  SPEED_TYPE_FREE,
  SPEED_TYPE_WIFI,
  VideoControls,
  type SpeedType,
  type VideoControlsHandle,
  type VideoControlsProps,
} from './VideoControls';
import { contentStyle, cornersOf, shapeOf, type VideoShape } from './videoShape';
import { VideoStatus } from './VideoStatus';
import { VideoSurface } from './VideoSurface';

/** What the controls ask for goes on to the owner. */
type OfControls =
  | 'viewCount'
  | 'isFullScreen'
  | 'pictureInPictureButtonHidden'
  | 'tutorialVidePlayerControls'
  | 'tutorialVidePlayerFreeData'
  | 'onPlay'
  | 'onPause'
  | 'onResume'
  | 'onMute'
  | 'onUnmute'
  | 'onEnterFullScreen'
  | 'onExitFullScreen'
  | 'onPlayPictureInPicture'
  | 'onPress'
  | 'onFinishTutorialControls'
  | 'onFinishTutorialFreeData';

/** All times are in milliseconds. */
export interface VideoPlayerProps extends VideoShape, Pick<VideoControlsProps, OfControls> {
  /** A web address or a file of the phone. */
  streamUri?: string;
  /** Whether it isn't the playing one: then it holds no player and shows its cover. */
  stopped: boolean;
  paused?: boolean;
  /** A phone that lets no sound start without a touch has `onMute` called. */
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
  networkType?: string;
  resizeMode?: VideoProps['resizeMode'];
  showControls?: boolean;
  /** Whether there is a button that leads to full screen. */
  allowedFullScreen?: boolean;
  /** The noise of an empty channel while there is no picture. */
  showTvStaticEffect?: boolean;
  playInBackground?: boolean;
  style?: StyleProp<ViewStyle>;
  videoLoadingFailString?: string;
  /** The position, whenever it differs from `progress`. */
  onProgress?(position: number): void;
  onEnd?(): void;
  /** With one of the media errors. */
  onError?(kind: number): void;
  /** The length, where `playableDuration` doesn't tell it. */
  onChangePlayableDuration?(duration: number): void;
  /** `stopped` has become true: now is the time to keep the position. */
  onStopPlayer?(): void;
}

const ERROR_KINDS: Record<number, number> = {
  [-11800]: ERROR_UNKNOWN,
  [-1100]: ERROR_NOT_FOUND,
  [-11801]: ERROR_OUT_OF_MEMORY,
  [-11807]: ERROR_FULL_DISK,
  [-11828]: ERROR_UNRECOGNIZED_FORMAT,
};

const SKIPPED_TIME = 5 * TIME_SEC;

function VideoPlayerView(props: VideoPlayerProps) {
  const { stopped, muted = true, progress, playableDuration, error, status, coverUrl, networkType } = props;
  // another address is taken up with the next start or stop, unless there was none
  const [run, setRun] = useState<Run>({ streamUri: props.streamUri, stopped });
  /** While it runs; at rest its owner knows where it stands. */
  const [position, setPosition] = useState<number>();
  const [duration, setDuration] = useState<number>();
  const [isLoading, setLoading] = useState(true);
  const [isDisplayed, setDisplayed] = useState(false);
  const [isHalted, setHalted] = useState(false);
  if (run.stopped !== stopped || (!run.streamUri && props.streamUri)) {
    setRun({ streamUri: props.streamUri, stopped });
    if (run.streamUri !== props.streamUri) setDuration(undefined);
    setPosition(undefined);
    setLoading(true);
    setHalted(false);
  }
  const stream = useStream(run);
  const paused = props.paused || isHalted;

  const latest = useRef({ ...props, position, stream });
  useLayoutEffect(() => {
    latest.current = { ...props, position, stream };
  });
  const wasStopped = useRef(stopped);
  useLayoutEffect(() => {
    if (stopped && !wasStopped.current) latest.current.onStopPlayer?.();
    wasStopped.current = stopped;
  }, [stopped]);

  const surface = useRef<VideoHandle>(null);
  const controls = useRef<VideoControlsHandle>(null);
  const [events] = useState<VideoEvents>(() => ({
    onLoad({ duration: seconds }) {
      const length = seconds * TIME_SEC;
      const { progress: kept, position: reached = kept, playableDuration: known, onChangePlayableDuration } = latest.current;
      if (!known) onChangePlayableDuration?.(length);
      const point = resumePoint({ progress: reached, playableDuration: known }, length);
      if (point) nextFrame(() => surface.current?.seek(point / TIME_SEC));
      if (length) setDuration(length);
      controls.current?.setVisibility(true);
    },
    onReadyForDisplay: () => setDisplayed(true),
    onProgress({ currentTime }) {
      const reached = Math.round(currentTime * TIME_SEC);
      setLoading(false);
      if (!latest.current.paused) setPosition(reached);
      if (reached !== latest.current.progress) latest.current.onProgress?.(reached);
    },
    onBuffer: ({ isBuffering }) => setLoading(isBuffering),
    onEnd() {
      setPosition(0);
      setLoading(false);
      latest.current.onEnd?.();
    },
    onError({ error: { code } }) {
      latest.current.stream.dropCopy();
      latest.current.onError?.(ERROR_KINDS[code] ?? ERROR_PLAY_FAIL);
    },
    onSoundRefused: () => latest.current.onMute?.(),
    onHalt: () => setHalted(true),
  }));

  const shownPosition = stopped ? progress : (position ?? progress);
  function seek(to: number) {
    setPosition(to);
    props.onProgress?.(to);
    surface.current?.seek(to / TIME_SEC);
  }
  function skip(time: number) {
    if (!stopped && shownPosition && duration) seek(Math.min(duration, Math.max(0, shownPosition + time)));
  }
  /** A touch starts what the phone didn't let start by itself. */
  const restart = (tell: (() => void) | undefined) => () => {
    setHalted(false);
    tell?.();
  };

  if (error || (status && status !== MEDIA_STATUS_READY)) {
    return <VideoStatus status={status} ratio={props.ratio} failure={props.videoLoadingFailString} />;
  }
  const hasCover = stopped && Boolean(coverUrl);
  const hasNoPicture = stopped ? !hasCover : !isDisplayed;
  let speedType: SpeedType = networkType === NETWORK_STATE_WIFI ? SPEED_TYPE_WIFI : SPEED_TYPE_CELLULAR;
  if (stream.isLocal) speedType = SPEED_TYPE_FREE;
  return (
    <View style={[styles.frame, cornersOf(props), props.style]}>
      {!stopped && stream.uri ? (
        <VideoSurface
          {...events}
          {...shapeOf(props)}
          ref={surface}
          uri={stream.uri}
          poster={coverUrl}
          muted={muted}
          paused={paused}
          repeat={props.repeat}
          resizeMode={props.resizeMode}
          playInBackground={props.playInBackground}
        />
      ) : (
        <View style={contentStyle(props)}>
          {hasCover ? <Image source={{ uri: coverUrl }} resizeMode="contain" style={StyleSheet.absoluteFill} /> : null}
        </View>
      )}
      {props.showTvStaticEffect && hasNoPicture ? <TvStaticBackground style={StyleSheet.absoluteFill} /> : null}
      {(props.showControls ?? true) ? (
        <VideoControls
          ref={controls}
          stopped={stopped}
          paused={paused}
          loading={isLoading}
          muted={muted}
          progress={shownPosition}
          duration={duration ?? playableDuration}
          viewCount={props.viewCount}
          speedType={speedType}
          isFullScreen={props.isFullScreen}
          pictureInPictureButtonHidden={props.pictureInPictureButtonHidden}
          changeScreenModeButtonHidden={props.allowedFullScreen === false}
          tutorialVidePlayerControls={props.tutorialVidePlayerControls}
          tutorialVidePlayerFreeData={props.tutorialVidePlayerFreeData}
          onPlay={restart(props.onPlay)}
          onResume={restart(props.onResume)}
          onPause={props.onPause}
          onMute={props.onMute}
          onUnmute={props.onUnmute}
          onStartSeek={props.onPause}
          onSeeking={seek}
          onEndSeek={restart(props.onResume)}
          onBackward={() => skip(-SKIPPED_TIME)}
          onForward={() => skip(SKIPPED_TIME)}
          onEnterFullScreen={props.onEnterFullScreen}
          onExitFullScreen={props.onExitFullScreen}
          onPlayPictureInPicture={props.onPlayPictureInPicture}
          onPress={props.onPress}
          onFinishTutorialControls={props.onFinishTutorialControls}
          onFinishTutorialFreeData={props.onFinishTutorialFreeData}
        />
      ) : null}
    </View>
  );
}

/** One video in its frame: running, or with its cover while it isn't the playing one. */
export const VideoPlayer = memo(VideoPlayerView);

const styles = StyleSheet.create({
  frame: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden', backgroundColor: 'black' },
});
