// The message operations that the reusable components use. They are loaded together with the conversations.
export { changeRepliesVisibleCount, trimMessages } from 'zelto-app-base/chat/actions';
export { loadMoreChatReplies, loadMoreMessages, refreshMessages } from 'zelto-app-base/chat/messages/paging';
export { notifyTyping, seenMessage } from './attention';
export { addMessageToThread, addMessageToTopic, reactMessage, recoverRevokedMessage } from './changes';
export { resendMessage, sendGif, sendMedias, sendMessage, sendSticker } from './operations';
