/*
 * Plays one video and switches between an ordinary, rotatable layout and full screen. Entering and
 * leaving go through changeFullScreen, which keeps the system's immersive mode, the component
 * state and the allowed orientations in step. Leaving can be started by the player or by the
 * system, and both use the same handler. When the page was opened in full screen, leaving closes
 * it; otherwise it returns to the ordinary layout.
 */
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { setImmersive } from 'common-components/device/nativeDevice';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { SpokenHeading } from 'common-components/dialogs/SpokenHeading';
import { MediaView } from 'common-components/media/MediaView';
import { orientationsFor } from 'common-components/media/videoShape';
import { BLACK_30 } from 'common-components/theme/colors';
import type { Size } from 'platform/device';
import { Navigation } from 'platform/navigation';
import { cssLength } from 'platform/styles';
import { onLeaveImmersive } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { openPlayInPlay, type PlayableMedia } from './openers';

interface VideoViewerProps {
  video: PlayableMedia;
  /** Whether to start in full screen. */
  isFullScreen?: boolean;
}

interface VideoViewerState {
  isFullScreen: boolean;
  /** The available space in the current orientation. */
  screen: Size;
}

/** Space above and below the video for the close button. */
const BUTTON_ROOM = 48;

/** Shows one video, in full screen or on a screen that can rotate. */
export class VideoViewerPage extends BaseScreen<VideoViewerProps, VideoViewerState> {
  /**
   * The prop only gives the starting mode; afterwards the state decides. The screen size is an
   * estimate until the first onLayout.
   */
  override state: VideoViewerState = {
    isFullScreen: this.props.isFullScreen ?? false,
    screen: {
      width: DeviceInfo.getCurrentFullScreenWidth(),
      height: DeviceInfo.getCurrentImmersiveScreenHeight(),
    },
  };

  private readonly close = () => dismissModal(this.props.componentId);

  /**
   * Measures the room inside the page's safe-area padding, so the video is sized to the space that
   * is really free.
   */
  private readonly measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    this.setState({ screen: { width: layout.width, height: layout.height } });
  };

  /**
   * The three effects belong together: changing only the state would leave the system bars or the
   * orientation in the previous mode.
   */
  private changeFullScreen(isFullScreen: boolean) {
    const { componentId, video } = this.props;
    setImmersive(isFullScreen);
    this.setState({ isFullScreen });
    Navigation.mergeOptions(componentId, { layout: { orientation: orientationsFor(video, isFullScreen) } });
  }

  private readonly enterFullScreen = () => {
    // A repeated request in full screen would only apply the same mode and options again.
    if (!this.state.isFullScreen) this.changeFullScreen(true);
  };

  /** Goes back to where full screen was started: this page or the screen below. */
  private readonly exitFullScreen = () => {
    // Looks at the prop, not the state, because the question is how the page was opened and not
    // what it shows now.
    if (this.props.isFullScreen) this.close();
    else this.changeFullScreen(false);
  };

  /**
   * Fields are initialized in order, so this has to stay below exitFullScreen; above it, the
   * handler would still be undefined.
   */
  private readonly systemLeave = onLeaveImmersive(this.exitFullScreen);

  /**
   * The page is closed before the video is handed to the small window.
   */
  private readonly playInWindow = () => {
    this.close();
    store.dispatch(openPlayInPlay(this.props.video));
  };

  override isStatusBarHidden() {
    return true;
  }

  override onResume() {
    // Applies the mode again on every resume, which also covers a page opened in full screen,
    // since changeFullScreen hasn't run for it.
    setImmersive(this.state.isFullScreen);
  }

  override onDestroy() {
    // Removed before immersive mode is switched off, so that this switch can't call exitFullScreen
    // on a page that is going away.
    this.systemLeave.remove();
    setImmersive(false);
  }

  /**
   * Back closes the page even from full screen, unlike exitFullScreen, which may return to the
   * ordinary layout.
   */
  override onBackPress() {
    this.close();
    return true;
  }

  override render() {
    const { componentId, video } = this.props;
    const { isFullScreen, screen } = this.state;
    const hasCloseButton = DeviceInfo.isIos;
    // The room is reserved on both sides, which keeps the video centred: a height of 800 leaves
    // 800 - 2 * 48 = 704. In full screen nothing is reserved and the close button lies over the
    // video.
    const takenHeight = hasCloseButton && !isFullScreen ? 2 * BUTTON_ROOM : 0;
    return (
      <View style={styles.page}>
        <SpokenHeading text={commonLabels.video} />
        <View style={styles.room} onLayout={this.measure}>
          <MediaView
            source={video}
            playerId={video.playerId}
            routeKey={componentId}
            maxWidth={screen.width}
            maxHeight={screen.height - takenHeight}
            tutorialHidden
            isFullScreen={isFullScreen}
            pictureInPictureButtonHidden={isFullScreen}
            onEnterFullScreen={this.enterFullScreen}
            onExitFullScreen={this.exitFullScreen}
            onPlayPictureInPicture={this.playInWindow}
          />
        </View>
        {hasCloseButton ? (
          <View style={styles.close}>
            <CloseButton appearanceType="icon" tintColor="white" hitSlop={12} onPress={this.close} />
          </View>
        ) : null}
      </View>
    );
  }
}

/**
 * Padding doesn't move absolutely positioned children, so the close button's style repeats the top
 * and right insets.
 */
const INSETS = {
  paddingTop: cssLength('env(safe-area-inset-top)'),
  paddingRight: cssLength('env(safe-area-inset-right)'),
  paddingBottom: cssLength('env(safe-area-inset-bottom)'),
  paddingLeft: cssLength('env(safe-area-inset-left)'),
};

const styles = StyleSheet.create({
  page: { ...INSETS, flex: 1, backgroundColor: 'black' },
  room: { flex: 1, justifyContent: 'center' },
  close: {
    position: 'absolute',
    top: cssLength('env(safe-area-inset-top)'),
    right: cssLength('env(safe-area-inset-right)'),
    margin: 4,
    padding: 8,
    borderRadius: BUTTON_ROOM / 2,
    backgroundColor: BLACK_30,
  },
});
