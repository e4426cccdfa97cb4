import * as airQuality from 'zelto-app-base/airQuality/state';
import * as place from 'zelto-app-base/airQuality/place/state';
import * as cameraRoll from 'zelto-app-base/cameraRoll/state';
import * as clipboard from 'zelto-app-base/clipboard/state';
import * as comments from 'zelto-app-base/comments/state';
import * as threads from 'zelto-app-base/comments/threads/state';
import * as feed from 'zelto-app-base/feed/state';
import * as forms from 'zelto-app-base/forms/state';
import * as links from 'zelto-app-base/links/state';
import * as log from 'zelto-app-base/log/state';
import * as media from 'zelto-app-base/media/state';
import * as navigation from 'zelto-app-base/navigation/state';
import * as notifications from 'zelto-app-base/notifications/state';
import * as people from 'zelto-app-base/people/state';
import * as permissions from 'zelto-app-base/permissions/state';
import * as postEditor from 'zelto-app-base/postEditor/state';
import * as posts from 'zelto-app-base/posts/state';
import * as history from 'zelto-app-base/search/history/state';
import * as session from 'zelto-app-base/session/state';
import * as settings from 'zelto-app-base/settings/state';
import * as shell from 'zelto-app-base/shell/state';
import * as emoji from 'zelto-app-base/stickers/emoji/state';
import * as gifs from 'zelto-app-base/stickers/gifs/state';
import * as stickers from 'zelto-app-base/stickers/state';
import * as tutorials from 'zelto-app-base/tutorials/state';
import * as updater from 'zelto-app-base/updater/state';
import type { Slice } from './types';

/** Order of the slices in the store. */
export const SLICE_NAMES = [
  'appState',
  'navigationState',
  'authenState',
  'pageState',
  'postInfoState',
  'threadState',
  'commentInfoState',
  'formState',
  'mediaState',
  'permissionState',
  'contactState',
  'giphyState',
  'cameraRollState',
  'feedEditorState',
  'notificationState',
  'logState',
  'linkInfoState',
  'emojiState',
  'tutorialState',
  'clipboardState',
  'invitationState',
  'conversationState',
  'messageState',
  'locationState',
  'airVisualState',
  'datingState',
  'settingState',
  'updaterState',
  'micsState',
  'chatCamState',
  'roomState',
  'requestState',
  'conversationScreenState',
  'historyState',
  'stickerState',
  'contentReviewState',
] as const;

export type SliceName = (typeof SLICE_NAMES)[number];

/** The slices of the store. Stored slices have converters, unless they are stored unchanged. */
export const slices = {
  airVisualState: { reducer: airQuality.airVisualStateReducer, toJs: airQuality.toJs, fromJs: airQuality.fromJs },
  appState: { reducer: shell.appStateReducer, toJs: shell.toJs, fromJs: shell.fromJs },
  authenState: { reducer: session.authenStateReducer, toJs: session.toJs, fromJs: session.fromJs },
  cameraRollState: { reducer: cameraRoll.cameraRollStateReducer, toJs: cameraRoll.toJs, fromJs: cameraRoll.fromJs },
  clipboardState: { reducer: clipboard.clipboardStateReducer, toJs: clipboard.toJs, fromJs: clipboard.fromJs },
  commentInfoState: { reducer: comments.commentInfoStateReducer, toJs: comments.toJs, fromJs: comments.fromJs },
  contactState: { reducer: people.contactStateReducer, toJs: people.toJs, fromJs: people.fromJs },
  emojiState: { reducer: emoji.emojiStateReducer, toJs: emoji.toJs, fromJs: emoji.fromJs },
  feedEditorState: { reducer: postEditor.feedEditorStateReducer, toJs: postEditor.toJs, fromJs: postEditor.fromJs },
  formState: { reducer: forms.formStateReducer, toJs: forms.toJs, fromJs: forms.fromJs },
  giphyState: { reducer: gifs.giphyStateReducer, toJs: gifs.toJs, fromJs: gifs.fromJs },
  historyState: { reducer: history.historyStateReducer, toJs: history.toJs, fromJs: history.fromJs },
  linkInfoState: { reducer: links.linkInfoStateReducer, toJs: links.toJs, fromJs: links.fromJs },
  locationState: { reducer: place.locationStateReducer },
  logState: { reducer: log.logStateReducer, toJs: log.toJs, fromJs: log.fromJs },
  mediaState: { reducer: media.mediaStateReducer, toJs: media.toJs, fromJs: media.fromJs },
  navigationState: { reducer: navigation.navigationStateReducer },
  notificationState: {
    reducer: notifications.notificationStateReducer,
    toJs: notifications.toJs,
    fromJs: notifications.fromJs,
  },
  pageState: { reducer: feed.pageStateReducer, toJs: feed.toJs, fromJs: feed.fromJs },
  permissionState: { reducer: permissions.permissionStateReducer },
  postInfoState: { reducer: posts.postInfoStateReducer, toJs: posts.toJs, fromJs: posts.fromJs },
  settingState: { reducer: settings.settingStateReducer },
  stickerState: { reducer: stickers.stickerStateReducer, toJs: stickers.toJs, fromJs: stickers.fromJs },
  threadState: { reducer: threads.threadStateReducer, toJs: threads.toJs, fromJs: threads.fromJs },
  tutorialState: { reducer: tutorials.tutorialStateReducer, toJs: tutorials.toJs, fromJs: tutorials.fromJs },
  updaterState: { reducer: updater.updaterStateReducer, toJs: updater.toJs, fromJs: updater.fromJs },
} satisfies { [Name in SliceName]?: Slice };
