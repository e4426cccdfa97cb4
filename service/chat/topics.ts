/*
 * Creates, reads, changes and deletes the topics of a conversation. Topics are kept in data.topics
 * and name their conversation by id, while a message points to its topic with topicId, so a
 * message is moved by changing the message and not the topic. Creating, changing and deleting
 * first find the conversation and check the permission for that action, then change the shared
 * records in place and announce a system message.
 */
import { randomUUID } from 'node:crypto';
import { getTopicColor } from 'zelto-app-base/model/colors';
import * as domain from 'zelto-app-base/model/domain';
import {
  MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE,
  MESSAGE_SYSTEM_CREATED_TOPIC,
  MESSAGE_SYSTEM_DELETED_TOPIC,
} from 'zelto-app-base/model/messages';
import { type Call, type Endpoints, payload, Refusal } from '../endpoint';
import type { Conversation, Topic } from '../records';
import { checkPermission, findConversation, findMessage } from './access';
import { announce, pushMessage } from './delivery';
import { topicReply } from './replies';

interface Draft {
  conversationId: string;
  title: string;
  color?: string;
  /** The ids of its first messages. */
  messages?: string[];
}

/**
 * Goes from the topic to its conversation, which the callers need for the permission check and the
 * announcement. An unknown id ends the call with a refusal.
 */
function findTopic(call: Call, id: string): { topic: Topic; conversation: Conversation } {
  const topic = call.data.topics.get(id);
  if (!topic) throw new Refusal('There is no such topic.');
  return { topic, conversation: findConversation(call, topic.conversationId) };
}

const describe = ({ id, title, color }: Topic) => ({ topicId: id, title, color });

export const topicEndpoints = {
  createChatTopic(call: Call<Draft>) {
    const { data, user, request } = call;
    // The default colour is derived from the title and applies only if the request has no colour.
    const { title, color = getTopicColor(title), messages = [] } = request;
    const conversation = findConversation(call, request.conversationId);
    checkPermission(call, conversation, domain.USER_PERMISSION_CREATE_TOPIC_CONVERSATION);
    const now = Date.now();
    const topic: Topic = {
      id: randomUUID(),
      conversationId: conversation.id,
      title,
      color,
      createdTime: now,
      modifiedTime: now,
      accessTimes: new Map([[user.id, now]]),
    };
    data.topics.set(topic.id, topic);
    announce(call, conversation, MESSAGE_SYSTEM_CREATED_TOPIC, describe(topic), topic.id);
    for (const id of messages) {
      const { message } = findMessage(call, id);
      // Must be set before the push, so that the message already belongs to the topic when it is
      // handed over.
      message.topicId = topic.id;
      pushMessage(call, conversation, message, true);
    }
    return topicReply(call, topic);
  },

  /** Ignores ids that aren't topics. */
  getChatTopicInfo(call: Call<{ ids: string[] }>) {
    // Unknown ids yield an empty list here and vanish, so three ids with one unknown give two
    // payloads.
    const topics = call.request.ids.flatMap((id) => call.data.topics.get(id) ?? []);
    return { payloads: topics.map((topic) => ({ id: topic.id, payload: topicReply(call, topic) })) };
  },

  updateChatTopicInfo(call: Call<{ id: string; title?: string; color?: string }>) {
    const { id, title, color } = call.request;
    const { topic, conversation } = findTopic(call, id);
    checkPermission(call, conversation, domain.USER_PERMISSION_EDIT_TOPIC_CONVERSATION);
    // Must be read before the assignment below, which overwrites the same topic object. Renaming
    // Trip to Paris then announces the title Paris with the old title Trip.
    const old = { oldTitle: topic.title, oldColor: topic.color };
    Object.assign(topic, { title: title ?? topic.title, color: color ?? topic.color, modifiedTime: Date.now() });
    announce(call, conversation, MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE, { ...describe(topic), ...old }, id);
    return payload({});
  },

  /** The messages of the topic stay in the conversation. */
  deleteChatTopics(call: Call<{ ids: string[] }>) {
    const { data, request } = call;
    for (const id of request.ids) {
      const { topic, conversation } = findTopic(call, id);
      checkPermission(call, conversation, domain.USER_PERMISSION_DELETE_TOPIC_CONVERSATION);
      data.topics.delete(id);
      // Topics hold no list of their messages, so the search goes through the messages of all
      // conversations. Without it, messages would keep the id of a deleted topic.
      for (const message of data.messages.values()) if (message.topicId === id) message.topicId = undefined;
      announce(call, conversation, MESSAGE_SYSTEM_DELETED_TOPIC, describe(topic));
    }
    return payload({});
  },

  touchChatTopic({ data, user, request }: Call<{ ids: string[] }>) {
    for (const id of request.ids) data.topics.get(id)?.accessTimes.set(user.id, Date.now());
  },
} satisfies Endpoints;
