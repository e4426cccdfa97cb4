import type { Map } from 'immutable';
import { isRequested } from 'zelto-app-base/chat/conversations/model/predicates';
import { CONVERSATION_TYPE_GROUPS, CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { getLastMessage, isValidConversation } from 'zelto-app-base/model/names';
import type { ChatMessage, ConversationInfo, MessageThread } from 'zelto-app-base/model/records';

/** "accepted" are the conversations that the user takes part in, "ignored" the chat requests from strangers. */
export type ListType = 'accepted' | 'ignored';

type Conversations = Map<string, ConversationInfo>;
type Threads = Map<string, MessageThread>;
type Messages = Map<string, ChatMessage>;

const LISTED: readonly string[] = [CONVERSATION_TYPE_PM, CONVERSATION_TYPE_GROUPS];

/** Keeps the order of the store. */
export function splitConversations(conversations: Conversations): Record<ListType, ConversationInfo[]> {
  const lists: Record<ListType, ConversationInfo[]> = { accepted: [], ignored: [] };
  for (const conversation of conversations.values()) {
    if (!isValidConversation(conversation) || !LISTED.includes(conversation.conversationType)) continue;
    lists[isRequested(conversation) ? 'ignored' : 'accepted'].push(conversation);
  }
  return lists;
}

/** Time of the last activity in the conversation. */
export function getActivityTime(conversation: Partial<ConversationInfo>, lastMessage?: ChatMessage | null): number {
  const { updateTime, createdTimeMs } = conversation;
  return Math.max(updateTime || createdTimeMs || 0, lastMessage?.createdTimeMs ?? 0);
}

/** The ids of the conversations, sorted by latest activity. */
export function sortConversations(conversations: readonly ConversationInfo[], threads: Threads, messages: Messages): string[] {
  return conversations
    .map((conversation) => ({
      id: conversation.id,
      time: getActivityTime(conversation, getLastMessage(threads.get(conversation.id), messages)),
    }))
    .sort((one, other) => other.time - one.time)
    .map(({ id }) => id);
}
