/*
 * Asks for access to the contacts, then syncs them and lists the people found. `PermissionStep`
 * decides whether `Friends` is shown, and both the skip button in the top bar and the bar below
 * the list open the notification step. A user can therefore go on without granting access.
 */
import { View } from 'react-native';
import { FontAwesome } from 'common-components/icons/iconSets';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { PeopleList } from 'common-components/people/PeopleList';
import { FULL_FLEX, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { hints, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { useFirstSync } from '../phoneBook/useFirstSync';
import { NextBar } from './NextBar';
import { openSetupNotificationScreen } from './openers';
import { PermissionStep } from './PermissionStep';

/**
 * Links the button in `options` to the check in `navigationButtonPressed`; both must use the same
 * id.
 */
const SKIP_BUTTON_ID = 'SetupContactScreen.SkipButton';

function Friends({ componentId }: { componentId: string }) {
  // Runs only when `Friends` is mounted, which `PermissionStep` delays until the permission is
  // settled. Calling it in the page itself would start it before the user has answered.
  const isSyncing = useFirstSync();
  // The next bar is outside the condition, so the user needn't wait for the sync to end.
  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>
      {isSyncing ? (
        <LoadingPlaceholder style={FULL_FLEX} />
      ) : (
        <PeopleList componentId={componentId} viewProfileDisabled style={FULL_FLEX} />
      )}
      <NextBar onPress={() => store.dispatch(openSetupNotificationScreen())} />
    </View>
  );
}

/** Second set-up step for new users: finds friends in their phone book. */
export class SetupContactPage extends BaseScreen {
  /**
   * Static, because the top bar is described without an instance of the page.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: { name: 'TextTitle', alignment: 'center', passProps: { text: tutorials.navigationTitle.syncContacts } },
      },
      rightButtons: [{ id: SKIP_BUTTON_ID, text: commonLabels.skip }],
    },
  });

  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === SKIP_BUTTON_ID) store.dispatch(openSetupNotificationScreen());
  }

  override render() {
    return (
      <View style={FULL_FLEX}>
        <PermissionStep
          kind="contacts"
          iconSet={FontAwesome}
          icon="address-book"
          hint={hints.syncPhoneContact}
          deniedHint={hints.syncPhoneContactPermissionBlock}
          action={tutorials.toggleSyncContact}
        >
          <Friends componentId={this.props.componentId} />
        </PermissionStep>
      </View>
    );
  }
}
