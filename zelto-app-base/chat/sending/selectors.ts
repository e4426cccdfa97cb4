import { selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import { MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import type { RootState } from 'zelto-app-base/store/types';

/** The state of a chat composer, apart from the text. */
export interface ChatForm {
  /** The message that the user replies to. */
  targetMessageId?: string | null;
  /** Whether the user is writing a reply. */
  isReplying?: boolean;
  /** The topic for messages written in the conversation's main list. */
  discussingTopicId?: string | null;
}

type Id = string | null | undefined;

/** Each message list has its own composer: a conversation, a topic, or the replies to a message. */
export const selectChatForm = (state: RootState, threadId: Id) => getForm(getChatFormId(threadId), null, state) as ChatForm;

/** Whether the message, or the one it replies to, was deleted. Replies to it would then be hidden. */
export function isDeleted(state: RootState, id: Id): boolean {
  const message = selectMessages(state).get(id ?? '');
  const root = selectMessages(state).get(message?.repliedThreadId ?? '');
  return [message, root].some((each) => each?.status === MESSAGE_STATUS_REVOKE);
}

/** The message that the user replies to in a list's composer. */
export function selectTargetId(state: RootState, threadId: Id): string | undefined {
  const { targetMessageId } = selectChatForm(state, threadId);
  return targetMessageId && !isDeleted(state, targetMessageId) ? targetMessageId : undefined;
}

/** The topic selected in the main list of a conversation, if it still exists. */
export function selectDiscussedTopicId(state: RootState, conversationId: Id): string | undefined {
  const { discussingTopicId } = selectChatForm(state, conversationId);
  return discussingTopicId && selectTopics(state)?.has(discussingTopicId) ? discussingTopicId : undefined;
}
