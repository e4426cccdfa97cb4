// The cards between the posts of the home screen, one at a time, each on a page as large as the screen.
import { useEffect, useState, type ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { appearScene } from 'zelto-app-base/navigation/state';
import { changePermissions, type PermissionKind, type PermissionStatus } from 'zelto-app-base/permissions/state';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { AdMobCard } from './AdMobCard';
import { AirVisualCard } from './AirVisualCard';
import { AppRatingCard } from './AppRatingCard';
import type { HomeCardProps } from './CardPage';
import { EndCard } from './EndCard';
import { LoginCardPage } from './LoginCardPage';
import { NewPhotosCard } from './NewPhotosCard';
import { NotificationSettingCard } from './NotificationSettingCard';
import { UpdaterCard } from './UpdaterCard';

const CARDS = {
  ad: (props) => <AdMobCard {...props} index={5} />,
  air: AirVisualCard,
  end: EndCard,
  login: LoginCardPage,
  notifications: NotificationSettingCard,
  photos: NewPhotosCard,
  rating: AppRatingCard,
  updater: UpdaterCard,
} satisfies Record<string, ComponentType<HomeCardProps>>;

type CardName = keyof typeof CARDS;

setReduxContext(offeredOperations, store);
setLanguage('vi');
store.dispatch(appearScene({ componentId: 'HOME_PAGE', componentName: 'HOME_PAGE' }));

const fixture = {
  store,
  setLanguage,
  show: (_name: CardName) => undefined as void,
  signIn: (userId: string, anonymous = false) =>
    store.dispatch(openSession({ token: `${userId}.test`, userId }, anonymous)),
  allow: (kind: PermissionKind, status: PermissionStatus) => store.dispatch(changePermissions({ [kind]: status })),
};

declare global {
  var cardsFixture: typeof fixture;
}

globalThis.cardsFixture = fixture;

function Page() {
  const [shown, setShown] = useState<{ name: CardName; time: number }>();
  useEffect(() => {
    fixture.show = (name) => setShown({ name, time: Date.now() });
  }, []);
  if (!shown) return null;
  const Card = CARDS[shown.name];
  return (
    <View style={{ flex: 1, backgroundColor: APP_BACKGROUND }}>
      <Card key={shown.time} id={shown.name} style={{ width: innerWidth, height: innerHeight }} active />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
