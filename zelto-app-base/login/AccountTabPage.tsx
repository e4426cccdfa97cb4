import { type ReactNode, useDeferredValue } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { useSelectorAlways } from 'platform/navigation';
import { INIT_TAB_INDEX } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { LoginCard } from './LoginCard';

function Content({ children }: { children: ReactNode }) {
  const isSignedIn = useSelector(isLogin);
  // after the user has signed in, hidden tabs draw their content in the background, and not only when they are opened
  const isSignedInMeanwhile = useSelectorAlways(isLogin);
  const isPrepared = useDeferredValue(isSignedInMeanwhile) && isSignedInMeanwhile;
  return <View style={FULL_FLEX_WHITE_BACKGROUND}>{isSignedIn || isPrepared ? children : <LoginCard />}</View>;
}

/** Root screen of a tab that needs an account. Guests can sign in there. */
export abstract class AccountTabPage extends BaseScreen {
  private visits = 0;

  /** `visit` has a new number each time the user opens the tab, and is 0 while the tab is hidden. */
  protected abstract renderContent(visit: number): ReactNode;

  override onResume(): void {
    this.visits += 1;
  }

  override onBackPress(): boolean {
    store.dispatch(changeTab(INIT_TAB_INDEX));
    return true;
  }

  override render() {
    return <Content>{this.renderContent(this.isAppeared() ? this.visits : 0)}</Content>;
  }
}
