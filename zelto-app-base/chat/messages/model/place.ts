/** Names a thread: the replies to a message, else a topic, else a conversation. */
export interface ThreadPlace {
  conversationId?: string;
  topicId?: string | null;
  /** The conversation itself where it is one that mentions the user. */
  repliedThreadId?: string | null;
}

export const getThreadId = ({ conversationId, topicId, repliedThreadId }: ThreadPlace) =>
  repliedThreadId || topicId || conversationId;
