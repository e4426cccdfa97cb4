import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { INIT_TAB_INDEX } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { changeTab } from 'zelto-app-base/navigation/operations';
import {
  CONVERSATION_LIST_EDIT_BUTTON,
  createChatCamButton,
  PORTRAIT_LAYOUT,
  VISIBLE_TOP_BAR,
} from 'zelto-app-base/navigation/options';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { MessagesTabs } from './MessagesTabs';
import { showTab } from './operations';
import { selectConversationScreenIndex } from './selectors';

function PageContent({ visit }: { visit: number }) {
  const isSignedIn = useSelector(isLogin);
  return <View style={FULL_FLEX_WHITE_BACKGROUND}>{isSignedIn ? <MessagesTabs visit={visit} /> : <LoginCard />}</View>;
}

/** The second tab. */
export class ConversationPage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'ConversationScreenTitle', alignment: 'center' } },
      ...(DeviceInfo.isIos
        ? { leftButtons: [CONVERSATION_LIST_EDIT_BUTTON], rightButtons: [createChatCamButton()] }
        : { rightButtons: [createChatCamButton(), CONVERSATION_LIST_EDIT_BUTTON] }),
    },
  });

  private visits = 0;

  override onResume(): void {
    this.visits += 1;
  }

  override onBackPress(): boolean {
    const isOnFirstTab = selectConversationScreenIndex(store.getState()) === 0;
    store.dispatch(isOnFirstTab ? changeTab(INIT_TAB_INDEX) : showTab(0));
    return true;
  }

  override render() {
    return <PageContent visit={this.isAppeared() ? this.visits : 0} />;
  }
}
