import { StyleSheet, View } from 'react-native';
import type { Options } from 'platform/navigation';
import { moveLivecamToBalloon } from 'zelto-app-base/live/openers';
import { preparePublishStream } from 'zelto-app-base/live/publishing/operations';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { HIDDEN_TOP_BAR } from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { enterLivecamScreen, leaveLivecamScreen, type LivecamPageProps } from './livecamScreen';
import { LivecamView } from './LivecamView';

/** A livecam in full screen, for the streamer and for viewers. */
export class LivecamPage extends BaseScreen<LivecamPageProps> {
  static options: Options = {
    topBar: HIDDEN_TOP_BAR,
    statusBar: { backgroundColor: 'black', style: 'light', visible: DeviceInfo.isAndroid },
  };

  override onCreate(): void {
    enterLivecamScreen(this);
    const { streamType, streamMode } = this.props;
    if (streamType !== CHAT_CAM_TYPE_PUBLISHERS) return;
    void store.dispatch(preparePublishStream({ streamMode, screenRatio: DeviceInfo.getCurrentFullScreenRatio() }));
  }

  override onDestroy(): void {
    leaveLivecamScreen(this);
  }

  makeWay(): Promise<void> {
    return store.dispatch(moveLivecamToBalloon());
  }

  /** Ignores the back gesture, so that the user doesn't leave a stream by accident. */
  override onBackPress(): boolean {
    return true;
  }

  override isStatusBarHidden(): boolean {
    return DeviceInfo.isIos;
  }

  override getStatusBarBackgroundColor(): string {
    return 'black';
  }

  /** Keeps drawing the page while another screen is open, because that screen may be transparent. */
  override ignoreOptimize(): boolean {
    return true;
  }

  override render() {
    return (
      <View style={styles.screen}>
        <LivecamView {...this.props} active={this.isAppeared()} />
      </View>
    );
  }
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: 'black' } });
