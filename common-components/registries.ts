import { useCallback } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { PeopleList } from 'zelto-app-base/service-client/people';
import type { offeredOperations } from 'zelto-app-base/shell/offered';
import type { AppStore, Dispatch, Dispatched, RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';

/*
 * How the components reach the application. The registries start empty and the application fills them while it loads,
 * so read a slot when you use it, not earlier. If a slot is empty, the user's action does nothing.
 */

const OPERATION_NAMES = [
  'changeFormValue',
  'changeFormValues',
  'sendChatMessage',
  'resendChatMessage',
  'sendChatMedias',
  'sendChatSticker',
  'sendChatGif',
  'fetchLinkInfo',
  'openWebScreen',
  'openChat',
  'openChatThread',
  'openChatPreview',
  'openVideoCall',
  'autoPlay',
  'setActivePlayer',
  'getChatMessageInfo',
  'seenMessage',
  'reactChatMessage',
  'addChatMessageToTopic',
  'addChatMessageToThread',
  'showChatMemberOptions',
  'notifyChatTyping',
  'openMediaViewer',
  'openVideoViewer',
  'openPlayInPlay',
  'dismissPlayInPlay',
  'changePlayerMuteMode',
  'deleteMedia',
  'getMediaInfo',
  'pause',
  'resume',
  'setEnded',
  'deleteFormats',
  'setVideoDuration',
  'setVideoError',
  'updateVideoProgress',
  'changeTutorialState',
  'requestNotificationPermission',
  'requestPhotoPermission',
  'requestPermission',
  'openSetting',
  'openUserPage',
  'openUserTopicPage',
  'openChatDetail',
  'openMessageInfo',
  'onShowPhoneNumberOptions',
  'loadCameraRoll',
  'startLogin',
  'addEmojiToRecent',
  'showCommentOptions',
  'reactFeed',
  'reactComment',
  'inviteConversation',
  'openIncognitoConversations',
  'showChatMessageOptions',
  'showConversationOptions',
  'deleteConversations',
  'dismissConversations',
  'muteConversation',
  'unmuteConversation',
  'acceptConversation',
  'acceptAllConversations',
  'deleteAllRequestedConversations',
  'discardFailedFeed',
  'retryPublish',
  'syncContacts',
  'openPeopleList',
  'setFollow',
  'updateContacts',
  'openFeedDetail',
  'showFeedOptions',
  'blockUsers',
  'reportChatMessages',
  'recoverRevokedMessage',
  'reportComment',
  'openLearnMore',
  'requestChat',
  'shareToFacebook',
  'openShare',
  'shareFeed',
  'getUserProfiles',
  'createTopic',
  'updateTopicInfo',
  'showChatContactOptions',
  'loadRooms',
  'joinRoom',
  'quitRoom',
  'getRoomMembers',
  'openChatCamPlayer',
  'askConversationPermissions',
  'showRoomAdminOptions',
  'getConversationInfos',
  'toggleConversationSelection',
  'openHashTagFeedListPage',
  'openLivecamRecorder',
  'startChatcam',
  'openChatcamBalloon',
  'openLivecamBalloon',
  'openChatcamViewerList',
  'unpinConversationAttachment',
  'pinConversationAttachment',
  'setConversationChatcamAudioAttachment',
  'showMessagePreviewModal',
  'openChatcamRequestList',
  'showChatcamSetting',
  'showChatcamButtonOptions',
  'showLivecamButtonOptions',
] as const;

type Offered = typeof offeredOperations;

type OperationName = (typeof OPERATION_NAMES)[number] | keyof Offered;

/** Takes the caller's arguments and returns the action to dispatch. */
type Operation = (...values: never[]) => StoreAction | ThunkAction;

/** Each slot has the type of the registered operation, once there is one. */
type Operations = { [Name in OperationName]?: (Name extends keyof Offered ? Offered[Name] : Operation) | null };

interface ReduxContext extends Operations {
  reduxStore: AppStore | null;
  /** The set is open, since the application registers some operations as whole groups. */
  [name: string]: unknown;
}

export const reduxContext: ReduxContext = {
  ...Object.fromEntries(OPERATION_NAMES.map((name) => [name, null])),
  reduxStore: null,
};

interface AppContext {
  GOOGLE_API_KEY: string | null;
}

export const appContext: AppContext = { GOOGLE_API_KEY: null };

interface AppApis {
  getFriends: PeopleList | null;
  getMutualFriends: PeopleList | null;
  getFollowers: PeopleList | null;
  getFollowings: PeopleList | null;
}

export const appApis: AppApis = {
  getFriends: null,
  getMutualFriends: null,
  getFollowers: null,
  getFollowings: null,
};

interface AppSelectors {
  selectFontSizeMultiplier: ((state: RootState) => number) | null;
  selectActivePlayerId: ((state: RootState) => string | null | undefined) | null;
  selectCurrentAppState: ((state: RootState) => string) | null;
  selectAppLastActiveTime: ((state: RootState) => number) | null;
  selectNetworkType: ((state: RootState) => string) | null;
}

export const appSelectors: AppSelectors = {
  selectFontSizeMultiplier: null,
  selectActivePlayerId: null,
  selectCurrentAppState: null,
  selectAppLastActiveTime: null,
  selectNetworkType: null,
};

type AudioHook = (...settings: never[]) => unknown;

export interface TopicRequest {
  /** The topic to change. Without it, a new one is created. */
  topicId?: string;
  /** The conversation for a new topic. */
  conversationId?: string;
  autoFocus?: boolean;
}

/** The result of the topic editor: the conversation of a new topic, or the new title and colour of a changed one. */
export interface EditedTopic {
  topicId: string;
  conversationId?: string;
  title?: string;
  color?: string;
}

interface NativeContext {
  configAudio: AudioHook | null;
  setAudioActive: AudioHook | null;
  restoreAudioConfiguration: AudioHook | null;
  setAndroidAudioMode: AudioHook | null;
  setAudioSource: AudioHook | null;
  setAudioUsageAttribute: AudioHook | null;
  /** Resolves to the created or changed topic, or to nothing if the editor was closed. */
  editChatTopic: ((request: TopicRequest) => Promise<EditedTopic | null | undefined>) | null;
  /** Resolves to the id of the chosen topic. */
  pickChatTopic: ((request: { conversationId: string }) => Promise<string | null | undefined>) | null;
  useMicAndSpeakerMode: ((input?: string, output?: string) => Promise<void>) | null;
  setKeepScreenOn: ((on: boolean) => void) | null;
}

export const nativeContext: NativeContext = {
  configAudio: null,
  setAudioActive: null,
  restoreAudioConfiguration: null,
  setAndroidAudioMode: null,
  setAudioSource: null,
  setAudioUsageAttribute: null,
  editChatTopic: null,
  pickChatTopic: null,
  useMicAndSpeakerMode: null,
  setKeepScreenOn: null,
};

/** Slots that aren't given stay unchanged. The store is always set, even to null. */
export function setReduxContext(operations?: Operations & Record<string, unknown>, store?: AppStore | null): void {
  Object.assign(reduxContext, operations, { reduxStore: store ?? null });
}

export function setAppContext(context?: Partial<AppContext>): void {
  copyAll(context, appContext);
}

export function setAppSelectors(selectors?: Partial<AppSelectors>): void {
  copyAll(selectors, appSelectors);
}

export function setAppApis(apis?: Partial<AppApis>): void {
  Object.assign(appApis, apis);
}

export function setNativeContext(hooks?: Partial<NativeContext>): void {
  Object.assign(nativeContext, hooks);
}

/** Copies inherited keys too, since the object may be based on another one. */
function copyAll<Slots extends object>(source: Partial<Slots> | undefined, target: Slots): void {
  for (const key in source) target[key] = source[key] as Slots[typeof key];
}

type Values<Name extends OperationName> = Name extends keyof Offered ? Parameters<Offered[Name]> : unknown[];

/** Undefined while the slot is empty. */
type Result<Name extends OperationName> = Name extends keyof Offered
  ? Dispatched<ReturnType<Offered[Name]>> | undefined
  : unknown;

/** Dispatches the action of the application's operation and returns the result. */
function dispatchOperation<Name extends OperationName>(dispatch: Dispatch, name: Name, values: Values<Name>): Result<Name> {
  const operation = reduxContext[name] as ((...values: Values<Name>) => StoreAction | ThunkAction) | null | undefined;
  return (operation ? dispatch(operation(...values)) : undefined) as Result<Name>;
}

/** An operation of the application, for components with access to the store. Does nothing while its slot is empty. */
export function useOperation<Name extends OperationName>(name: Name): (...values: Values<Name>) => Result<Name> {
  const dispatch = useDispatch<Dispatch>();
  return useCallback((...values) => dispatchOperation(dispatch, name, values), [dispatch, name]);
}

/** Undefined while the slot is empty, for controls that are shown only if they have an effect. */
export function useOfferedOperation<Name extends OperationName>(name: Name) {
  const operation = useOperation(name);
  return reduxContext[name] ? operation : undefined;
}

/** An operation of the application, for code that has no `dispatch`. */
export function runOperation<Name extends OperationName>(name: Name, ...values: Values<Name>): Result<Name> {
  const { reduxStore } = reduxContext;
  return (reduxStore ? dispatchOperation(reduxStore.dispatch, name, values) : undefined) as Result<Name>;
}

/** Used if the application registers no selector. */
const FALLBACKS = {
  selectFontSizeMultiplier: 1,
  selectActivePlayerId: undefined,
  selectCurrentAppState: 'active',
  selectAppLastActiveTime: 0,
  selectNetworkType: '3g',
};

type Selected<Name extends keyof AppSelectors> = ReturnType<NonNullable<AppSelectors[Name]>>;

export function selectFromApp<Name extends keyof AppSelectors>(name: Name, state: RootState): Selected<Name> {
  const select = appSelectors[name];
  return (select ? select(state) : FALLBACKS[name]) as Selected<Name>;
}

export function useAppSelector<Name extends keyof AppSelectors>(name: Name): Selected<Name> {
  return useSelector((state: RootState) => selectFromApp(name, state));
}
