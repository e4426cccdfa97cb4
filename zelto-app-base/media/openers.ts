import { orientationsFor } from 'common-components/media/videoShape';
import { dismissKeyboard } from 'platform/keyboard';
import { Navigation, type Options } from 'platform/navigation';
import type { Attachment } from 'zelto-app-base/model/records';
import { MEDIA_VIEWER_PAGE, PLAY_IN_PLAY_PAGE, VIDEO_VIEWER_PAGE } from 'zelto-app-base/model/screenNames';
import { TRANSPARENT_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { makeComponentId, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { setPlayInPlayPlayerId } from 'zelto-app-base/navigation/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { setActivePlayer } from './operations';
import { selectActivePlayerId } from './selectors';

/** A medium with the id of its player. */
export interface PlayableMedia extends Attachment {
  playerId?: string;
}

const ignore = () => undefined;

/** Whether the small window is open or opening. There is only one at a time. */
let playInPlayShown = false;

// the window may also be closed in other ways
Navigation.onDisappeared(({ componentName }) => {
  if (componentName === PLAY_IN_PLAY_PAGE) playInPlayShown = false;
});

/** Continues a video in a small window on top of all screens. */
export function openPlayInPlay(media?: PlayableMedia): ThunkAction<void> {
  return (dispatch) => {
    const playerId = media?.playerId;
    if (!playerId || playInPlayShown) return;
    playInPlayShown = true;
    dispatch(setActivePlayer(playerId));
    dispatch(setPlayInPlayPlayerId(playerId));
    const shown = Navigation.showOverlay({
      name: PLAY_IN_PLAY_PAGE,
      id: `${PLAY_IN_PLAY_PAGE}:${playerId}`,
      passProps: { media, playerId },
      options: { layout: { backgroundColor: 'transparent' }, overlay: { interceptTouchOutside: false } },
    });
    void shown.catch(() => {
      playInPlayShown = false;
    });
  };
}

export function dismissPlayInPlay(): ThunkAction<void> {
  return (_dispatch, getState) => {
    const { playInPlayComponentId } = getState().navigationState;
    if (playInPlayComponentId) void Navigation.dismissOverlay(playInPlayComponentId).catch(ignore);
  };
}

interface VideoViewerOptions {
  /** Whether to start in full screen. */
  isFullScreen?: boolean;
}

const videoViewerOptions = (video: PlayableMedia, isFullScreen: boolean): Options => ({
  statusBar: { backgroundColor: 'black', drawBehind: false },
  layout: { backgroundColor: 'black', orientation: orientationsFor(video, isFullScreen) },
  animations: { showModal: { enabled: false }, dismissModal: { enabled: false } },
});

/** Shows one video and closes the small window if it is open. */
export function openVideoViewer(video?: PlayableMedia | null, options: VideoViewerOptions = {}): ThunkAction<void> {
  return (dispatch, getState) => {
    dismissKeyboard();
    if (!video) return;
    const { isFullScreen = false } = options;
    const previousActivePlayerId = selectActivePlayerId(getState());
    dispatch(setActivePlayer(video.playerId));
    const id = makeComponentId(VIDEO_VIEWER_PAGE, video.playerId);
    const passProps = { isFullScreen, video, previousActivePlayerId };
    dispatch(showModalScreen(VIDEO_VIEWER_PAGE, id, passProps, videoViewerOptions(video, isFullScreen)));
    // close it only now, or the screen below would start to play
    dispatch(dismissPlayInPlay());
  };
}

interface MediaViewerOptions {
  /** Index of the first item to show. */
  initIndex?: number;
}

/** Shows pictures and videos side by side in full screen. */
export function openMediaViewer(medias: readonly PlayableMedia[], options: MediaViewerOptions = {}): ThunkAction<void> {
  return (dispatch, getState) => {
    dismissKeyboard();
    const previousPlayerId = selectActivePlayerId(getState());
    const first = medias[options.initIndex ?? -1];
    if (first) dispatch(setActivePlayer(first.playerId));
    const passProps = { ...options, medias, previousPlayerId };
    dispatch(
      showModalScreen(MEDIA_VIEWER_PAGE, MEDIA_VIEWER_PAGE, passProps, {
        ...TRANSPARENT_MODAL_OPTIONS,
        layout: { backgroundColor: 'transparent', orientation: ['portrait'] },
        statusBar: { visible: false },
      }),
    );
  };
}
