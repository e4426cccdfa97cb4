// What reusable components do with messages: it comes in one piece.
export { notifyTyping, seenMessage } from './attention';
export { addMessageToThread, addMessageToTopic, reactMessage, recoverRevokedMessage } from './changes';
export { resendMessage, sendGif, sendMedias, sendMessage, sendSticker } from './operations';
