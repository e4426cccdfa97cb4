import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { INIT_TAB_INDEX } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { createPublicCamButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { NotificationList } from './NotificationList';
import { PermissionStrip } from './PermissionStrip';

function PageContent({ visit }: { visit: number }) {
  const isSignedIn = useSelector(isLogin);
  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>
      {isSignedIn ? (
        <>
          <NotificationList visit={visit} />
          <PermissionStrip />
        </>
      ) : (
        <LoginCard />
      )}
    </View>
  );
}

/** The fourth tab. */
export class NotificationPage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.notifications } } },
      rightButtons: [createPublicCamButton()],
    },
  });

  private visits = 0;

  override onResume(): void {
    this.visits += 1;
  }

  override onBackPress(): boolean {
    store.dispatch(changeTab(INIT_TAB_INDEX));
    return true;
  }

  override render() {
    return <PageContent visit={this.isAppeared() ? this.visits : 0} />;
  }
}
