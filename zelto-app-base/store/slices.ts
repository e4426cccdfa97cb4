import * as forms from 'zelto-app-base/forms/state';
import * as navigation from 'zelto-app-base/navigation/state';
import * as people from 'zelto-app-base/people/state';
import * as session from 'zelto-app-base/session/state';
import * as settings from 'zelto-app-base/settings/state';
import type { Slice } from './types';

/** The order in which the store combines its slices. */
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

/** The slices of the store. A stored slice names its converters, unless it is stored as it is. */
export const slices = {
  authenState: { reducer: session.authenStateReducer, toJs: session.toJs, fromJs: session.fromJs },
  contactState: { reducer: people.contactStateReducer, toJs: people.toJs, fromJs: people.fromJs },
  formState: { reducer: forms.formStateReducer, toJs: forms.toJs, fromJs: forms.fromJs },
  navigationState: { reducer: navigation.navigationStateReducer },
  settingState: { reducer: settings.settingStateReducer },
} satisfies { [Name in SliceName]?: Slice };
