/*
 * Publishes the shortcuts on the app icon and carries out the one the user taps. The type string
 * links both halves: it is stored in the published item and compared again when the tap arrives. A
 * type without a branch here does nothing further.
 */
import { canOpen, open } from 'platform/links';
import { type ChosenShortcut, setItems, type ShortcutItem } from 'platform/shortcuts';
import { ZELTO_YOUTUBE_CHANNEL_DEEPLINK, ZELTO_YOUTUBE_CHANNEL_URL } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isLogin } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { titleStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { feature } from './features';

const openFeedEditorScreen = feature(() => import('zelto-app-base/postEditor/openers'))('openFeedEditorScreen');

const QUICK_ACTION_POST = 'zelto.post';
/** Only opens the app. */
const QUICK_ACTION_LOVE_ZELTO = 'zelto.love';
const QUICK_ACTION_OPEN_ZELTO_CHANNEL = 'zelto.open.youtubechannel';

function createItem(type: string, title: string, iosIcon?: string): ShortcutItem {
  // The icon name passed in is used on iOS only. Android, and items without such a name, get
  // 'app_icon'.
  const icon = DeviceInfo.isIos && iosIcon ? iosIcon : 'app_icon';
  return { type, title, subtitle: '', icon, userInfo: { url: '' } };
}

/** Publishes the shortcuts of the app icon in the current language. */
export function publishQuickActions(): ThunkAction<void> {
  return () => {
    const { loveZelto, zeltoChannel } = titleStrings;
    setItems([
      createItem(QUICK_ACTION_LOVE_ZELTO, loveZelto, 'Love'),
      ...(DeviceInfo.isAndroid ? [createItem(QUICK_ACTION_OPEN_ZELTO_CHANNEL, zeltoChannel)] : []),
      createItem(QUICK_ACTION_POST, commonLabels.newPost, 'Compose'),
    ]);
  };
}

async function openZeltoYoutubeChannel(): Promise<void> {
  // A failed check counts as a missing YouTube app, so the web address is opened instead.
  const hasApp = await canOpen('youtube://').catch(() => false);
  await open(hasApp ? ZELTO_YOUTUBE_CHANNEL_DEEPLINK : ZELTO_YOUTUBE_CHANNEL_URL).catch(() => undefined);
}

export function openFromQuickAction({ type }: ChosenShortcut): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (type === QUICK_ACTION_OPEN_ZELTO_CHANNEL) await openZeltoYoutubeChannel();
    // The shortcut is published for guests too, so the login is checked at the tap. For a guest
    // the editor stays closed.
    if (type === QUICK_ACTION_POST && isLogin(getState())) await dispatch(openFeedEditorScreen());
  };
}
