import { selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import { MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import type { RootState } from 'zelto-app-base/store/types';

/** What a composer remembers beside its text. */
export interface ChatForm {
  /** The message that is answered. */
  targetMessageId?: string | null;
  /** Whether an answer is being written. */
  isReplying?: boolean;
  /** The topic that messages from the conversation's main list go to. */
  discussingTopicId?: string | null;
}

type Id = string | null | undefined;

/** Each list of messages has a composer of its own: that of a conversation, of a topic, or of the replies to a message. */
export const selectChatForm = (state: RootState, threadId: Id) => getForm(getChatFormId(threadId), null, state) as ChatForm;

/** Whether a message has been deleted, or the one that it replies to: then nobody sees answers to it. */
export function isDeleted(state: RootState, id: Id): boolean {
  const message = selectMessages(state).get(id ?? '');
  const root = selectMessages(state).get(message?.repliedThreadId ?? '');
  return [message, root].some((each) => each?.status === MESSAGE_STATUS_REVOKE);
}

/** The message that is answered in the composer of a list. */
export function selectTargetId(state: RootState, threadId: Id): string | undefined {
  const { targetMessageId } = selectChatForm(state, threadId);
  return targetMessageId && !isDeleted(state, targetMessageId) ? targetMessageId : undefined;
}

/** The topic that is discussed in the main list of a conversation, for as long as there is one. */
export function selectDiscussedTopicId(state: RootState, conversationId: Id): string | undefined {
  const { discussingTopicId } = selectChatForm(state, conversationId);
  return discussingTopicId && selectTopics(state)?.has(discussingTopicId) ? discussingTopicId : undefined;
}
