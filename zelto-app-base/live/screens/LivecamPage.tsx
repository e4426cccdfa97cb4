import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { MARGIN_H, MARGIN_V, STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { HIDDEN_TOP_BAR } from 'zelto-app-base/navigation/options';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { enterLivecamScreen, leaveLivecamScreen, type LivecamPageProps } from './livecamScreen';

/** A livecam over the whole screen, for who broadcasts it and for who watches. */
export class LivecamPage extends BaseScreen<LivecamPageProps> {
  static options: Options = {
    topBar: HIDDEN_TOP_BAR,
    statusBar: { backgroundColor: 'black', style: 'light', visible: DeviceInfo.isAndroid },
  };

  override onCreate(): void {
    enterLivecamScreen(this);
  }

  override onDestroy(): void {
    leaveLivecamScreen(this);
  }

  override onBackPress(): boolean {
    return true;
  }

  override isStatusBarHidden(): boolean {
    return DeviceInfo.isIos;
  }

  override getStatusBarBackgroundColor(): string {
    return 'black';
  }

  override ignoreOptimize(): boolean {
    return true;
  }

  override render() {
    return (
      <View style={styles.screen}>
        <ActivityIndicator color="white" />
        <CloseButton
          appearanceType="icon-background"
          tintColor="white"
          style={styles.close}
          onPress={() => dismissModal(this.props.componentId)}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  screen: { ...FLATTEN_STYLES.fullFlexCenterAll, backgroundColor: 'black' },
  close: { position: 'absolute', top: STATUS_BAR_HEIGHT + MARGIN_V, right: MARGIN_H },
});
