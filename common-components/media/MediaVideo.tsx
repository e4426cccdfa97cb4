/*
 * Connects one video to the player. It combines the stored info of the medium with the sound
 * setting, the network type and the finished guides, and turns them into player props. Events of
 * the player go back through useVideoEvents. A source with a media code but no streams is drawn as
 * a YoutubeStill instead, whose press calls startHere.
 */
import { useSelector } from 'react-redux';
import { runOperation, useAppSelector } from 'common-components/registries';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { selectTutorials } from 'zelto-app-base/tutorials/selectors';
import { hasNoStreams, type Medium } from './useMedium';
import { usePlaying, type PlayerIds } from './usePlaying';
import { useVideoEvents, type VideoOpeners } from './useVideoEvents';
import { VideoPlayer, type VideoPlayerProps } from './VideoPlayer';
import type { VideoShape } from './videoShape';
import { YoutubeStill } from './YoutubeStill';

/** Videos up to this length play in a loop. */
const LONGEST_LOOP = 10 * TIME_SEC;

type PlayerSettings = Pick<
  VideoPlayerProps,
  | 'repeat'
  | 'showControls'
  | 'allowedFullScreen'
  | 'pictureInPictureButtonHidden'
  | 'isFullScreen'
  | 'showTvStaticEffect'
  | 'playInBackground'
  | 'resizeMode'
  | 'style'
>;

export interface VideoSettings extends PlayerIds, VideoShape, PlayerSettings {
  /** Whether to hide the guides for the player. */
  tutorialHidden?: boolean;
  /** The names under which finished guides are stored. */
  tutorialControlKey?: string;
  tutorialFreeDataKey?: string;
}

interface MediaVideoProps extends VideoSettings, VideoOpeners {
  medium: Medium;
}

/**
 * Selects a boolean instead of the whole record, so finishing another guide doesn't redraw the
 * video. A name that isn't stored yet counts as not done.
 */
function useGuide(name: string) {
  const isDone = useSelector((state: RootState) => Boolean(selectTutorials(state)?.[name]));
  return { isDone, finish: () => void runOperation('changeTutorialState', name, true) };
}

/** A video that plays while its view is active. Continues where any view of the same video has stopped. */
export function MediaVideo(props: MediaVideoProps) {
  const {
    medium,
    routeKey,
    playerId,
    tutorialHidden = false,
    tutorialControlKey = 'tutorialControlKey',
    tutorialFreeDataKey = 'tutorialFreeDataKey',
    ...settings
  } = props;
  const { info, source, address, coverUrl } = medium;
  const isPlaying = usePlaying({ routeKey, playerId });
  const muted = useSelector((state: RootState) => state.mediaState.muted);
  const networkType = useAppSelector('selectNetworkType');
  const controlsGuide = useGuide(tutorialControlKey);
  const freeDataGuide = useGuide(tutorialFreeDataKey);
  // Like the other hooks, it must run before the early return below, because React needs the same
  // hooks in the same order at each draw.
  const { events, startHere } = useVideoEvents(medium, playerId, props);

  if (source.mediaCode && hasNoStreams(source, info)) {
    const { ratio, style, showControls } = settings;
    return <YoutubeStill {...{ ratio, style, coverUrl, showControls }} code={source.mediaCode} onPress={startHere} />;
  }
  const { playableDuration = 0, ended = false } = info ?? {};
  // Only the callback for the next change counts: leaving when in full screen, entering otherwise.
  // Without it, full screen isn't allowed, whatever the settings say.
  const changeScreen = settings.isFullScreen ? props.onExitFullScreen : props.onEnterFullScreen;
  // A length of 0 means it isn't known yet and must not count as short. A video of 10,000 ms
  // loops, one of 10,001 ms doesn't unless the caller asks for it.
  const repeat = settings.repeat || (playableDuration > 0 && playableDuration <= LONGEST_LOOP);
  // The order of the spreads matters: settings still contains the openers from the props, so
  // events must come after it for its handlers to win. A video that has ended stays stopped even
  // while its view is active, unless it repeats.
  return (
    <VideoPlayer
      {...settings}
      {...events}
      allowedFullScreen={Boolean(changeScreen) && settings.allowedFullScreen}
      pictureInPictureButtonHidden={!props.onPlayPictureInPicture || settings.pictureInPictureButtonHidden}
      streamUri={address}
      coverUrl={coverUrl}
      stopped={!isPlaying || (ended && !repeat)}
      paused={info?.paused}
      repeat={repeat}
      progress={info?.progress}
      playableDuration={playableDuration}
      error={info?.error}
      status={info?.status}
      viewCount={info?.viewCount}
      muted={muted}
      networkType={networkType}
      videoLoadingFailString={commonHints.videoLoadFail}
      tutorialVidePlayerControls={tutorialHidden || controlsGuide.isDone}
      tutorialVidePlayerFreeData={tutorialHidden || freeDataGuide.isDone}
      onFinishTutorialControls={controlsGuide.finish}
      onFinishTutorialFreeData={freeDataGuide.finish}
    />
  );
}
