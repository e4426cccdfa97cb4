// What the app's first load and the reusable components reach of conversations: it comes in one piece.
export { getConversationInfos } from './infos';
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
export { createTopic, updateTopicInfo } from './topics';
