import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { INIT_TAB_INDEX } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { ConversationList } from './ConversationList';

function PageContent() {
  const isSignedIn = useSelector(isLogin);
  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>{isSignedIn ? <ConversationList type="accepted" /> : <LoginCard />}</View>
  );
}

/** The second tab. */
export class ConversationPage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: { ...VISIBLE_TOP_BAR, title: { component: { name: 'ConversationScreenTitle', alignment: 'center' } } },
  });

  override onResume(): void {
    if (isLogin(store.getState())) void store.dispatch(getConversationList());
  }

  override onBackPress(): boolean {
    store.dispatch(changeTab(INIT_TAB_INDEX));
    return true;
  }

  override render() {
    return <PageContent />;
  }
}
