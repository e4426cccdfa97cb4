/** Identifies a thread: the replies to a message, otherwise a topic, otherwise a conversation. */
export interface ThreadPlace {
  conversationId?: string;
  topicId?: string | null;
  /** In a conversation that mentions the user, the conversation itself. */
  repliedThreadId?: string | null;
}

export const getThreadId = ({ conversationId, topicId, repliedThreadId }: ThreadPlace) =>
  repliedThreadId || topicId || conversationId;
