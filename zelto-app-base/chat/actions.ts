import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { type ConversationType, STATUS_ACTIVE } from 'zelto-app-base/model/domain';
import { START_TYPING_ACTION, START_UPLOADING_ACTION } from 'zelto-app-base/model/messages';
import type { ChatMessageWire, ChatTopicWire, ConversationSettings, ConversationWire } from 'zelto-app-base/model/records';
import * as types from './model/actionTypes';
// anything that can change the chat needs its slices in the store
import './slices';

type Action = types.ConversationAction;

/**
 * Merges each full or partial record into the stored one. Removes conversations of `refreshTypes` that are not in the
 * list.
 */
export function updateConversations(conversations?: ConversationWire[] | null, refreshTypes?: ConversationType[]): Action {
  return { type: types.UPDATE_CONVERSATIONS, conversations, refreshTypes };
}

export function deleteConversations(conversationIds?: string[]): Action {
  return { type: types.DELETE_CONVERSATIONS, conversationIds };
}

/** Adds a page of messages to their lists. */
export function addMessages({
  messages,
  threadId,
  prevToken,
  refresh = false,
}: Omit<types.MessagePage, 'refresh'> & { refresh?: boolean }): Action {
  return { type: types.ADD_MESSAGES, messages, threadId, prevToken, refresh };
}

/** Replaces the message with this id, for example a sent message by the service's copy. */
export function replaceMessage(id?: string, message?: ChatMessageWire): Action {
  return { type: types.REPLACE_MESSAGE, id, message };
}

/** Adds or updates a message and shows it in its lists. */
export function appendMessage(message?: ChatMessageWire): Action {
  const createdTimeMs = message?.createdTimeMs ? null : toMsFromIso8601(message?.createdTime);
  return { type: types.APPEND_MESSAGE, message: message && createdTimeMs ? { ...message, createdTimeMs } : message };
}

/** Keeps only the newest `count` rows of a list. Without a count it keeps only unsent messages. */
export function trimMessages({ threadId, count }: { threadId?: string; count?: number }): Action {
  return { type: types.TRIM_MESSAGES, threadId, count };
}

export function addMembers({ id, members, noMembers, refresh }: types.AddedMembers): Action {
  return { type: types.ADD_MEMBERS, id, members, noMembers, refresh };
}

export function removeMembers({ id, memberIds, noMembers }: types.RemovedMembers): Action {
  return { type: types.REMOVE_MEMBERS, id, memberIds, noMembers };
}

export function deleteMessages(messageIds?: string[]): Action {
  return { type: types.DELETE_MESSAGES, messageIds };
}

/** Merges each full or partial record into the stored message. Adds no rows to any list. */
export function updateMessages(messages?: ChatMessageWire[] | null): Action {
  return { type: types.UPDATE_MESSAGES, messages };
}

export function changeUnseenCount({
  conversationId,
  unseenCount,
}: {
  conversationId?: string;
  unseenCount?: number | null;
}): Action {
  return { type: types.CHANGE_UNSEEN_COUNT, conversationId, unseenCount };
}

export function updateTopics({ conversationId, topics }: { conversationId?: string; topics?: ChatTopicWire[] | null }): Action {
  return { type: types.UPDATE_TOPICS, conversationId, topics };
}

export function deleteTopics({ conversationId, topicIds }: { conversationId?: string; topicIds?: string[] }): Action {
  return { type: types.DELETE_TOPICS, conversationId, topicIds };
}

export function ignoreConversations({ conversationIds }: { conversationIds?: string[] }): Action {
  return { type: types.CHANGE_IGNORE_ACCEPT_CONVERSATIONS, conversationIds, accepted: false };
}

/** Without ids, accepts all conversations. */
export function acceptConversations({ conversationIds }: { conversationIds?: string[] }): Action {
  return { type: types.CHANGE_IGNORE_ACCEPT_CONVERSATIONS, conversationIds, accepted: true };
}

export function changeConversationSettings(conversationId?: string, settings?: ConversationSettings): Action {
  return { type: types.CHANGE_CONVERSATION_SETTINGS, conversationId, settings };
}

interface Typing {
  userId?: string;
  /** What the member is doing, as the service reports it, or simply whether they are typing. */
  typing?: string | boolean;
  contentType?: 'media';
}

export function changeTypingStatus(conversationId: string | undefined, { userId, typing, contentType }: Typing): Action {
  const isTyping = typing === true || typing === START_TYPING_ACTION || typing === START_UPLOADING_ACTION;
  return { type: types.CHANGE_TYPING_STATUS, conversationId, userId, typing: isTyping, contentType };
}

/** Sets whether a member has the conversation open. */
export function changeConversationStatus(
  conversationId: string | undefined,
  { userId, status }: { userId?: string; status?: string | boolean },
): Action {
  const active = status === true || status === STATUS_ACTIVE;
  return { type: types.CHANGE_CONVERSATION_STATUS, conversationId, userId, active };
}

/** Sets how many replies show below a message. Shows all without a count. */
export function changeRepliesVisibleCount({ threadId, count = -1 }: { threadId?: string; count?: number }): Action {
  return { type: types.CHANGE_REPLIES_VISIBLE_COUNT, threadId, count };
}

interface Following {
  threadId?: string;
  following?: boolean;
  startFollowTime?: number;
}

export function changeChatThreadFollowing({ threadId, following = true, startFollowTime }: Following): Action {
  return { type: types.CHANGE_CHAT_THREAD_FOLLOWING, threadId, following, startFollowTime };
}
