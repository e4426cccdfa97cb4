import type { Store } from 'redux';
import type { LocationAction } from 'zelto-app-base/airQuality/place/state';
import type { AirVisualAction } from 'zelto-app-base/airQuality/state';
import type { CameraRollAction } from 'zelto-app-base/cameraRoll/state';
import type { RequestAction } from 'zelto-app-base/chat/conversations/requests/state';
import type { MicsAction } from 'zelto-app-base/chat/conversations/trackings/state';
import type { ConversationScreenAction } from 'zelto-app-base/chat/list/state';
import type { ConversationAction } from 'zelto-app-base/chat/model/actionTypes';
import type { chatSlices } from 'zelto-app-base/chat/slices';
import type { ClipboardAction } from 'zelto-app-base/clipboard/state';
import type { CommentAction } from 'zelto-app-base/comments/state';
import type { PageAction } from 'zelto-app-base/feed/state';
import type { FormAction } from 'zelto-app-base/forms/state';
import type { LinkInfoAction } from 'zelto-app-base/links/state';
import type { liveSlices } from 'zelto-app-base/live/slices';
import type { ChatCamAction } from 'zelto-app-base/live/state';
import type { LogAction } from 'zelto-app-base/log/state';
import type { MediaAction } from 'zelto-app-base/media/state';
import type { GlobalAction } from 'zelto-app-base/model/globalActions';
import type { reviewSlices } from 'zelto-app-base/moderation/reviews/slices';
import type { ContentReviewAction } from 'zelto-app-base/moderation/reviews/state';
import type { NavigationAction } from 'zelto-app-base/navigation/state';
import type { NotificationStateAction } from 'zelto-app-base/notifications/state';
import type { ContactAction } from 'zelto-app-base/people/state';
import type { PermissionAction } from 'zelto-app-base/permissions/state';
import type { FeedEditorAction } from 'zelto-app-base/postEditor/state';
import type { PostAction } from 'zelto-app-base/posts/state';
import type { DatingAction } from 'zelto-app-base/rooms/dating/state';
import type { roomSlices } from 'zelto-app-base/rooms/slices';
import type { InvitationAction } from 'zelto-app-base/rooms/invitations/state';
import type { RoomAction } from 'zelto-app-base/rooms/state';
import type { HistoryAction } from 'zelto-app-base/search/history/state';
import type { AuthenAction } from 'zelto-app-base/session/state';
import type { SettingAction } from 'zelto-app-base/settings/state';
import type { AppAction } from 'zelto-app-base/shell/state';
import type { EmojiAction } from 'zelto-app-base/stickers/emoji/state';
import type { GiphyAction } from 'zelto-app-base/stickers/gifs/state';
import type { StickerAction } from 'zelto-app-base/stickers/state';
import type { TutorialAction } from 'zelto-app-base/tutorials/state';
import type { UpdaterAction } from 'zelto-app-base/updater/state';
import type { AddSlicesAction } from './addSlices';
import type { OwnChangeAction } from './ownChanges';
import type { RestoreAction } from './reducer';
import type { slices } from './slices';

/** All actions. Each slice adds its own type here. */
export type StoreAction =
  | AddSlicesAction
  | AirVisualAction
  | AppAction
  | AuthenAction
  | CameraRollAction
  | ChatCamAction
  | ClipboardAction
  | CommentAction
  | ContactAction
  | ContentReviewAction
  | ConversationAction
  | ConversationScreenAction
  | DatingAction
  | EmojiAction
  | FeedEditorAction
  | FormAction
  | GiphyAction
  | GlobalAction
  | HistoryAction
  | InvitationAction
  | LinkInfoAction
  | LocationAction
  | LogAction
  | MediaAction
  | MicsAction
  | NavigationAction
  | NotificationStateAction
  | OwnChangeAction
  | PageAction
  | PermissionAction
  | PostAction
  | RequestAction
  | RestoreAction
  | RoomAction
  | SettingAction
  | StickerAction
  | TutorialAction
  | UpdaterAction;

type States<Slices> = {
  [Name in keyof Slices as Slices[Name] extends Pick<Slice, 'reducer'> ? Name : never]: Slices[Name] extends {
    reducer(...given: never[]): infer State;
  }
    ? State
    : never;
};

/**
 * The whole state, with one field for each slice. Slices added by `addSlices` are missing until their feature is
 * loaded.
 */
export interface RootState
  extends
    States<typeof slices>,
    Partial<States<typeof chatSlices & typeof liveSlices & typeof reviewSlices & typeof roomSlices>> {}

export type GetState = () => RootState;

/** An operation. It runs at once when dispatched, and `dispatch` returns its result. */
export type ThunkAction<Result = unknown> = (dispatch: Dispatch, getState: GetState) => Result;

/**
 * Calls the service. Resolves to the result; without a session or if a call failed, to undefined. So operations that have
 * nothing else to return should return `true`.
 */
export type Operation<Result = void> = ThunkAction<Promise<Result | undefined>>;

/** The return value of `dispatch` for this action. */
export type Dispatched<Action> = Action extends ThunkAction<infer Result> ? Result : Action;

export interface Dispatch {
  <Action extends StoreAction>(action: Action): Action;
  <Result>(operation: ThunkAction<Result>): Result;
  (action: StoreAction | ThunkAction): unknown;
}

export interface AppStore extends Omit<Store<RootState>, 'dispatch'> {
  dispatch: Dispatch;
}

/** Convert a slice to plain JSON values, and those back to a complete slice. */
export interface Converters {
  toJs(state: object): unknown;
  fromJs(stored: object): object;
}

export interface Slice {
  reducer(state: object | undefined, action: StoreAction): object;
  /**
   * Whether the slice is kept on the phone. `true` stores it without converters. Each field is stored on its own. Data that
   * exists only on the phone must not share a field with other data; see `toEntries`.
   */
  stored: boolean | Converters;
  /**
   * Whose the data is. That of the `phone` always stays. That of the `user` stays until another one signs in, and returns
   * with them. That of the `session` is also removed when the session ends.
   */
  belongsTo: 'session' | 'user' | 'phone';
}
