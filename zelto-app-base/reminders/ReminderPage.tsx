/*
 * Shows the permission guide that belongs to `type`, over a blur on iPhones and over black on
 * other phones. The guide and the close button share one callback, so both end the page in the
 * same way.
 */
import { StyleSheet, View } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { WHITE_80 } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FILL_FULL, FULL_FLEX } from 'common-components/theme/styles';
import { Blur, type BlurProps } from 'platform/effects';
import type { Options } from 'platform/navigation';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { TUT_SYNC_CONTACTS, TUT_TURN_ON_NOTIFICATION } from 'zelto-app-base/tutorials/state';
import { SyncContactTutorial } from './SyncContactTutorial';
import { TurnOnNotificationGuide } from './TurnOnNotificationGuide';

/**
 * The keys are also the names under which the time of the last reminder is stored. `ReminderType`
 * follows from them.
 */
const GUIDES = { [TUT_TURN_ON_NOTIFICATION]: TurnOnNotificationGuide, [TUT_SYNC_CONTACTS]: SyncContactTutorial };

export type ReminderType = keyof typeof GUIDES;

export interface ReminderProps extends Pick<BlurProps, 'blurType' | 'blurAmount'> {
  type: ReminderType;
  /** Whether to show a close button. */
  exit?: boolean;
}

/** Reminds the user of a permission that is turned off. The phone's back button doesn't close it. */
export class ReminderPage extends BaseScreen<ReminderProps> {
  /**
   * The blur needs the page beneath to stay visible, hence the transparent layout and the
   * presentation over the current context.
   */
  static options: Options = DeviceInfo.isIos
    ? { layout: { backgroundColor: 'transparent' }, modalPresentationStyle: 'overCurrentContext' }
    : { layout: { backgroundColor: 'black' } };

  private readonly dismiss = () => dismissModal(this.props.componentId);

  override getStatusBarStyle() {
    return 'light-content' as const;
  }

  override getStatusBarBackgroundColor() {
    return 'black';
  }

  /**
   * As the back button is ignored, a page with `exit` set to false relies on its guide to close
   * it.
   */
  override onBackPress(): boolean {
    return true;
  }

  override render() {
    const { type, blurType = 'light', blurAmount = 10, exit = true } = this.props;
    const Guide = GUIDES[type];
    return (
      <View style={FULL_FLEX}>
        {DeviceInfo.isIos ? <Blur blurType={blurType} blurAmount={blurAmount} style={FILL_FULL} /> : null}
        <Guide onDismissModal={this.dismiss} />
        {exit ? <CloseButton appearanceType="text" tintColor="black" style={styles.closeButton} onPress={this.dismiss} /> : null}
      </View>
    );
  }
}

/**
 * At its minimum height, the button ends at 50 + 32 = 82 or 25 + 32 = 57. The guide's top padding
 * of 90 or 65 must stay larger.
 */
const styles = StyleSheet.create({
  closeButton: {
    position: 'absolute',
    top: DeviceInfo.isIos && DeviceInfo.hasNotch ? 50 : 25,
    left: MARGIN_H,
    minWidth: 48,
    minHeight: 32,
    paddingHorizontal: 8,
    backgroundColor: WHITE_80,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
});
