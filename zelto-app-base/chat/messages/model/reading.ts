import { MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type { ChatMessageWire, ConversationWire } from 'zelto-app-base/model/records';

/** The service leaves out `revokedBy` for messages that aren't deleted. */
export const readMessage = (message: ChatMessageWire): ChatMessageWire => ({ ...message, revokedBy: message.revokedBy ?? null });

/** A message from the service has been sent at least. */
const asSent = (message?: ChatMessageWire) =>
  message && readMessage({ ...message, status: message.status || MESSAGE_STATUS_SENT });

export const readConversation = (conversation: ConversationWire): ConversationWire => ({
  ...conversation,
  lastMessage: asSent(conversation.lastMessage),
  originalMessage: asSent(conversation.originalMessage),
});
