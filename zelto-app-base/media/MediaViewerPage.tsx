/*
 * Pages through photos and videos in full screen, with a row of buttons on top that fades in and
 * out. One drag offset is shared by the pages and the backdrop, so dragging a page also fades the
 * black background and the buttons. Opening the page covers the screen below, and unmounting
 * uncovers it. The active player lives in the store: settling on another item changes it, and
 * closing hands it back to the player that was active before, exactly once. Closing by button,
 * back press, drag or picture-in-picture goes through the same close method.
 */
import { Component } from 'react';
import { Animated, StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { SpokenHeading } from 'common-components/dialogs/SpokenHeading';
import { MediaView } from 'common-components/media/MediaView';
import { BLACK_60 } from 'common-components/theme/colors';
import { FILL_FULL, FULL_FLEX } from 'common-components/theme/styles';
import type { Size } from 'platform/device';
import { Gradient } from 'platform/effects';
import { FADING } from 'platform/effects/fading';
import { PagedList } from 'platform/lists';
import { Navigation, onBack } from 'platform/navigation';
import { cssLength } from 'platform/styles';
import type { Subscription } from 'platform/subscription';
import { statusBar } from 'platform/system';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { MEDIA_TYPE_VIDEO, TIME_SEC } from 'zelto-app-base/model/domain';
import { coverCurrentScreen, uncoverCurrentScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { openPlayInPlay, type PlayableMedia } from './openers';
import { setActivePlayer } from './operations';
import { SavePhotoButton } from './SavePhotoButton';
import { SwipeDismissView } from './SwipeDismissView';

interface MediaViewerProps {
  componentId: string;
  medias: readonly PlayableMedia[];
  /** Index of the first item to show. */
  initIndex?: number;
  /** The player that was active before. */
  previousPlayerId?: string | null;
}

interface MediaViewerState {
  index: number;
  buttonVisible: boolean;
  page: Size;
}

/** Height of the row above the media. */
const BUTTON_ROOM = 44;
const FADE_TIME = 400;
/** How long the buttons stay visible after a tap. */
const SHOWN_TIME = 5 * TIME_SEC;
/** Time for a player to release its video, in ms. */
const PLAYER_TIME = 200;

/**
 * Shows media side by side in full screen. They can be zoomed, and dragged away to close the page. The screen below
 * stays visible, so the navigation doesn't pause and resume its players; this page does.
 */
export class MediaViewerPage extends Component<MediaViewerProps, MediaViewerState> {
  /**
   * The full screen size is only a first estimate, used until onLayout reports the real one.
   */
  override state: MediaViewerState = {
    index: this.props.initIndex ?? 0,
    buttonVisible: false,
    page: { width: DeviceInfo.getCurrentFullScreenWidth(), height: DeviceInfo.getCurrentFullScreenHeight() },
  };

  /**
   * Connects componentDidAppear and componentDidDisappear, which React doesn't call itself, to the
   * navigation events of this page.
   */
  private readonly events = Navigation.bind(this, this.props.componentId);
  private readonly dragOffset = new Animated.Value(0);
  private readonly buttonOpacity = new Animated.Value(0);
  private hiding?: ReturnType<typeof setTimeout>;
  private backPresses?: Subscription;
  /**
   * Set once the previous player is active again, so that a later unmount can't take the player
   * away from whatever has become active since.
   */
  private isPlayerBack = false;

  /**
   * Visibility and opacity both start at zero, so the buttons fade in and their hiding timer
   * starts.
   */
  override componentDidMount() {
    this.setButtonVisibility(true);
  }

  componentDidAppear() {
    coverCurrentScreen();
    statusBar.setHidden(true, 'fade');
    this.backPresses = onBack(this.close);
  }

  componentDidDisappear() {
    // The back press is handled only while the page is on screen.
    this.backPresses?.remove();
  }

  override componentWillUnmount() {
    // A pending timer would otherwise set state on an unmounted page.
    clearTimeout(this.hiding);
    this.events.remove();
    // the page may be closed in other ways
    this.givePlayerBack();
    uncoverCurrentScreen();
  }

  private givePlayerBack() {
    if (!this.isPlayerBack) store.dispatch(setActivePlayer(this.props.previousPlayerId));
    this.isPlayerBack = true;
  }

  /**
   * An arrow function, because it is passed on as a bare callback. It returns true to mark a back
   * press as handled.
   */
  private readonly close = () => {
    const { componentId, medias } = this.props;
    const dismiss = () => dismissModal(componentId, { animations: { dismissModal: { enabled: false } } });
    // Comes before the dismissal, so that a video on this page can let go during the delay below.
    this.givePlayerBack();
    // Only a video needs the delay. A photo, or an index without an item, is dismissed at once.
    if (medias[this.state.index]?.type === MEDIA_TYPE_VIDEO) setTimeout(dismiss, PLAYER_TIME);
    else dismiss();
    return true;
  };

  private setButtonVisibility(buttonVisible: boolean) {
    // An older timer would hide buttons that have just been shown again. With this, each showing
    // gets the full SHOWN_TIME.
    clearTimeout(this.hiding);
    this.setState({ buttonVisible });
    Animated.timing(this.buttonOpacity, {
      toValue: buttonVisible ? 1 : 0,
      duration: FADE_TIME,
      useNativeDriver: false,
    }).start();
    if (buttonVisible) this.hiding = setTimeout(() => this.setButtonVisibility(false), SHOWN_TIME);
  }

  private readonly turnButtons = () => this.setButtonVisibility(!this.state.buttonVisible);

  private readonly changeIndex = (index: number) => {
    // A swipe that falls back to the same page must leave the player alone; outside Wi-Fi the
    // dispatch below would stop a video the user has started.
    if (index === this.state.index) return;
    this.setState({ index });
    const media = this.props.medias[index];
    const mayPlay = selectNetworkType(store.getState()) === NETWORK_STATE_WIFI;
    // Outside Wi-Fi this sets undefined, so the item that was left stops being active and the new
    // one doesn't start by itself.
    if (media) store.dispatch(setActivePlayer(mayPlay ? media.playerId : undefined));
  };

  /**
   * Runs again when the layout changes, for example on rotation, and so resizes the pages.
   */
  private readonly measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    this.setState({ page: { width: layout.width, height: layout.height } });
  };

  private readonly renderPage = (index: number) => {
    const { componentId, medias } = this.props;
    const { page } = this.state;
    const media = medias[index]!;
    // leave room for a video's own buttons
    const margin = media.type === MEDIA_TYPE_VIDEO ? BUTTON_ROOM : 0;
    // The margin is taken off above and below: a page 800 high leaves a video 712, and a photo all
    // 800. Height and margins together always fill the page.
    const height = page.height - 2 * margin;
    const kind = media.type === MEDIA_TYPE_VIDEO ? commonLabels.video : commonLabels.photo;
    // The drag distance that closes the page grows with its height: 800 / 12 is about 67.
    return (
      <SwipeDismissView animatedValueY={this.dragOffset} dismissThrottle={page.height / 12} onDismiss={this.close}>
        <SpokenHeading text={medias.length > 1 ? `${kind} ${index + 1}/${medias.length}` : kind} />
        <MediaView
          source={media}
          playerId={media.playerId}
          routeKey={componentId}
          zoomable
          showLoading
          disabled
          tutorialHidden
          maxWidth={page.width}
          maxHeight={height}
          style={{ width: page.width, height, marginVertical: margin }}
          onPress={this.turnButtons}
          onPlayPictureInPicture={() => {
            // Closing comes first because it reactivates the previous player; done after opening
            // the small window, it could take the player from it. The later unmount doesn't repeat
            // it.
            this.close();
            store.dispatch(openPlayInPlay(media));
          }}
        />
      </SwipeDismissView>
    );
  };

  override render() {
    const { medias } = this.props;
    const { index, buttonVisible, page } = this.state;
    const media = medias[index];
    const faded = page.height / 4;
    // The backdrop is opaque at rest and gone after a drag of a quarter of the height in either
    // direction. For a page 800 high, a drag of 50 gives 1 - 50 / 200 = 0.75, and clamping keeps
    // longer drags at 0.
    const backdrop = this.dragOffset.interpolate({
      inputRange: [-faded, 0, faded],
      outputRange: [0, 1, 0],
      extrapolate: 'clamp',
    });
    // The list data are bare indices, which stay equal when the page is resized, so the size is
    // passed as extra data. The button row multiplies its own opacity by the backdrop's, so it
    // fades with a drag too. Its touches are switched off as soon as hiding begins, so that
    // invisible buttons can't be pressed and taps reach the media.
    return (
      <View style={FULL_FLEX} onLayout={this.measure}>
        <Animated.View style={[FILL_FULL, styles.backdrop, { opacity: backdrop }]} />
        <PagedList
          data={Array.from(medias.keys())}
          keyOf={String}
          renderItem={this.renderPage}
          extraData={page}
          startIndex={index}
          onSettled={this.changeIndex}
        />
        <Animated.View
          {...FADING}
          pointerEvents={buttonVisible ? 'box-none' : 'none'}
          style={[styles.buttons, { opacity: Animated.multiply(this.buttonOpacity, backdrop) }]}
        >
          <Gradient colors={[BLACK_60, 'transparent']} style={styles.shade} />
          <CloseButton appearanceType="icon-border" tintColor="white" size={20} style={styles.button} onPress={this.close} />
          {media ? <SavePhotoButton media={media} /> : null}
        </Animated.View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: 'black' },
  buttons: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingTop: cssLength('env(safe-area-inset-top)'),
    paddingLeft: cssLength('env(safe-area-inset-left)'),
    paddingRight: cssLength('env(safe-area-inset-right)'),
  },
  button: { margin: 8, minWidth: 28, minHeight: 28 },
  shade: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
