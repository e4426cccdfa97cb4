// What the app's first load and the reusable components reach of conversations: it comes in one piece, so that whoever sees
// a conversation can also write into it when the line has gone.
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
