// The chat operations that the first load of the app and the reusable components use. They are in one chunk, so that a
// user who can see a conversation can also write in it when offline.
export { changeRepliesVisibleCount, trimMessages } from './actions';
export { changeChatcamAutoplayMode, getConversationInfos } from './conversations/infos';
export { showMemberOptions } from './conversations/memberOptions';
export { inviteConversation } from './conversations/members';
export { onReportChatMessages, showChatMessageOptions } from './conversations/messageOptions';
export { muteConversation, unmuteConversation } from './conversations/muting';
export * from './conversations/operations';
export { showChatContactOptions, showConversationOptions } from './conversations/options';
export { askConversationPermissions } from './conversations/permissions';
export {
  pinConversationAttachment,
  setConversationChatcamAudioAttachment,
  unpinConversationAttachment,
} from './conversations/pins';
export { requestChat } from './conversations/requestChat';
export { getConversationRequests, getRequestInfo, respondRequest } from './conversations/requests/operations';
export { createTopic, updateTopicInfo } from './conversations/topics';
export { toggleConversationSelection } from './list/state';
export { loadMoreChatReplies, loadMoreMessages, refreshMessages } from './messages/paging';
export { notifyTyping, seenMessage } from './sending/attention';
export { addMessageToThread, addMessageToTopic, reactMessage, recoverRevokedMessage } from './sending/changes';
export { resendMessage, sendGif, sendMedias, sendMessage, sendSticker } from './sending/operations';
