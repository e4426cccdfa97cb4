/*
 * Collects the operations of many areas in one table, so that a component needs just a name and no
 * import of the area. An entry takes one of two paths. Some are imported directly and are
 * available as soon as this module is. The others are wrappers made by `feature`, which take the
 * name of an export and import its module when first called. The key is the name callers use and
 * may differ from the export: `joinRoom` runs `joinRoomAndAlertWithFail`, and `sendChatMessage`
 * runs `sendMessage`.
 */
import { loadCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { chat } from 'zelto-app-base/chat/feature';
import { beginReply, changeComment, postWrittenComment, takeBackComment } from 'zelto-app-base/comments/drafts';
import { comments } from 'zelto-app-base/comments/feature';
import { openHashTagFeedListPage } from 'zelto-app-base/feed/openers';
import { changeValue, changeValues } from 'zelto-app-base/forms/state';
import { liveStreams } from 'zelto-app-base/live/feature';
import { startLogin } from 'zelto-app-base/login/openers';
import { autoPlay, getMediaInfo, setActivePlayer } from 'zelto-app-base/media/operations';
import {
  changePlayerMuteMode,
  deleteFormats,
  deleteMedia,
  pause,
  resume,
  setEnded,
  setVideoDuration,
  setVideoError,
  updateVideoProgress,
} from 'zelto-app-base/media/state';
import { people } from 'zelto-app-base/people/feature';
import { openPeopleList, openUserPage, openUserTopicPage } from 'zelto-app-base/people/openers';
import { updateContacts } from 'zelto-app-base/people/state';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import {
  openPermissionSettings,
  requestNotificationPermission,
  requestPermission,
  requestPhotoPermission,
} from 'zelto-app-base/permissions/operations';
import { getPostInfos, reactFeed } from 'zelto-app-base/posts/operations';
import { rooms } from 'zelto-app-base/rooms/feature';
import { changeStrangerChatEnable } from 'zelto-app-base/settings/operations';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { changeStickerTabIndex, useSticker } from 'zelto-app-base/stickers/state';
import { changeTutorialState } from 'zelto-app-base/tutorials/state';
import { feature } from './features';
import { openLearnMore } from './openers';

/**
 * Calling `feature` with an import gives a function that turns an export's name into an operation.
 * The import sits in an arrow function, because a bare `import()` would start loading at once;
 * `chatOpeners('openChat')` below thus creates an operation without loading the openers. Entries
 * made by `chat`, `comments`, `people`, `phoneBook`, `rooms` and `liveStreams` are written in the
 * same way, but those functions come ready-made from their own areas.
 */
const chatOpeners = feature(() => import('zelto-app-base/chat/openers'));
/**
 * `refreshTrending` and `loadMoreTrending` wait for this module on first use, while `useSticker`
 * and `changeStickerTabIndex` come straight from the sticker state and need no loading.
 */
const gifs = feature(() => import('zelto-app-base/stickers/gifs/operations'));
/**
 * Separate from `liveOpeners`, so that showing the options of a button requests just this module
 * and whatever it imports itself.
 */
const liveButtons = feature(() => import('zelto-app-base/live/buttonOptions'));
/**
 * Two keys differ from their exports here: `openChatCamPlayer` runs `openLivecamPlayer`, and
 * `showChatcamSetting` runs `showChatcamPrivacySettingModal`. Renaming an export means changing
 * the string, not the key that components use.
 */
const liveOpeners = feature(() => import('zelto-app-base/live/openers'));
/**
 * Used for `openWebScreen` alone; `fetchLinkInfo` goes through `linkOperations`, so reading a
 * link's info doesn't request the openers from here.
 */
const linkOpeners = feature(() => import('zelto-app-base/links/openers'));
/**
 * `goToBackground` in operations.ts imports the same module for its clean-up. An ES module is
 * evaluated once, so both work with one instance and its state.
 */
const linkOperations = feature(() => import('zelto-app-base/links/operations'));
/**
 * Loaded for a comment's options or a report. Drafts take the other path: `changeComment`,
 * `beginReply` and `postWrittenComment` are imported directly, so changing a draft waits for no
 * import here.
 */
const commentOptions = feature(() => import('zelto-app-base/comments/options'));
/**
 * Used just for `showAvatarOptions`; changes such as `blockUsers` and `setFollow` go through
 * `people` instead.
 */
const peopleOptions = feature(() => import('zelto-app-base/people/options'));
/**
 * `getPostInfos` and `reactFeed` are imported directly, so reading or reacting to a post doesn't
 * wait for this module; the options menu does.
 */
const postOptions = feature(() => import('zelto-app-base/posts/options'));
/**
 * Three entries use this one feature. Whichever is called first starts the loading, and once that
 * is done the others find the module in memory.
 */
const sharing = feature(() => import('zelto-app-base/posts/sharing'));
/**
 * Needed after a post failed to publish, to retry or discard it, so without such a failure these
 * entries have no reason to load it.
 */
const publishing = feature(() => import('zelto-app-base/postEditor/publishing'));
/**
 * `dismissPlayInPlay` is one of these, and operations.ts runs an operation of that name some time
 * after the app was hidden. If the module wasn't loaded before, that call may be what loads it.
 */
const mediaOpeners = feature(() => import('zelto-app-base/media/openers'));

/**
 * The operations that reusable components can call by name. Operations that the first screens don't need belong to a
 * `feature`, which is loaded on its first call.
 */
export const offeredOperations = {
  changeFormValue: changeValue,
  changeFormValues: changeValues,
  blockUsers: people('blockUsers'),
  unblockUsers: people('unblockUsers'),
  setFollow: people('setFollow'),
  getUserProfiles: people('getUserProfiles'),
  startLogin,
  openLearnMore,
  openFeedDetail: comments('openFeedDetail'),
  openUserPage,
  openUserTopicPage,
  updateContacts,
  getPostInfos,
  reactFeed,
  getCommentInfos: comments('getCommentInfos'),
  loadComments: comments('loadComments'),
  loadNextComments: comments('loadNextComments'),
  seenComments: comments('seenComments'),
  reactComment: comments('reactComment'),
  postWrittenComment,
  changeComment,
  takeBackComment,
  beginReply,
  requestNotificationPermission,
  requestPhotoPermission,
  requestPermission,
  openSetting: openPermissionSettings,
  loadCameraRoll,
  getMediaInfo,
  autoPlay,
  setActivePlayer,
  pause,
  resume,
  setEnded,
  deleteFormats,
  deleteMedia,
  setVideoDuration,
  setVideoError,
  updateVideoProgress,
  changePlayerMuteMode,
  openVideoViewer: mediaOpeners('openVideoViewer'),
  openMediaViewer: mediaOpeners('openMediaViewer'),
  openPlayInPlay: mediaOpeners('openPlayInPlay'),
  dismissPlayInPlay: mediaOpeners('dismissPlayInPlay'),
  openHashTagFeedListPage,
  showAvatarOptions: peopleOptions('showAvatarOptions'),
  showFeedOptions: postOptions('showFeedOptions'),
  showCommentOptions: commentOptions('showCommentOptions'),
  reportComment: commentOptions('reportComment'),
  openPeopleList,
  onShowPhoneNumberOptions: phoneBook('showPhoneNumberOptions'),
  fetchLinkInfo: linkOperations('fetchLinkInfo'),
  openWebScreen: linkOpeners('openWebScreen'),
  openShare: sharing('openShare'),
  shareFeed: sharing('shareFeed'),
  shareToFacebook: sharing('shareToFacebook'),
  retryPublish: publishing('retryPublish'),
  discardFailedFeed: publishing('discardFailedFeed'),
  changeTutorialState,
  changeStrangerChatEnable,
  changeStickerTabIndex,
  useSticker,
  refreshTrending: gifs('refreshTrending'),
  loadMoreTrending: gifs('loadMoreTrending'),
  openChat: chatOpeners('openChat'),
  openChatThread: chatOpeners('openChatThread'),
  openChatDetail: chatOpeners('openChatDetail'),
  openMessageInfo: chatOpeners('openMessageInfo'),
  showMessagePreviewModal: chatOpeners('showMessagePreviewModal'),
  requestChat: chat('requestChat'),
  getConversationInfos: chat('getConversationInfos'),
  sendChatMessage: chat('sendMessage'),
  sendChatMedias: chat('sendMedias'),
  sendChatSticker: chat('sendSticker'),
  sendChatGif: chat('sendGif'),
  resendChatMessage: chat('resendMessage'),
  seenMessage: chat('seenMessage'),
  notifyChatTyping: chat('notifyTyping'),
  reactChatMessage: chat('reactMessage'),
  recoverRevokedMessage: chat('recoverRevokedMessage'),
  addChatMessageToTopic: chat('addMessageToTopic'),
  addChatMessageToThread: chat('addMessageToThread'),
  refreshMessages: chat('refreshMessages'),
  loadMoreMessages: chat('loadMoreMessages'),
  loadMoreChatReplies: chat('loadMoreChatReplies'),
  changeRepliesVisibleCount: chat('changeRepliesVisibleCount'),
  trimMessages: chat('trimMessages'),
  getChatMessageInfo: chat('getMessageInfo'),
  acceptConversation: chat('acceptConversation'),
  acceptAllConversations: chat('acceptAllConversations'),
  deleteConversations: chat('deleteConversations'),
  dismissConversations: chat('dismissConversations'),
  deleteAllRequestedConversations: chat('deleteAllRequestedConversations'),
  toggleConversationSelection: chat('toggleConversationSelection'),
  inviteConversation: chat('inviteConversation'),
  createTopic: chat('createTopic'),
  updateTopicInfo: chat('updateTopicInfo'),
  showConversationOptions: chat('showConversationOptions'),
  showChatContactOptions: chat('showChatContactOptions'),
  showChatMemberOptions: chat('showMemberOptions'),
  showChatMessageOptions: chat('showChatMessageOptions'),
  reportChatMessages: chat('onReportChatMessages'),
  muteConversation: chat('muteConversation'),
  unmuteConversation: chat('unmuteConversation'),
  askConversationPermissions: chat('askConversationPermissions'),
  getConversationRequests: chat('getConversationRequests'),
  getRequestInfo: chat('getRequestInfo'),
  respondRequest: chat('respondRequest'),
  changeChatcamAutoplayMode: chat('changeChatcamAutoplayMode'),
  pinConversationAttachment: chat('pinConversationAttachment'),
  unpinConversationAttachment: chat('unpinConversationAttachment'),
  setConversationChatcamAudioAttachment: chat('setConversationChatcamAudioAttachment'),
  loadRooms: rooms('loadRooms'),
  joinRoom: rooms('joinRoomAndAlertWithFail'),
  quitRoom: rooms('quitRoom'),
  getRoomMembers: rooms('getRoomMembers'),
  showRoomAdminOptions: rooms('showRoomAdminOptions'),
  openChatCamPlayer: liveOpeners('openLivecamPlayer'),
  openLivecamRecorder: liveOpeners('openLivecamRecorder'),
  startChatcam: liveOpeners('startChatcam'),
  openChatcamBalloon: liveOpeners('openChatcamBalloon'),
  dismissChatcamBalloon: liveOpeners('dismissChatcamBalloon'),
  openChatcamViewerList: liveOpeners('openChatcamViewerList'),
  openChatcamRequestList: liveOpeners('openChatcamRequestList'),
  openLivecamPartyRequestList: liveOpeners('openLivecamPartyRequestList'),
  showChatcamSetting: liveOpeners('showChatcamPrivacySettingModal'),
  getChatcamInfo: liveStreams('getChatcamInfo'),
  watchStream: liveStreams('watchStream'),
  leaveStream: liveStreams('leaveStream'),
  retryStream: liveStreams('retryStream'),
  setSubcriptionStreamAudio: liveStreams('setSubcriptionStreamAudio'),
  closeCamStream: liveStreams('closeCamStream'),
  closeOwnCamAndOverlays: liveStreams('closeOwnCamAndOverlays'),
  requestChatcam: liveStreams('requestChatcam'),
  acceptChatcamRequest: liveStreams('acceptChatcamRequest'),
  ignoreChatcamRequest: liveStreams('ignoreChatcamRequest'),
  preparePublishStream: liveStreams('preparePublishStream'),
  publishStream: liveStreams('publishStream'),
  setPublishStreamAudio: liveStreams('setPublishStreamAudio'),
  changeLocalCamera: liveStreams('changeLocalCamera'),
  changePrivacyScope: liveStreams('changePrivacyScope'),
  changePrivacyPasscode: liveStreams('changePrivacyPasscode'),
  addToChatcamWhitelist: liveStreams('addToChatcamWhitelist'),
  removeFromChatcamWhitelist: liveStreams('removeFromChatcamWhitelist'),
  answerChatcamRequest: liveStreams('answerChatcamRequest'),
  acceptLivecamPartyRequest: liveStreams('acceptLivecamPartyRequest'),
  showChatcamButtonOptions: liveButtons('showChatcamButtonOptions'),
  showLivecamButtonOptions: liveButtons('showLivecamButtonOptions'),
  // `flushReduxStore` is a plain function and not an action creator. The outer arrow makes it one,
  // and the inner arrow is the thunk that dispatch runs. With the bare function as the entry, the
  // flush would happen while the action is created, and its return value would be handed to
  // dispatch.
  flushReduxStore: () => () => flushReduxStore(),
};
