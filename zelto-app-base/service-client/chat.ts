/*
 * Declares the requests about conversations, messages and chat topics. Each combines a path with a
 * function that shapes the caller's argument into the request's fields; many add a decoder for the
 * reply, and a few a request class of their own. Callers carry the state from call to call: the
 * `prevToken` of one page goes into the query for the next, and the `cid` of a draft links the
 * service's answer to the message on the device.
 */
import { SEND_MESSAGE_TIMEOUT } from 'zelto-app-base/model/appConstants';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type {
  Attachment,
  ChatMessageSource,
  ChatMessageWire,
  ChatTopicWire,
  ConversationSettings,
  ConversationWire,
  PagingToken,
} from 'zelto-app-base/model/records';
import { creation, endpoint, fields, idField, idsField, ifSet, once, payload, payloads, wholeBody } from './endpoint';
import { paths } from './paths';
import { ApiRequest, PatientRequest } from './request';

/** "mention" returns the conversations that mention the user. Only the first filter is used. */
export const getConversationList = endpoint(
  paths.getConversationList,
  (filters?: string[] | null) => ({ filter: filters?.[0] }),
  payload<{ conversations?: ConversationWire[] }>,
);

/**
 * Lets callers pass a bare array where the request needs an object: ['a', 'b'] becomes { ids:
 * ['a', 'b'] }.
 */
const listAsIds = (ids: string[]) => ({ ids });

export const getConversationInfos = endpoint(paths.getConversationInfos, listAsIds, payloads<ConversationWire>);

/**
 * The id is required here, because removing members and changing admins need an existing
 * conversation. `inviteConversation` loosens it to allow null.
 */
interface Members {
  id: string;
  userIds: string[];
}

/** Adds users to the conversation with this id; null creates a new one. */
export const inviteConversation = creation(
  paths.inviteConversation,
  fields<Omit<Members, 'id'> & { id?: string | null }>('id', 'userIds'),
  wholeBody<ConversationWire>,
);

/**
 * Callers may leave out the ids here, unlike with `listAsIds`, which takes an array.
 */
const idsOrAll = fields<{ ids?: string[] }>('ids?');

export const acceptConversations = endpoint(paths.acceptConversations, idsOrAll);
export const ignoreConversations = endpoint(paths.ignoreConversations, idsOrAll);

/** For this user only. */
export const deleteConversations = endpoint(paths.deleteConversations, listAsIds, payload);
/** For all members. */
export const dismissConversations = endpoint(paths.dismissConversations, listAsIds);

interface Mute {
  conversationId: string;
  /** Duration in milliseconds; 0 unmutes, -1 mutes until the user unmutes. */
  mute?: number | null;
}

/**
 * Null becomes undefined, but 0 must stay, because it unmutes: { conversationId: 'c', mute: 0 }
 * gives { id: 'c', mute: 0 }. With `||` instead of `??`, unmuting would be lost.
 */
export const setMuteConversation = endpoint(paths.changeConversationSetting, ({ conversationId, mute }: Mute) => ({
  id: conversationId,
  mute: mute ?? undefined,
}));

interface Autoplay {
  conversationId: string;
  chatcamAutoplayMode?: ConversationSettings['chatcamAutoplayMode'] | null;
}

/**
 * Shares its path with `setMuteConversation`. Each of the two names only its own setting, so
 * neither states a value for the other's.
 */
export const changeConversationChatcamAutoplay = endpoint(
  paths.changeConversationSetting,
  ({ conversationId, chatcamAutoplayMode }: Autoplay) => ({
    id: conversationId,
    chatcamAutoplayMode: chatcamAutoplayMode ?? undefined,
  }),
);

/**
 * Apart from the id everything is optional, so a caller can change the title alone.
 */
interface ConversationChanges {
  id: string;
  title?: string | null;
  avatarMediaCode?: string | null;
  backgroundMediaCode?: string | null;
}

/**
 * The request names pictures by media code, while the reply gives their URLs.
 */
export const updateConversationInfo = endpoint(
  paths.updateConversationInfo,
  once(fields<ConversationChanges>('id', 'title?', 'avatarMediaCode?', 'backgroundMediaCode?')),
  payload<{ avatarUrl?: string; backgroundUrl?: string }>,
);

interface Typing {
  id: string;
  status?: 'typing' | 'uploading' | 'none' | null;
}

/**
 * A missing or null status is sent as 'none', so { id: 'c' } is enough to end the notice.
 */
export const notifyConversationTyping = endpoint(paths.notifyConversationTyping, ({ id, status }: Typing) => ({
  id,
  status: status || 'none',
}));

/** "active" while the user has the conversation open. */
export const changeConversationStatus = endpoint(
  paths.changeConversationStatus,
  fields<{ id: string; status: string }>('id', 'status'),
);

export const removeChatGroupMembers = endpoint(
  paths.removeChatGroupMembers,
  once(fields<Members>('id', 'userIds')),
  payload<ConversationWire>,
);
/**
 * One flag applies to all `userIds`, so making some members admins and others not takes two calls.
 */
export const changeChatGroupAdmins = endpoint(
  paths.changeChatGroupAdmins,
  once(fields<Members & { admin: boolean }>('id', 'userIds', 'admin')),
  payload<ConversationWire>,
);

interface MessageQuery {
  /** Id of a conversation, a topic or the message that started a reply thread. */
  threadId: string;
  /**
   * Says what kind of thread `threadId` means; `getMessages` uses 'main' if it is left out.
   */
  threadType?: 'main' | 'topic' | 'reply' | 'mention';
  /** Token for older messages. */
  prevToken?: PagingToken;
  size?: number;
  /** "tree" includes the replies with each message that started a thread. */
  viewMode?: 'plain' | 'tree' | null;
}

/**
 * `threadType` has no question mark here although it is optional in `MessageQuery`, because
 * `getMessages` fills it in first.
 */
const messageQuery = fields<MessageQuery>('threadId', 'threadType', 'prevToken?', 'size?', 'viewMode?');

export interface MessagePage {
  /** Newest first. */
  messages?: ChatMessageWire[];
  /**
   * Goes into the `prevToken` of the next query to continue with older messages.
   */
  prevToken?: PagingToken;
}

/**
 * The defaults replace undefined only, so a null `viewMode` is passed on as null. { threadId: 't'
 * } becomes threadId 't', threadType 'main' and viewMode 'plain'.
 */
export const getMessages = endpoint(
  paths.getMessages,
  ({ threadType = 'main', viewMode = 'plain', ...query }: MessageQuery) => messageQuery({ ...query, threadType, viewMode }),
  payload<MessagePage>,
);

interface MessageDraft {
  /** The id assigned by this device. The response returns it together with the service's own id. */
  cid: string;
  conversationId: string;
  topicId?: string | null;
  targetMessageId?: string | null;
  repliedThreadId?: string | null;
  /**
   * Text and attachments are both optional, so a message can consist of either one.
   */
  text?: string | null;
  attachments?: Attachment[] | null;
  source?: ChatMessageSource | null;
}

/** Waits longer than the sender, because a late answer still counts. */
class MessageRequest<Reply> extends ApiRequest<Reply> {
  override getTimeout() {
    // Derived from the sender's limit, so that it stays longer when that limit is raised.
    return 2 * SEND_MESSAGE_TIMEOUT;
  }
}

export const sendMessage = endpoint(
  paths.sendMessage,
  fields<MessageDraft>(
    'cid',
    'conversationId',
    'topicId?',
    'targetMessageId?',
    'repliedThreadId?',
    'text?',
    'attachments?',
    'source?',
  ),
  wholeBody<{ id: string; cid?: string }>,
  MessageRequest,
);
export const getChatMessageInfo = endpoint(paths.getChatMessageInfo, idField, wholeBody<ChatMessageWire>);
export const changeMessageStatus = endpoint(
  paths.changeMessageStatus,
  fields<{ ids: string[]; status: string }>('ids', 'status'),
  wholeBody,
  PatientRequest,
);
/**
 * A plain like needs the id only: { id: 'm' } gives the type 'LIKE' and an undefined `cid`.
 */
export const reactChatMessage = endpoint(
  paths.reactChatMessage,
  once(({ id, type = 'LIKE', cid }: { id: string; type?: ReactionType; cid?: string }) => ({ id, type, cid })),
  payload,
  PatientRequest,
);
export const revokeMessages = endpoint(paths.revokeMessages, idsField);
export const recoverMessages = endpoint(paths.recoverMessages, idsField);
/**
 * Despite the singular in its name, this moves several messages in one call, as does
 * `addMessageToThread`.
 */
export const addMessageToTopic = endpoint(paths.addMessageToTopic, fields<{ ids: string[]; topicId: string }>('ids', 'topicId'));
export const addMessageToThread = endpoint(
  paths.addMessageToThread,
  fields<{ ids: string[]; threadId: string }>('ids', 'threadId'),
);

interface TopicDraft {
  conversationId: string;
  title: string;
  color?: string | null;
  /** The messages that start the topic. */
  messageIds?: string[];
}

/**
 * Written out instead of using `fields`, because the draft's `messageIds` are sent under the name
 * `messages`.
 */
export const createChatTopic = creation(
  paths.createChatTopic,
  ({ conversationId, title, color, messageIds }: TopicDraft) => ({
    conversationId,
    title,
    color: ifSet(color),
    messages: ifSet(messageIds),
  }),
  wholeBody<ChatTopicWire>,
);
/**
 * Takes several ids and returns several topics, despite its name.
 */
export const getChatTopicInfo = endpoint(paths.getChatTopicInfo, idsField, payloads<ChatTopicWire>);
/**
 * Title and color are optional separately, so one can change without sending the other.
 */
export const updateChatTopicInfo = endpoint(
  paths.updateChatTopicInfo,
  once(fields<Pick<ChatTopicWire, 'id' | 'title' | 'color'>>('id', 'title?', 'color?')),
  payload,
);
export const deleteChatTopics = endpoint(paths.deleteChatTopics, once(idsField), payload);

/** Reports that the user has opened the topics. */
export const touchChatTopic = endpoint(paths.touchChatTopic, idsField, payload);
