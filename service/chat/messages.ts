/*
 * Answers the requests that list, send, read, delete, restore and move chat messages. Handlers
 * find the conversation or message, change the shared records in `call.data` in place, and then
 * push the result to devices. That order matters, because the pushes compute unseen counts and
 * content from the records as they stand at that moment. Deleting sets a mark or hides the message
 * for one person, so the content stays in the record and can be restored.
 */
import * as domain from 'zelto-app-base/model/domain';
import { NOTIFICATION_ACTION_CHAT_MSG_REACTION } from 'zelto-app-base/model/notifications';
import type { Attachment, ChatMessageSource, ChatMessageWire } from 'zelto-app-base/model/records';
import { keepAttachments } from '../attachments';
import { react } from '../contents';
import { type Call, type Endpoints, payload, Refusal } from '../endpoint';
import { page } from '../paging';
import type { Conversation, Message } from '../records';
import { isBlocked, isChatContact } from '../relations';
import {
  checkAdministrator,
  checkPermission,
  findConversation,
  findMessage,
  isPrivate,
  isRoom,
  isVisible,
  lastActivityOf,
  managersOf,
  messagesOf,
  rootOf,
} from './access';
import { othersIn, post, pushMessage, pushStatus, pushSync, pushUnseenCounts } from './delivery';
import { countUnseen, messageReply } from './replies';

/**
 * `threadId` is the id of a conversation or a topic, or of the answered message when `threadType`
 * asks for replies.
 */
interface PageQuery {
  threadId: string;
  threadType?: string;
  /**
   * Called "prev" because lists run from new to old, so the next page holds earlier messages.
   */
  prevToken?: string | null;
  size?: number;
  viewMode?: string;
}

/** How many replies are sent together with a message. */
const SHOWN_REPLIES = 2;

/**
 * Takes the first replies from `messages`, so the order of that list decides which are shown. The
 * counts cover all replies: with five, two are sent, `messageCount` is 5 and `prevToken` is the id
 * of the second. With two or fewer, the token is null.
 */
function threadReply(call: Call, root: Message, conversation: Conversation, messages: Message[]): ChatMessageWire['thread'] {
  const replies = messages.filter(({ repliedThreadId }) => repliedThreadId === root.id);
  if (!replies.length) return undefined;
  const shown = replies.slice(0, SHOWN_REPLIES);
  return {
    messages: shown.map((reply) => messageReply(call, reply, conversation)),
    messageCount: replies.length,
    unseenCount: countUnseen(call, conversation, replies),
    prevToken: shown.length < replies.length ? shown.at(-1)!.id : null,
  };
}

/**
 * A mention conversation has the id of the mentioning message, so its thread is found in the same
 * way as replies.
 */
const isReplyList = ({ threadType }: PageQuery) => threadType === 'reply' || threadType === 'mention';

/**
 * Whether a thread contains the message. A thread consists either of the replies to a message, or of the messages of a
 * conversation or topic that aren't replies.
 */
function isInThread(query: PageQuery, { repliedThreadId, topicId }: Message): boolean {
  const { threadId, threadType } = query;
  if (isReplyList(query)) return repliedThreadId === threadId;
  // The topic is compared only for topic threads, so the list of a whole conversation also
  // includes the messages in its topics.
  return !repliedThreadId && (threadType !== 'topic' || topicId === threadId);
}

/**
 * Ids as the client sent them. `sendMessage` drops an unknown topic or answered message, and
 * replaces an answered reply by the root of its thread.
 */
interface Draft {
  cid?: string;
  conversationId: string;
  topicId?: string;
  targetMessageId?: string;
  repliedThreadId?: string;
  text?: string;
  attachments?: Attachment[];
  source?: ChatMessageSource;
}

/** The permissions that a room's managers can remove, by type of attachment. */
const MEDIA_PERMISSIONS = new Map<string | undefined, domain.UserPermission>([
  [undefined, domain.USER_PERMISSION_SEND_PHOTO_CONVERSATION],
  [domain.MEDIA_TYPE_IMAGE, domain.USER_PERMISSION_SEND_PHOTO_CONVERSATION],
  [domain.MEDIA_TYPE_VIDEO, domain.USER_PERMISSION_SEND_VIDEO_CONVERSATION],
  [domain.MEDIA_TYPE_AUDIO, domain.USER_PERMISSION_SEND_AUDIO_CONVERSATION],
]);

/**
 * Throws before anything is stored or accepted. Blocking stops messages only in private chats, and
 * permissions apply only in rooms.
 */
function checkDraft(call: Call, conversation: Conversation, { text, attachments = [] }: Draft): void {
  const { data, user } = call;
  if (!text && !attachments.length) throw new Refusal('There is nothing in this message.');
  if (isPrivate(conversation) && [...conversation.members.keys()].some((id) => isBlocked(data, user.id, id))) {
    throw new Refusal('One of you has blocked the other.');
  }
  if (!isRoom(conversation)) return;
  // Needed even when the message consists only of attachments.
  checkPermission(call, conversation, domain.USER_PERMISSION_SEND_TEXT_CONVERSATION);
  for (const { type } of attachments) {
    // An attachment without a type needs the photo permission. A type that isn't in the map needs
    // no further one.
    const permission = MEDIA_PERMISSIONS.get(type);
    if (permission) checkPermission(call, conversation, permission);
  }
}

/**
 * Writing a message accepts the chat. Returns the members who don't get the message, because they don't want messages
 * from strangers.
 */
function acceptByWriting(call: Call, conversation: Conversation): Set<string> {
  const { data, user } = call;
  const own = conversation.members.get(user.id)!;
  // Only the first message, which accepts the chat, makes the caller's devices reload.
  if (!own.accepted) pushSync(call, [user.id]);
  own.accepted = true;
  // A new set each time, because it becomes the message's own `hiddenFor`, to which
  // `deleteMessage` adds people later.
  if (!isPrivate(conversation)) return new Set();
  const strangers = [...conversation.members.values()].filter(
    ({ id, accepted }) => id !== user.id && !accepted && !isChatContact(data, id, user.id),
  );
  // The empty array drops people who allow strangers, so only the ids of the others remain.
  return new Set(strangers.flatMap(({ id }) => (data.users.get(id)?.settings.chat.allowStranger ? [] : id)));
}

/**
 * Own messages are deleted for everyone, as are those deleted by a manager. Otherwise, the message is hidden only for
 * the caller.
 */
function deleteMessage(call: Call, id: string): void {
  const { user } = call;
  const found = findMessage(call, id);
  const { message, conversation } = found;
  if (message.ownerId === user.id || managersOf(conversation).has(user.id)) {
    // Text and attachments stay in the record, which is what lets `recoverMessages` bring them
    // back.
    message.revokedBy = user.id;
    pushStatus(call, found, 'deleted');
  } else {
    message.hiddenFor.add(user.id);
    // `revokedBy` stays unset, so `pushStatus` names the caller instead, and only the caller's
    // devices hear of it.
    pushStatus(call, found, 'deleted', [user.id]);
  }
}

/**
 * Overwrites only the keys in `place`: moving to a topic keeps `repliedThreadId`, while a
 * `topicId` that is present but undefined takes the message out of its topic.
 */
function move(call: Call, message: Message, place: Partial<Pick<Message, 'topicId' | 'repliedThreadId'>>): void {
  Object.assign(message, place);
  // a push would show the deleted message again
  if (!message.revokedBy) pushMessage(call, findConversation(call, message.conversationId), message, true);
}

export const messageEndpoints = {
  getMessages(call: Call<PageQuery>) {
    const { data, user, request } = call;
    const { threadId, prevToken, size, viewMode } = request;
    const conversation = findConversation(call, data.topics.get(threadId)?.conversationId ?? threadId);
    // Replies are sorted by their own time, other lists by last activity, so an old message can
    // move up.
    const timeOf = isReplyList(request) ? ({ createdTime }: Message) => createdTime : lastActivityOf;
    const all = [...data.messages.values()]
      .filter(({ conversationId }) => conversationId === conversation.id)
      .sort((one, other) => timeOf(other) - timeOf(one));
    const isListed = (message: Message) => isInThread(request, message) && isVisible(data, user.id, message);
    const { items, nextToken } = page(all, { size, nextToken: prevToken }, isListed);
    // Collected once here, so that `threadReply` needn't do it for each item.
    const messages = messagesOf(call, conversation);
    return payload({
      messages: items.map((message) => ({
        ...messageReply(call, message, conversation),
        thread: viewMode === 'tree' ? threadReply(call, message, conversation, messages) : undefined,
      })),
      prevToken: nextToken,
    });
  },

  sendMessage(call: Call<Draft>) {
    const { data, request } = call;
    const { cid, topicId, targetMessageId, repliedThreadId, text, attachments, source } = request;
    const conversation = findConversation(call, request.conversationId);
    checkDraft(call, conversation, request);
    // it may have become a reply itself meanwhile
    const answered = data.messages.get(repliedThreadId ?? '');
    // The arguments are evaluated first, so the chat is accepted before `post` sends anything, but
    // only after `checkDraft` has let the draft pass.
    const { id } = post(call, conversation, {
      cid,
      text,
      attachments: attachments && keepAttachments(data, attachments),
      topicId: data.topics.has(topicId ?? '') ? topicId : undefined,
      targetMessageId,
      repliedThreadId: answered && rootOf(data, answered).id,
      source,
      hiddenFor: acceptByWriting(call, conversation),
    });
    return { id, cid };
  },

  /** Managers, who can restore a message, also get its deleted content. */
  getChatMessageInfo(call: Call<{ id: string }>) {
    const { message, conversation } = findMessage(call, call.request.id);
    const reply = messageReply(call, message, conversation);
    const { text, attachments } = message;
    // `messageReply` leaves out the content of a deleted message, so it's added again here.
    return isRoom(conversation) && managersOf(conversation).has(call.user.id) ? { ...reply, text, attachments } : reply;
  },

  /** Reading a message marks all earlier ones as read. */
  changeMessageStatus(call: Call<{ ids: string[]; status: string }>) {
    const { user, request } = call;
    if (request.status !== 'seen') return;
    for (const id of request.ids) {
      const found = findMessage(call, id);
      const reader = found.conversation.members.get(user.id)!;
      // `readTime` only moves forward. For messages created at 100, 300 and 200, the first two are
      // reported and the third is skipped.
      if (reader.readTime >= found.message.createdTime) continue;
      reader.readTime = found.message.createdTime;
      pushStatus(call, found, 'seen');
      // Must follow the change of `readTime`, with which the count compares each message.
      pushUnseenCounts(call, found.conversation, user.id);
    }
  },

  reactChatMessage(call: Call<{ id: string; type: domain.ReactionType }>) {
    const { id, type } = call.request;
    const { message, conversation } = findMessage(call, id);
    react(message.reactions, call.user.id, type);
    call.pushes.send(othersIn(call, conversation), NOTIFICATION_ACTION_CHAT_MSG_REACTION, {
      id,
      ownerId: call.user.id,
      status: type,
    });
    return payload({});
  },

  revokeMessages(call: Call<{ ids: string[] }>) {
    for (const id of call.request.ids) deleteMessage(call, id);
  },

  recoverMessages(call: Call<{ ids: string[] }>) {
    // Ids are handled one by one, so messages before a refused one stay restored.
    for (const id of call.request.ids) {
      const { message, conversation } = findMessage(call, id);
      // nobody can restore what the other person has deleted
      if (isPrivate(conversation)) throw new Refusal('A private chat has no administrators.');
      checkAdministrator(call, conversation);
      message.revokedBy = undefined;
      pushMessage(call, conversation, message, true);
    }
  },

  addMessageToTopic(call: Call<{ ids: string[]; topicId: string }>) {
    const { ids, topicId } = call.request;
    // Checked before the loop, so an unknown topic moves nothing.
    if (!call.data.topics.has(topicId)) throw new Refusal('There is no such topic.');
    for (const id of ids) move(call, findMessage(call, id).message, { topicId });
  },

  /** Also moves the replies to these messages. */
  addMessageToThread(call: Call<{ ids: string[]; threadId: string }>) {
    const { ids, threadId } = call.request;
    // If the target is itself a reply, its root is used, which keeps threads one level deep.
    const root = rootOf(call.data, findMessage(call, threadId).message);
    // Without this filter, a root among the chosen messages would become a reply to itself.
    const moving = ids.map((id) => findMessage(call, id).message).filter((message) => message !== root);
    const replies = [...call.data.messages.values()].filter(({ repliedThreadId = '' }) => ids.includes(repliedThreadId));
    // The set keeps a message that is both chosen and a reply to a chosen one from being moved and
    // pushed twice.
    for (const message of new Set([...moving, ...replies])) {
      // Older messages don't set the time back: with 500 on the root, moving messages from 300 and
      // 700 leaves 700.
      root.repliedTime = Math.max(root.repliedTime ?? 0, message.createdTime);
      move(call, message, { repliedThreadId: root.id, topicId: root.topicId });
    }
  },
} satisfies Endpoints;
