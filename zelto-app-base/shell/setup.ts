// Importing this module sets up the whole app, before the phone reports its launch.
import { setAppApis, setAppContext, setAppSelectors, setNativeContext, setReduxContext } from 'common-components/registries';
import {
  configAudio,
  restoreAudioConfiguration,
  setAndroidAudioMode,
  setAudioActive,
  setAudioSource,
  setAudioUsageAttribute,
} from 'common-components/sound/SoundPlayer';
import { useMicAndSpeakerMode } from 'platform/audio';
import { Navigation } from 'platform/navigation';
import { setKeepScreenOn } from 'platform/system';
import { selectActivePlayerId } from 'zelto-app-base/media/selectors';
import { setFeedWhiteList } from 'zelto-app-base/model/configs';
import { __IN_APPLE_REVIEW__, __TEST_WHITE_LIST_USER_IDS__ } from 'zelto-app-base/model/testFlags';
import { getFollowers, getFollowings, getFriends, getMutualFriends } from 'zelto-app-base/service-client/people';
import { selectFontSizeMultiplier } from 'zelto-app-base/settings/selectors';
import { store } from 'zelto-app-base/store/store';
import { GOOGLE_API_KEY } from './configuration';
import { onAppLaunch } from './launch';
import { installListeners } from './listeners';
import { offeredOperations } from './offered';
import { registerScreens } from './registrations';
import { selectLastActiveTime, selectNetworkType } from './selectors';

// Just registers the callback, so the launch work starts when the platform calls it, not while
// this module is evaluated. `void` marks the promise as deliberately not awaited.
Navigation.onLaunched(() => void onAppLaunch());
if (__IN_APPLE_REVIEW__) setFeedWhiteList(__TEST_WHITE_LIST_USER_IDS__);

/**
 * The dynamic import keeps the pickers out of the modules loaded at startup. The first call loads
 * them; later calls get the same module from the module cache.
 */
const chatPickers = () => import('zelto-app-base/chat/pickers/asking');

setAppApis({ getFriends, getMutualFriends, getFollowers, getFollowings });
setReduxContext(offeredOperations, store);
setAppContext({ GOOGLE_API_KEY });
setAppSelectors({
  selectFontSizeMultiplier,
  selectActivePlayerId,
  // Reads the lifecycle value that the reducer in `state.ts` updates on `CHANGE_APP_STATE`.
  selectCurrentAppState: (state) => state.appState.currentAppState,
  selectAppLastActiveTime: selectLastActiveTime,
  selectNetworkType,
});
setNativeContext({
  configAudio,
  setAudioActive,
  setAndroidAudioMode,
  setAudioSource,
  setAudioUsageAttribute,
  restoreAudioConfiguration,
  setKeepScreenOn,
  useMicAndSpeakerMode,
  // The request waits until the module has loaded. If loading fails, the caller's promise rejects,
  // just as it would if the picker itself failed.
  editChatTopic: async (request) => (await chatPickers()).editChatTopic(request),
  pickChatTopic: async (request) => (await chatPickers()).pickChatTopic(request),
});

// Screens and listeners come last, when the registries above are already filled, so whatever they
// read from these while being set up is there.
registerScreens();
installListeners();
