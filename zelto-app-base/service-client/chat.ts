import type { ReactionType } from 'zelto-app-base/model/domain';
import type {
  Attachment,
  ChatMessageSource,
  ChatMessageWire,
  ChatTopic,
  ConversationSettings,
  ConversationWire,
} from 'zelto-app-base/model/records';
import type { PagingToken } from 'zelto-app-base/people/state';
import { endpoint, idField, idsField, ifGiven, ifSet, listAsIds, payload, payloads, wholeBody } from './endpoint';
import { paths } from './paths';

/** "mention": the conversations that mention the user. Only the first filter counts. */
export const getConversationList = endpoint(
  paths.getConversationList,
  (filters?: string[] | null) => ({ filter: filters?.[0] }),
  payload<{ conversations?: ConversationWire[] }>,
);
export const getConversationInfos = endpoint(paths.getConversationInfos, listAsIds, payloads<ConversationWire>);

/** With the id of a conversation, adds the users to it; null opens a new one. */
export const inviteConversation = endpoint(
  paths.inviteConversation,
  ({ id, userIds }: { id?: string | null; userIds: string[] }) => ({ id, userIds }),
  wholeBody<ConversationWire>,
);

const setIds = ({ ids }: { ids?: string[] }) => ({ ids: ifSet(ids) });

/** Without ids, each of these two covers all requested conversations. */
export const acceptConversations = endpoint(paths.acceptConversations, setIds);
export const ignoreConversations = endpoint(paths.ignoreConversations, setIds);

/** For the user alone. */
export const deleteConversations = endpoint(paths.deleteConversations, listAsIds, payload);
/** For all members. */
export const dismissConversations = endpoint(paths.dismissConversations, listAsIds);

type SettingChange = { conversationId: string; mute?: number | null } & Pick<ConversationSettings, 'chatcamAutoplayMode'>;

/** In milliseconds: 0 ends muting, -1 mutes until then. */
export const setMuteConversation = endpoint(
  paths.changeConversationSetting,
  ({ conversationId, mute }: SettingChange) => ({ id: conversationId, mute: ifGiven(mute) }),
);
export const changeConversationChatcamAutoplay = endpoint(
  paths.changeConversationSetting,
  ({ conversationId, chatcamAutoplayMode }: SettingChange) => ({
    id: conversationId,
    chatcamAutoplayMode: ifGiven(chatcamAutoplayMode),
  }),
);

interface ConversationChange {
  id: string;
  title?: string | null;
  avatarMediaCode?: string | null;
  backgroundMediaCode?: string | null;
}

export const updateConversationInfo = endpoint(
  paths.updateConversationInfo,
  ({ id, title, avatarMediaCode, backgroundMediaCode }: ConversationChange) => ({
    id,
    title: ifSet(title),
    avatarMediaCode: ifSet(avatarMediaCode),
    backgroundMediaCode: ifSet(backgroundMediaCode),
  }),
  payload<{ avatarUrl?: string; backgroundUrl?: string }>,
);
export const notifyConversationTyping = endpoint(
  paths.notifyConversationTyping,
  ({ id, status }: { id: string; status?: 'typing' | 'uploading' | 'none' | null }) => ({ id, status: status || 'none' }),
);

/** "active" while the user has the conversation open. */
export const changeConversationStatus = endpoint(
  paths.changeConversationStatus,
  ({ id, status }: { id: string; status: string }) => ({ id, status }),
);

interface Members {
  /** Of the group. */
  id: string;
  userIds: string[];
}

export const removeChatGroupMembers = endpoint(
  paths.removeChatGroupMembers,
  ({ id, userIds }: Members) => ({ id, userIds }),
  payload<ConversationWire>,
);
export const changeChatGroupAdmins = endpoint(
  paths.changeChatGroupAdmins,
  ({ id, userIds, admin }: Members & { admin: boolean }) => ({ id, userIds, admin }),
  payload<ConversationWire>,
);

interface MessageQuery {
  /** A conversation, a topic or the first message of a reply thread. */
  threadId: string;
  threadType?: 'main' | 'topic' | 'reply' | 'mention';
  prevToken?: PagingToken;
  size?: number;
  /** "tree": each message that opens a reply thread brings it along. */
  viewMode?: 'plain' | 'tree' | null;
}

/** Newest first; the token leads to older ones. */
export const getMessages = endpoint(
  paths.getMessages,
  ({ threadId, threadType = 'main', prevToken, size, viewMode = 'plain' }: MessageQuery) => ({
    threadId,
    threadType,
    prevToken: ifSet(prevToken),
    size: ifSet(size),
    viewMode: ifSet(viewMode),
  }),
  payload<{ messages?: ChatMessageWire[]; prevToken?: PagingToken }>,
);

interface MessageDraft {
  /** This device's id for the message. The reply gives it back beside the service's own. */
  cid: string;
  conversationId: string;
  topicId?: string | null;
  targetMessageId?: string | null;
  repliedThreadId?: string | null;
  text?: string | null;
  attachments?: Attachment[] | null;
  source?: ChatMessageSource | null;
}

export const sendMessage = endpoint(
  paths.sendMessage,
  ({
    cid,
    conversationId,
    topicId,
    targetMessageId,
    repliedThreadId,
    text,
    attachments,
    source,
  }: MessageDraft) => ({
    cid,
    conversationId,
    topicId: ifSet(topicId),
    targetMessageId: ifSet(targetMessageId),
    repliedThreadId: ifSet(repliedThreadId),
    text: ifSet(text),
    attachments: ifSet(attachments),
    source: ifSet(source),
  }),
  wholeBody<{ id: string; cid?: string }>,
);
export const getChatMessageInfo = endpoint(paths.getChatMessageInfo, idField, wholeBody<ChatMessageWire>);
export const changeMessageStatus = endpoint(
  paths.changeMessageStatus,
  ({ ids, status }: { ids: string[]; status: string }) => ({ ids, status }),
);
export const reactChatMessage = endpoint(
  paths.reactChatMessage,
  ({ id, type = 'LIKE' }: { id: string; type?: ReactionType }) => ({ id, type }),
  payload,
);
export const revokeMessages = endpoint(paths.revokeMessages, idsField);
export const recoverMessages = endpoint(paths.recoverMessages, idsField);
export const addMessageToTopic = endpoint(
  paths.addMessageToTopic,
  ({ ids, topicId }: { ids: string[]; topicId: string }) => ({ ids, topicId }),
);
export const addMessageToThread = endpoint(
  paths.addMessageToThread,
  ({ ids, threadId }: { ids: string[]; threadId: string }) => ({ ids, threadId }),
);

interface TopicDraft {
  conversationId: string;
  title: string;
  color?: string | null;
  /** The messages that open the topic. */
  messageIds?: string[];
}

export const createChatTopic = endpoint(
  paths.createChatTopic,
  ({ conversationId, title, color, messageIds }: TopicDraft) => ({
    conversationId,
    title,
    color: ifSet(color),
    messages: ifSet(messageIds),
  }),
  wholeBody<ChatTopic>,
);
export const getChatTopicInfo = endpoint(paths.getChatTopicInfo, idsField, payloads<ChatTopic>);
export const updateChatTopicInfo = endpoint(
  paths.updateChatTopicInfo,
  ({ id, title, color }: Pick<ChatTopic, 'id' | 'title' | 'color'>) => ({
    id,
    title: ifSet(title),
    color: ifSet(color),
  }),
  payload,
);
export const deleteChatTopics = endpoint(paths.deleteChatTopics, idsField, payload);

/** The user has opened the topics. */
export const touchChatTopic = endpoint(paths.touchChatTopic, idsField, payload);
