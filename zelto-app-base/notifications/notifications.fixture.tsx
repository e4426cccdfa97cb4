// The notifications tab, beside another tab.
import { Text } from 'react-native';
import { setReduxContext } from 'common-components/registries';
import { Navigation, start } from 'platform/navigation';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { Notification } from 'zelto-app-base/model/notifications';
import { HOME_PAGE, ID_HOME_TAB, LEARN_MORE_MODAL, NOTIFICATION_PAGE, USER_PAGE } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { DEFAULT_PAGE_OPTIONS } from 'zelto-app-base/navigation/options';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { openUserPage } from 'zelto-app-base/people/openers';
import { UserPage } from 'zelto-app-base/people/pages/UserPage';
import { UserPageTitle } from 'zelto-app-base/people/pages/UserPageTitle';
import { openSession } from 'zelto-app-base/session/state';
import { LearnMoreModal } from 'zelto-app-base/shell/LearnMoreModal';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { NotificationPage } from './NotificationPage';
import { addNotifications } from './state';

/**
 * A minimal first tab, which gives the tests somewhere to go when they leave the notifications.
 */
class HomePage extends BaseScreen {
  override render() {
    return <Text>Home</Text>;
  }
}

// The tests look for Vietnamese texts, so the language is set before anything is rendered.
setLanguage('vi');
setReduxContext({ openUserPage }, store);

Navigation.registerComponent(HOME_PAGE, () => HomePage, { store });
Navigation.registerComponent(NOTIFICATION_PAGE, () => NotificationPage, { store });
Navigation.registerComponent(LEARN_MORE_MODAL, () => LearnMoreModal, { store });
Navigation.registerComponent(USER_PAGE, () => UserPage, { store });
Navigation.registerComponent('UserPageTitle', () => UserPageTitle, { store });
// This name must match the one in the page's title options. Unlike the others, this component is
// registered without the store.
Navigation.registerComponent('TextTitle', () => TextTitle);

Navigation.onAppeared(({ componentId, componentName }) => appearRoute(componentId, componentName));
Navigation.onLaunched(() => {
  Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
  // The order decides the indexes for showTab: 0 is Home and 1 is the notifications. Each screen's
  // name also serves as its id.
  const bottomTabs = [HOME_PAGE, NOTIFICATION_PAGE].map((name) => ({
    stack: [{ name, id: name }],
    options: { bottomTab: { text: name } },
  }));
  void Navigation.setRoot({ id: ID_HOME_TAB, options: DEFAULT_PAGE_OPTIONS, bottomTabs });
});

const fixture = {
  showTab: (currentTabIndex: number) => Navigation.mergeOptions(ID_HOME_TAB, { bottomTabs: { currentTabIndex } }),
  signIn: (userId: string) => store.dispatch(openSession({ token: `${userId}.test`, userId }, false)),
  signOut: () => store.dispatch(resetGlobal()),
  /** Runs the clean-up for a long absence. */
  trim: () => store.dispatch(trimPersistedData()),
  // Gives undefined for an id that isn't loaded.
  find: (id: string) => store.getState().notificationState.notifications.get(id),
  rename(id: string, name: string) {
    // Refers to fixture and not to this, so the helpers also work when taken out of the object, as
    // one test does. The id must be loaded, or the new record would consist of a sender only.
    fixture.change({ ...fixture.find(id)!, fromUser: { id: 'stranger', name } });
  },
  // Passes neither a paging token nor refresh, just like an automatic refresh that is laid over
  // the loaded list.
  change: (...notifications: Notification[]) => store.dispatch(addNotifications({ notifications })),
};

declare global {
  // Has to be var: let and const don't become properties of globalThis, for the type checker
  // either.
  var notificationsFixture: typeof fixture;
}

globalThis.notificationsFixture = fixture;

// Comes last, so that the components and the launch listener are registered by then.
start(document.getElementById('root')!);
