import { explained } from 'zelto-app-base/alerts/alerts';
import * as actions from 'zelto-app-base/chat/actions';
import { getTopicColor } from 'zelto-app-base/model/colors';
import type { ChatTopicWire } from 'zelto-app-base/model/records';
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
  onDone?: (created: { conversationId: string; topicId: string }) => void,
): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    if (!conversationId || isBlank(title)) return;
    const draft = { conversationId, title, color: color || getTopicColor(title), messageIds };
    const topic = await receive(service.createChatTopic(token, draft));
    if (!topic?.id) return;
    dispatch(actions.updateTopics({ conversationId, topics: [topic] }));
    onDone?.({ conversationId, topicId: topic.id });
  });
}

interface TopicQuery {
  conversationId?: string;
  topicIds: string[];
  callback?(topics: ChatTopicWire[]): void;
}

export function getChatTopicInfos({ conversationId, topicIds, callback }: TopicQuery): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    if (!topicIds.length) return;
    const found = await receive(service.getChatTopicInfo(token, { ids: topicIds }));
    if (!found) return;
    const topics = found.flatMap((item) => item.payload ?? []);
    dispatch(actions.updateTopics({ conversationId, topics }));
    callback?.(topics);
  });
}

interface TopicChanges {
  title?: string;
  color?: string;
}

/**
 * Changes the topic at once and undoes it if the service refuses. `onDone` is called after the service has confirmed.
 */
export function updateTopicInfo(
  topicId: string,
  changes: TopicChanges,
  onDone?: (changed: TopicChanges & { topicId: string }) => void,
): Operation {
  return inSession(async ({ token, dispatch, receive, change }) => {
    const show = () => dispatch(actions.updateTopics({ topics: [{ id: topicId, ...changes }] }));
    const send = () => service.updateChatTopicInfo(token, { id: topicId, ...changes });
    const isDone = await receive(change(show, send, getChatTopicInfos({ topicIds: [topicId] })).then(() => true));
    if (isDone) onDone?.({ topicId, ...changes });
  });
}

/** Deletes the topics at once and restores them if the service refuses. */
export function deleteTopics({ conversationId, topicIds }: { conversationId: string; topicIds: string[] }): Operation {
  return inSession(async (session) => {
    const show = () => session.dispatch(actions.deleteTopics({ conversationId, topicIds }));
    const send = () => service.deleteChatTopics(session.token, { ids: topicIds });
    await explained(session, session.change(show, send, getConversationInfos({ ids: [conversationId] })));
  });
}

export function touchChatTopic({ ids }: { ids: string[] }): Operation<unknown> {
  return inSession(({ token }) => service.touchChatTopic(token, { ids }));
}
