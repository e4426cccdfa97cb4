/*
 * Wraps the service calls for chat topics in operations that run in a session and pass their
 * results to the store as actions. Creating waits for the service, because the topic's id comes
 * from its answer; changing and deleting show the result first and hand over a reload as the way
 * back. That reload fetches the service's data, so no old values have to be kept.
 */
import { informIfFailed } from 'zelto-app-base/alerts/alerts';
import * as actions from 'zelto-app-base/chat/actions';
import { getTopicColor } from 'zelto-app-base/model/colors';
import { isBlank } from 'zelto-app-base/model/text';
import * as service from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { getConversationInfos } from './infos';

interface TopicDraft {
  title: string;
  color?: string;
  /** The messages that start the topic. */
  messageIds?: string[];
}

export function createTopic(
  conversationId: string,
  { title, color, messageIds }: TopicDraft,
): Operation<{ conversationId: string; topicId: string }> {
  return inSession(async (session) => {
    if (!conversationId || isBlank(title)) return undefined;
    // Sends a colour even if none was chosen, derived from the title by the same function that
    // `selectTopicColor` falls back on.
    const draft = { conversationId, title, color: color || getTopicColor(title), messageIds };
    const topic = await informIfFailed(session, service.createChatTopic(session.token, draft));
    if (!topic?.id) return undefined;
    session.dispatch(actions.updateTopics({ conversationId, topics: [topic] }));
    return { conversationId, topicId: topic.id };
  });
}

interface TopicQuery {
  conversationId?: string;
  topicIds: string[];
}

export function getChatTopicInfos({ conversationId, topicIds }: TopicQuery): Operation<boolean> {
  return inSession(async ({ token, dispatch, load }) => {
    // Without ids no request is sent and the result is `undefined`, not `true`.
    if (!topicIds.length) return undefined;
    // Items without a payload are skipped. With a `conversationId` the reducer also links the
    // topics to that conversation; without one it updates only the topics.
    await load(service.getChatTopicInfo(token, { ids: topicIds }), (found = []) => {
      dispatch(actions.updateTopics({ conversationId, topics: found.flatMap((item) => item.payload ?? []) }));
    });
    return true;
  });
}

interface TopicChanges {
  title?: string;
  color?: string;
}

/** Changes the topic at once and undoes it if the service refuses. Returns the changes that the service has confirmed. */
export function updateTopicInfo(topicId: string, changes: TopicChanges): Operation<TopicChanges & { topicId: string }> {
  return inSession(async ({ token, dispatch, change }) => {
    const show = () => dispatch(actions.updateTopics({ topics: [{ id: topicId, ...changes }] }));
    const send = () => service.updateChatTopicInfo(token, { id: topicId, ...changes });
    await change(show, send, getChatTopicInfos({ topicIds: [topicId] }));
    return { topicId, ...changes };
  });
}

/** Deletes the topics at once and restores them if the service refuses. */
export function deleteTopics({ conversationId, topicIds }: { conversationId: string; topicIds: string[] }): Operation {
  return inSession(async ({ token, dispatch, change }) => {
    const show = () => dispatch(actions.deleteTopics({ conversationId, topicIds }));
    const send = () => service.deleteChatTopics(token, { ids: topicIds });
    // Deleting also took the ids out of the conversation, so the way back reloads the conversation
    // and not just single topics.
    await change(show, send, getConversationInfos({ ids: [conversationId], onlyKnown: true }));
  });
}

export function touchChatTopic({ ids }: { ids: string[] }): Operation<unknown> {
  return inSession(({ token }) => service.touchChatTopic(token, { ids }));
}
