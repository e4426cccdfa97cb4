/*
 * Puts a video together from its picture, its controls and the state in `usePlayback`. An active
 * video is drawn by `VideoSurface`, whose events go to the playback state; that state then
 * supplies the position, duration and pause for the controls. Touches on the controls go back to
 * the playback state, to the owner, or to both. A stopped video has no playing surface, only a
 * cover or a still of a local file. Errors and unfinished processing replace all of this with
 * `VideoStatus`.
 */
import { pick } from 'es-toolkit';
import { memo, useContext } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TvStaticBackground } from 'common-components/indicators/TvStaticBackground';
import { RATIO_SQUARE, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { useSpareMoment } from 'platform/idle';
import { Image } from 'platform/images';
import { Video, type VideoProps } from 'platform/video';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { MEDIA_STATUS_READY, TIME_SEC } from 'zelto-app-base/model/domain';
import { isHttpLink } from 'zelto-app-base/model/text';
import { CoveredCorner } from './CoveredCorner';
import { usePlayback, type Playback } from './usePlayback';
import {
  SKIPPED_SECONDS,
  SPEED_TYPE_CELLULAR,
  SPEED_TYPE_FREE,
  SPEED_TYPE_WIFI,
  VideoControls,
  type VideoControlsProps,
} from './VideoControls';
import { contentStyle, cornersOf, shapeOf, type VideoShape } from './videoShape';
import { VideoStatus } from './VideoStatus';
import { VideoSurface } from './VideoSurface';

/** Props that are passed on to the controls. */
const OF_CONTROLS = [
  'viewCount',
  'isFullScreen',
  'pictureInPictureButtonHidden',
  'tutorialVidePlayerControls',
  'tutorialVidePlayerFreeData',
  'onPause',
  'onMute',
  'onUnmute',
  'onEnterFullScreen',
  'onExitFullScreen',
  'onPlayPictureInPicture',
  'onPress',
  'onFinishTutorialControls',
  'onFinishTutorialFreeData',
] as const;

/**
 * The keys of `Playback` are left out of the picked props, because an interface can't extend two
 * types that declare the same property differently.
 */
export interface VideoPlayerProps
  extends Playback, VideoShape, Omit<Pick<VideoControlsProps, (typeof OF_CONTROLS)[number]>, keyof Playback> {
  muted?: boolean;
  repeat?: boolean;
  /** A media error. Any value except 0 shows `videoLoadingFailString` instead of the video. */
  error?: number | null;
  /** Processing status on the service; "ready" when finished. */
  status?: string;
  coverUrl?: string;
  /**
   * Only tells the controls which icon to show; a video that plays from the phone ignores it.
   */
  networkType?: string;
  resizeMode?: VideoProps['resizeMode'];
  showControls?: boolean;
  /** Whether to show a full-screen button. */
  allowedFullScreen?: boolean;
  /** Whether to show TV noise while there is no picture. */
  showTvStaticEffect?: boolean;
  playInBackground?: boolean;
  style?: StyleProp<ViewStyle>;
  videoLoadingFailString?: string;
  onPlay?(): void;
}

/**
 * In milliseconds, like the other times here; the controls name the same distance in seconds.
 */
const SKIPPED_TIME = SKIPPED_SECONDS * TIME_SEC;

function VideoPlayerView(props: VideoPlayerProps) {
  const { stopped, muted = true, error, status, coverUrl, resizeMode = 'contain', showControls = true } = props;
  // The hooks have to run before the early return below. `useSpareMoment()` also has to stay on
  // the left of `||`: on the right, an active video would skip it, and React needs the same hooks
  // in each drawing.
  const playback = usePlayback(props);
  const coveredWidth = useContext(CoveredCorner);
  // controls are the most expensive part of a stopped video, and not needed during fast scrolling
  const hasControls = useSpareMoment() || !stopped;
  // An `error` of 0, null or undefined lets the video play. A missing status counts as ready,
  // while one other than "ready" blocks the video even without an error.
  if (error || playback.hasFailed || (status && status !== MEDIA_STATUS_READY)) {
    return <VideoStatus status={status} ratio={props.ratio} failure={props.videoLoadingFailString} />;
  }

  // without a cover from the service, the video itself is used
  const hasCover = Boolean(coverUrl) && coverUrl !== props.streamUri;
  // Limited to files on the phone, so that a stopped video without a cover doesn't load from the
  // web just for a still.
  const isOwnCover = !hasCover && playback.isLocal && Boolean(playback.uri);
  // Decides only about the TV noise: a stopped video needs a cover, an active one has to have
  // displayed something.
  const hasPicture = stopped ? hasCover || isOwnCover : playback.isDisplayed;
  // Without a network type, the connection counts as cellular.
  const networkSpeed = props.networkType === NETWORK_STATE_WIFI ? SPEED_TYPE_WIFI : SPEED_TYPE_CELLULAR;
  // Ends a halt before the owner is told. If the phone refused to start the video, the owner's
  // props may not say paused at all, so calling the owner alone wouldn't get it going.
  const start = (tell: (() => void) | undefined) => () => {
    playback.endHalt();
    tell?.();
  };
  // The picked props come first, so the explicit ones after them win. Touching the slider pauses
  // through the owner's `onPause`, and releasing it resumes. An active video without an address
  // yet gets an empty area of the same shape. The covered corner matters only up to a square
  // ratio, and a missing ratio counts as wide.
  return (
    <View style={[styles.frame, cornersOf(props), props.style]}>
      {!stopped && playback.uri ? (
        <VideoSurface
          {...playback.events}
          {...shapeOf(props)}
          ref={playback.video}
          uri={playback.uri}
          poster={isHttpLink(coverUrl) && hasCover ? coverUrl : undefined}
          muted={muted}
          paused={playback.paused}
          repeat={props.repeat}
          resizeMode={resizeMode}
          playInBackground={props.playInBackground}
        />
      ) : (
        <View style={contentStyle(props)}>
          {stopped && hasCover ? (
            <Image source={{ uri: coverUrl }} resizeMode={resizeMode} style={StyleSheet.absoluteFill} />
          ) : null}
          {stopped && isOwnCover ? (
            <Video source={{ uri: playback.uri! }} muted paused resizeMode={resizeMode} style={StyleSheet.absoluteFill} />
          ) : null}
        </View>
      )}
      {props.showTvStaticEffect && !hasPicture ? <TvStaticBackground style={StyleSheet.absoluteFill} /> : null}
      {showControls && hasControls ? (
        <VideoControls
          {...pick(props, OF_CONTROLS)}
          ref={playback.controls}
          stopped={stopped}
          paused={playback.paused}
          loading={playback.isLoading}
          muted={muted}
          progress={playback.position}
          duration={playback.duration}
          speedType={playback.isLocal ? SPEED_TYPE_FREE : networkSpeed}
          changeScreenModeButtonHidden={props.allowedFullScreen === false}
          coveredWidth={(props.ratio ?? RATIO_WIDE) <= RATIO_SQUARE ? coveredWidth : 0}
          onPlay={start(props.onPlay)}
          onResume={start(props.onResume)}
          onStartSeek={props.onPause}
          onSeeking={playback.seek}
          onEndSeek={start(props.onResume)}
          onBackward={() => playback.skip(-SKIPPED_TIME)}
          onForward={() => playback.skip(SKIPPED_TIME)}
        />
      ) : null}
    </View>
  );
}

/** A video that plays, or shows its cover while another one is active. */
export const VideoPlayer = memo(VideoPlayerView);

const styles = StyleSheet.create({
  frame: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden', backgroundColor: 'black' },
});
