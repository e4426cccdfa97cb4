/*
 * Declares for each slice of the store which reducer runs it, how it is stored and whose data it
 * is. The reducer code reads `belongsTo` to decide when a slice starts afresh: `session` on a
 * global reset or a new owner, `user` on a new owner only, and `phone` in neither case. With
 * `stored` set to true the state is stored as it is, an object converts it with `toJs` and
 * `fromJs`, and false keeps it in memory only. `appState` must stay first, because `reduceSlices`
 * compares its `ownerId` before and after the action to reset the slices that follow.
 */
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

/** All slices of the store, in the order in which their reducers run. Those without a reducer are added by `addSlices`. */
export const slices = {
  appState: {
    reducer: shell.appStateReducer,
    stored: { toJs: shell.toJs, fromJs: shell.fromJs },
    belongsTo: 'phone',
  },
  navigationState: { reducer: navigation.navigationStateReducer, stored: false, belongsTo: 'phone' },
  authenState: {
    reducer: session.authenStateReducer,
    stored: { toJs: session.toJs, fromJs: session.fromJs },
    belongsTo: 'session',
  },
  pageState: {
    reducer: feed.pageStateReducer,
    stored: { toJs: feed.toJs, fromJs: feed.fromJs },
    belongsTo: 'session',
  },
  postInfoState: {
    reducer: posts.postInfoStateReducer,
    stored: { toJs: posts.toJs, fromJs: posts.fromJs },
    belongsTo: 'phone',
  },
  threadState: {
    reducer: threads.threadStateReducer,
    stored: { toJs: threads.toJs, fromJs: threads.fromJs },
    belongsTo: 'session',
  },
  commentInfoState: {
    reducer: comments.commentInfoStateReducer,
    stored: { toJs: comments.toJs, fromJs: comments.fromJs },
    belongsTo: 'session',
  },
  formState: {
    reducer: forms.formStateReducer,
    stored: { toJs: forms.toJs, fromJs: forms.fromJs },
    belongsTo: 'user',
  },
  mediaState: {
    reducer: media.mediaStateReducer,
    stored: { toJs: media.toJs, fromJs: media.fromJs },
    belongsTo: 'phone',
  },
  permissionState: { reducer: permissions.permissionStateReducer, stored: true, belongsTo: 'phone' },
  contactState: {
    reducer: people.contactStateReducer,
    stored: { toJs: people.toJs, fromJs: people.fromJs },
    belongsTo: 'session',
  },
  giphyState: {
    reducer: gifs.giphyStateReducer,
    stored: { toJs: gifs.toJs, fromJs: gifs.fromJs },
    belongsTo: 'phone',
  },
  cameraRollState: {
    reducer: cameraRoll.cameraRollStateReducer,
    stored: { toJs: cameraRoll.toJs, fromJs: cameraRoll.fromJs },
    belongsTo: 'phone',
  },
  feedEditorState: {
    reducer: postEditor.feedEditorStateReducer,
    stored: { toJs: postEditor.toJs, fromJs: postEditor.fromJs },
    belongsTo: 'user',
  },
  notificationState: {
    reducer: notifications.notificationStateReducer,
    stored: { toJs: notifications.toJs, fromJs: notifications.fromJs },
    belongsTo: 'session',
  },
  logState: {
    reducer: log.logStateReducer,
    stored: { toJs: log.toJs, fromJs: log.fromJs },
    belongsTo: 'phone',
  },
  linkInfoState: {
    reducer: links.linkInfoStateReducer,
    stored: { toJs: links.toJs, fromJs: links.fromJs },
    belongsTo: 'phone',
  },
  emojiState: {
    reducer: emoji.emojiStateReducer,
    stored: { toJs: emoji.toJs, fromJs: emoji.fromJs },
    belongsTo: 'phone',
  },
  tutorialState: {
    reducer: tutorials.tutorialStateReducer,
    stored: { toJs: tutorials.toJs, fromJs: tutorials.fromJs },
    belongsTo: 'phone',
  },
  clipboardState: {
    reducer: clipboard.clipboardStateReducer,
    stored: { toJs: clipboard.toJs, fromJs: clipboard.fromJs },
    belongsTo: 'phone',
  },
  invitationState: { stored: false, belongsTo: 'user' },
  conversationState: { stored: false, belongsTo: 'user' },
  messageState: { stored: false, belongsTo: 'user' },
  locationState: { reducer: place.locationStateReducer, stored: true, belongsTo: 'phone' },
  airVisualState: {
    reducer: airQuality.airVisualStateReducer,
    stored: { toJs: airQuality.toJs, fromJs: airQuality.fromJs },
    belongsTo: 'phone',
  },
  datingState: { stored: false, belongsTo: 'user' },
  settingState: { reducer: settings.settingStateReducer, stored: true, belongsTo: 'phone' },
  updaterState: {
    reducer: updater.updaterStateReducer,
    stored: { toJs: updater.toJs, fromJs: updater.fromJs },
    belongsTo: 'phone',
  },
  micsState: { stored: false, belongsTo: 'user' },
  chatCamState: { stored: true, belongsTo: 'user' },
  roomState: { stored: false, belongsTo: 'user' },
  requestState: { stored: false, belongsTo: 'user' },
  conversationScreenState: { stored: false, belongsTo: 'user' },
  historyState: {
    reducer: history.historyStateReducer,
    stored: { toJs: history.toJs, fromJs: history.fromJs },
    belongsTo: 'user',
  },
  stickerState: {
    reducer: stickers.stickerStateReducer,
    stored: { toJs: stickers.toJs, fromJs: stickers.fromJs },
    belongsTo: 'phone',
  },
  contentReviewState: { stored: false, belongsTo: 'user' },
} satisfies Record<string, Omit<Slice, 'reducer'> & Partial<Slice>>;

/**
 * Covers slices without a reducer too, so a valid name doesn't mean that `findSlice` finds
 * something: `chatCamState` is a name from the start, but has no state until it is added.
 * `satisfies` checks the entries and still keeps their exact names, which a type annotation with
 * `Record<string, …>` would widen to any string. The names are also part of the keys in the
 * database, as in `phone/settingState/language`. After renaming a slice, or moving it between
 * `phone` and the other owners, records stored under the old key are no longer found.
 */
export type SliceName = keyof typeof slices;
