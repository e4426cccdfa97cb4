// The conversation operations that the first load of the app and the reusable components use. They are in one chunk, so
// that a user who can see a conversation can also write in it when offline.
export { toggleConversationSelection } from 'zelto-app-base/chat/list/state';
export * from 'zelto-app-base/chat/sending/offered';
export { changeChatcamAutoplayMode, getConversationInfos } from './infos';
export { showMemberOptions } from './memberOptions';
export { inviteConversation } from './members';
export { onReportChatMessages, showChatMessageOptions } from './messageOptions';
export { muteConversation, unmuteConversation } from './muting';
export * from './operations';
export { showChatContactOptions, showConversationOptions } from './options';
export { askConversationPermissions } from './permissions';
export {
  pinConversationAttachment,
  setConversationChatcamAudioAttachment,
  unpinConversationAttachment,
} from './pins';
export { requestChat } from './requestChat';
export { getConversationRequests, getRequestInfo, respondRequest } from './requests/operations';
export { createTopic, updateTopicInfo } from './topics';
