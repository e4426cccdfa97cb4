/*
 * Shows the user's summary and a menu whose rows dispatch thunks that open other screens, or a
 * login card if there is no user. `MorePage` is a class with the life cycle of a screen, while
 * `Menu` is a function so that it can use hooks. The page refreshes the account when it resumes,
 * and the menu redraws from what it selects in the store.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { UserSummaryCard } from 'common-components/people/UserSummaryCard';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { showChatcamPrivacySettingModal } from 'zelto-app-base/live/openers';
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { showAccountReviewPage } from 'zelto-app-base/moderation/reviews/openers';
import { findAccountInReview, selectAccountReviewMap } from 'zelto-app-base/moderation/reviews/selectors';
import { isReviewer } from 'zelto-app-base/moderation/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { createSearchZeltoButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { setupNewUser } from 'zelto-app-base/people/firstSteps/openers';
import { openProfileScreen, openUserPage } from 'zelto-app-base/people/openers';
import { openHistoryScreen } from 'zelto-app-base/search/openers';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { selectPerson } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { MENU_ICON, MenuRow } from './MenuRow';

/**
 * `componentId` is that of the page. It's passed on to the summary card and to `openUserPage`.
 */
function Menu({ componentId }: { componentId: string }) {
  const dispatch = useDispatch<Dispatch>();
  const userId = useSelector(selectPerson);
  const isTested = useSelector(isStaging);
  // Decides only whether the row is shown. The operations that load and decide reviews check the
  // role again.
  const isReviewing = useSelector(isReviewer);
  // Null as long as the review reducer isn't in the store, and this page doesn't add it.
  // `findAccountInReview` accepts null, so the row simply has no badge then. The badge on the tab,
  // set in the slices module of the reviews, uses the same condition and the same letter, so
  // change both together.
  const reviews = useSelector(selectAccountReviewMap);
  // This return must stay below the hooks, because React needs the same hooks to run on each draw,
  // whether or not there is a user.
  if (!userId) return <LoginCard />;
  return (
    <ScrollView contentContainerStyle={styles.menu}>
      <UserSummaryCard
        id={userId}
        componentId={componentId}
        avatarPressDisabled
        style={styles.profile}
        onPress={() => dispatch(openUserPage({ componentId }))}
      />
      <MenuRow
        icon={<AppIcon name="user-edit" {...MENU_ICON} />}
        title={commonLabels.editProfile}
        onPress={() => dispatch(openProfileScreen())}
      />
      <MenuRow
        icon={<AppIcon name="chatcam" {...MENU_ICON} />}
        title={sentences.chatcamSettings}
        onPress={() => dispatch(showChatcamPrivacySettingModal())}
      />
      <MenuRow
        icon={<MaterialCommunityIcons name="history" {...MENU_ICON} />}
        title={commonLabels.contentHistory}
        onPress={() => dispatch(openHistoryScreen())}
      />
      {isReviewing ? (
        <MenuRow
          icon={<MaterialCommunityIcons name="account-check" {...MENU_ICON} />}
          title={appStrings.reviewAccount}
          badge={findAccountInReview(reviews) ? 'R' : undefined}
          onPress={() => dispatch(showAccountReviewPage())}
        />
      ) : null}
      {isTested ? (
        <MenuRow
          icon={<MaterialCommunityIcons name="test-tube" {...MENU_ICON} />}
          title="Test Button"
          onPress={() => dispatch(setupNewUser())}
        />
      ) : null}
    </ScrollView>
  );
}

/** The last tab, with the user's profile and rarely used features. */
export class MorePage extends BaseScreen {
  /**
   * The title is read when the options are requested and not when the module is loaded, as on the
   * review page.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.menu } } },
      rightButtons: [createSearchZeltoButton()],
    },
  });

  /**
   * Runs each time the page becomes visible, not just once after mounting, so the account is
   * requested again on each return to this tab. Nothing waits for the result.
   */
  override onResume() {
    void store.dispatch(getAccountInfo());
  }

  /**
   * The menu is a component of its own because hooks can't be called in this class.
   */
  override render() {
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <Menu componentId={this.props.componentId} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  menu: { paddingHorizontal: MARGIN_H_MEDIUM, paddingVertical: MARGIN_V },
  profile: { paddingVertical: MARGIN_H_MEDIUM },
});
