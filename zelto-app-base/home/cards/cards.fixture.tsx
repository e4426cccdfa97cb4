// The cards between the posts of the home screen, one at a time, each on its own full page.
import { useEffect, useState, type ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setAppApis, setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { addCameraRollPhotos, type CameraRollPhoto } from 'zelto-app-base/cameraRoll/state';
import { MEDIA_TYPE_IMAGE } from 'zelto-app-base/model/domain';
import { appearScene } from 'zelto-app-base/navigation/state';
import { getFriendSuggestions } from 'zelto-app-base/people/operations';
import { changePermissions, type PermissionKind, type PermissionStatus } from 'zelto-app-base/permissions/state';
import { getFriends } from 'zelto-app-base/service-client/people';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { openSession } from 'zelto-app-base/session/state';
import { getAppBaseConfigs, setAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { AccountInfoCard } from './AccountInfoCard';
import { AdMobCard } from './AdMobCard';
import { AirVisualCard } from './AirVisualCard';
import { AppRatingCard } from './AppRatingCard';
import type { HomeCardProps } from './CardPage';
import { ContactSettingCard } from './ContactSettingCard';
import { EndCard } from './EndCard';
import { FriendSuggestionCard } from './FriendSuggestionCard';
import { LoginCardPage } from './LoginCardPage';
import { NewPhotosCard } from './NewPhotosCard';
import { NotificationSettingCard } from './NotificationSettingCard';
import { UpdaterCard } from './UpdaterCard';

/**
 * Checking with satisfies keeps the exact keys, from which the card names below are derived. A
 * card added here is therefore also visited by the browser test, which loops over those names.
 */
const CARDS = {
  ad: (props) => <AdMobCard {...props} index={5} />,
  air: AirVisualCard,
  contacts: ContactSettingCard,
  end: EndCard,
  friends: FriendSuggestionCard,
  login: LoginCardPage,
  notifications: NotificationSettingCard,
  photos: NewPhotosCard,
  profile: AccountInfoCard,
  rating: AppRatingCard,
  updater: UpdaterCard,
} satisfies Record<string, ComponentType<HomeCardProps>>;

type CardName = keyof typeof CARDS;

// These calls run while the module loads, before the page is rendered at the bottom, so the first
// card drawn already finds the store, the settings and the language in place.
setReduxContext(offeredOperations, store);
setAppApis({ getFriends });
setAppBaseConfigs({ ...getAppBaseConfigs(), adMob: { androidBannerUnitId: 'unit', iosBannerUnitId: 'unit' } });
setLanguage('vi');
store.dispatch(appearScene({ componentId: 'HOME_PAGE', componentName: 'HOME_PAGE' }));

/**
 * The handle by which a browser test drives the page: it changes the store directly, and picks the
 * visible card through show.
 */
const fixture = {
  store,
  names: Object.keys(CARDS) as CardName[],
  setLanguage,
  addPhotos() {
    // The index adds 0, 1 and 2 milliseconds, so photos made within the same millisecond still get
    // different dates.
    const photos = ['pho', 'bien', 'meo'].map((name, index): CameraRollPhoto => {
      const uri = `${location.origin}/service/media/${name}.jpg`;
      return { id: name, uri, url: uri, type: MEDIA_TYPE_IMAGE, ratio: 1.5, creationDate: Date.now() + index };
    });
    store.dispatch(addCameraRollPhotos(photos));
  },
  suggestFriends: () => store.dispatch(getFriendSuggestions(20, true)),
  // Does nothing until the effect in Page replaces it with a function that sets the state.
  show: (_name: CardName) => undefined as void,
  signIn(userId: string) {
    // The session is opened first, so that the account request below is made as this user. Callers
    // get the result of that request.
    store.dispatch(openSession({ token: `${userId}.test`, userId }, false));
    return store.dispatch(getAccountInfo());
  },
  // The computed key changes the status of one kind of permission per call.
  allow: (kind: PermissionKind, status: PermissionStatus) => store.dispatch(changePermissions({ [kind]: status })),
};

/**
 * Declared with var, because let and const would not become properties of globalThis in the types.
 */
declare global {
  var cardsFixture: typeof fixture;
}

// The browser test waits for this global before it calls anything on it.
globalThis.cardsFixture = fixture;

function Page() {
  // The time serves as the key of the card, so showing the same name again later mounts a fresh
  // card instead of keeping the old one's state.
  const [shown, setShown] = useState<{ name: CardName; time: number }>();
  // Links the fixture, which lives outside React, to the state of this component. Once is enough,
  // since the state setter stays the same between renders.
  useEffect(() => {
    fixture.show = (name) => setShown({ name, time: Date.now() });
  }, []);
  // The page stays blank until the first call of show.
  if (!shown) return null;
  const Card = CARDS[shown.name];
  return (
    <View testID={shown.name} style={{ flex: 1, backgroundColor: APP_BACKGROUND }}>
      <Card key={shown.time} id={shown.name} style={{ width: innerWidth, height: innerHeight }} active />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
