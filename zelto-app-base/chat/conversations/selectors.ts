import { getTopicColor } from 'zelto-app-base/model/colors';
import { CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { isManagerRole } from './model/predicates';

type State = RootState | null | undefined;

// These selectors return empty values until the chat is loaded.

export const selectConversations = (state: State) => state?.conversationState?.conversations ?? null;
export const selectTopics = (state: State) => state?.conversationState?.topics ?? null;

/** The colour of a topic; undefined if the topic is unknown. */
export function selectTopicColor(state: State, topicId: string | null | undefined): string | undefined {
  const topic = selectTopics(state)?.get(topicId ?? '');
  return topic && (topic.color || getTopicColor(topic.title));
}

/** The other person in a private conversation. */
export function selectPartnerId(state: State, conversationId: string): string | undefined {
  const conversation = selectConversations(state)?.get(conversationId);
  if (conversation?.conversationType !== CONVERSATION_TYPE_PM) return undefined;
  const userId = selectUserId(state);
  return conversation.members.findKey((_, id) => id !== userId);
}

/** When the live cameras of the other members play automatically. */
export const selectChatcamAutoplayMode = (state: State, conversationId: string) =>
  selectConversations(state)?.get(conversationId)?.settings.chatcamAutoplayMode || 'always';

/** Whether the signed-in user manages the room. */
export function isRoomManager(state: State, conversationId: string): boolean {
  return isManagerRole(lookUp(selectConversations(state)?.get(conversationId)?.managerMap ?? {}, selectUserId(state)));
}
