/*
 * Answers questions about conversations: the caller's list, their mentions, and single
 * conversations by id. The endpoints choose what the caller may see, and conversationReply or
 * mentionReply turns the stored records into replies, with messageReply for the messages inside.
 * Replies depend on who asks: seen states and unseen counts are derived from the readTime of the
 * members at each request, not stored with the messages. Messages of all conversations share one
 * map, which messagesOf searches anew for each conversation. Only touchChatTopic changes data.
 */
import * as domain from 'zelto-app-base/model/domain';
import type { MessageStatus } from 'zelto-app-base/model/messages';
import type { ChatMessageWire, ConversationWire } from 'zelto-app-base/model/records';
import { mentionedPeople, reactionFields } from './contents';
import { ageInMs, type Call, type Endpoints, isoTime, OWN_ADDRESS, payload, payloads } from './endpoint';
import { grant, PERMISSIONS } from './profiles';
import type { Conversation, Message } from './records';
import { isBlocked } from './relations';

const ROOM_TYPES: string[] = [domain.CONVERSATION_TYPE_ROOMS, domain.CONVERSATION_TYPE_USER_ROOMS];

export const isRoom = ({ roomType }: Conversation) => ROOM_TYPES.includes(roomType);

/**
 * permissionsOf withholds these from everybody who has no role in the conversation.
 */
const MANAGERS_ONLY: string[] = [
  domain.USER_PERMISSION_KICK_MEMBER,
  domain.USER_PERMISSION_DELETE_TOPIC_CONVERSATION,
  domain.USER_PERMISSION_EDIT_TOPIC_CONVERSATION,
  domain.USER_PERMISSION_EDIT_CONVERSATION,
  domain.USER_PERMISSION_CONTROL_CHAT,
  domain.USER_PERMISSION_CONTROL_PIN_CHAT_CAM,
  domain.USER_PERMISSION_CONTROL_PERMISSION_REQUEST,
];

/** Newest first. */
const messagesOf = ({ data }: Call, { id }: Conversation): Message[] =>
  [...data.messages.values()]
    .filter(({ conversationId }) => conversationId === id)
    .sort((one, other) => other.createdTime - one.createdTime);

/** The sender learns whether others have read it, a reader whether they have themselves. */
function statusOf({ user }: Call, { ownerId, revokedBy }: Message, readers: string[]): MessageStatus {
  // Comes first, since a deleted message is reported as deleted whoever has read it.
  if (revokedBy) return 'deleted';
  // Senders count among the readers of their own message while they are members, so it takes a
  // second reader: with only Lan, her message is "delivered", with Lan and Minh it is "seen".
  const isSeen = ownerId === user.id ? readers.length > 1 : readers.includes(user.id);
  return isSeen ? 'seen' : 'delivered';
}

/**
 * Turns a stored message into the reply for the caller. The stored reactions are taken out of the
 * copied fields, and reactionFields supplies what is sent about them.
 */
function messageReply(call: Call, message: Message, conversation: Conversation): ChatMessageWire {
  const { reactions: _, createdTime, text, attachments, ...fields } = message;
  const members = [...conversation.members.values()];
  // Members have read everything up to their readTime, and senders their own message in any case.
  // For a message sent at 100 by somebody with readTime 90, and others with 100, 120 and 80, there
  // are 3 readers and 1 pending member.
  const readers = members.filter(({ id, readTime }) => id === message.ownerId || readTime >= createdTime);
  // A deleted message stays in the list as an entry, but its text and attachments must not leave
  // the service.
  const isGone = Boolean(message.revokedBy);
  return {
    ...fields,
    text: isGone ? undefined : text,
    attachments: isGone ? undefined : attachments,
    createdTime: isoTime(createdTime),
    expiryTime: message.topicId ? undefined : isoTime(createdTime + domain.TIME_DAY),
    status: statusOf(call, message, readers.map(({ id }) => id)),
    ...reactionFields(call, message),
    seenUsers: readers.map(({ id, readTime }) => ({ id, ageInMs: ageInMs(Math.max(readTime, createdTime)) })),
    memberSeenCount: readers.length,
    totalPendingMemberSeen: members.length - readers.length,
  };
}

/**
 * With a readTime of 100, a message from 100 is seen and one from 101 unseen. Infinity is for
 * callers who are no members, such as visitors of a room: nothing is unseen for them.
 */
const isUnseen = ({ user }: Call, { members }: Conversation, { ownerId, createdTime }: Message) =>
  ownerId !== user.id && createdTime > (members.get(user.id)?.readTime ?? Infinity);

/**
 * Of the access times, only the caller's own is sent. It is undefined until touchChatTopic has
 * stored one.
 */
const topicsOf = ({ data, user }: Call, { id }: Conversation) =>
  [...data.topics.values()]
    .filter(({ conversationId }) => conversationId === id)
    .map(({ accessTimes, createdTime, modifiedTime, ...topic }) => ({
      id: topic.id,
      title: topic.title,
      color: topic.color,
      ageInMs: ageInMs(createdTime),
      modifiedAgeInMs: ageInMs(modifiedTime),
      accessTime: accessTimes.has(user.id) ? isoTime(accessTimes.get(user.id)!) : undefined,
    }));

/** What the asker may do here; the rest is left out. */
function permissionsOf({ user }: Call, { managers }: Conversation): Record<string, string> {
  // Managers are grouped by role, and here any role is enough.
  const isManager = Object.values(managers).some((ids) => ids.includes(user.id));
  return grant(PERMISSIONS.filter((name) => isManager || !MANAGERS_ONLY.includes(name)));
}

export function conversationReply(call: Call, conversation: Conversation): ConversationWire {
  const { id, roomType, title, avatarCode, backgroundCode, managers, createdTime } = conversation;
  const members = [...conversation.members.values()];
  // Undefined if the caller looks at a room without being a member, hence the default settings
  // below.
  const own = conversation.members.get(call.user.id);
  // Replies in threads are left out, so they change neither the last message, nor the update time,
  // nor the unseen count. Without messages, the update time is the time of creation.
  const messages = messagesOf(call, conversation).filter(({ repliedThreadId }) => !repliedThreadId);
  // The code is part of the address, so another picture also gets another address. Without a code
  // there is no address.
  const picture = (kind: string, code?: string) =>
    code && `${OWN_ADDRESS}/chat/conversation/${id}/${kind}?t=${encodeURIComponent(code)}`;
  return {
    id,
    roomType,
    title,
    avatarUrl: picture('avatar', avatarCode),
    backgroundUrl: picture('background', backgroundCode),
    members: members.map((member) => ({ id: member.id, joinedTime: isoTime(member.joinedTime) })),
    noMembers: members.length,
    managers,
    permissions: permissionsOf(call, conversation),
    settings: { muteInMs: own?.muteInMs ?? 0, accepted: own?.accepted ?? true },
    topics: topicsOf(call, conversation),
    createdTime: isoTime(createdTime),
    updateTime: isoTime(messages[0]?.createdTime ?? createdTime),
    lastMessage: messages[0] && messageReply(call, messages[0], conversation),
    unseenCount: messages.filter((message) => isUnseen(call, conversation, message)).length,
  };
}

/** Private chats that have messages, and groups. Chats with blocked people stay away. */
function isListed(call: Call, conversation: Conversation): boolean {
  // Rooms are left out even for their members. A group without messages is listed, a private chat
  // without messages is not.
  const { data, user } = call;
  if (isRoom(conversation) || !conversation.members.has(user.id)) return false;
  if (conversation.roomType === domain.CONVERSATION_TYPE_GROUPS) return true;
  const isHidden = [...conversation.members.keys()].some((id) => isBlocked(data, user.id, id));
  return !isHidden && messagesOf(call, conversation).length > 0;
}

/** Each message that names somebody is a conversation for them, under the message's id: its thread of replies. */
function mentionReply(call: Call, message: Message, conversation: Conversation): ConversationWire {
  const { id, ownerId, createdTime } = message;
  const replies = messagesOf(call, conversation).filter(({ repliedThreadId }) => repliedThreadId === id);
  // Without replies, the message is its own last one, so originalMessage and lastMessage are then
  // the same.
  const last = replies[0] ?? message;
  // The message counts along with its replies: if it is unseen and has two replies, one of them by
  // the caller, this gives 2.
  const unseen = [...replies, message].filter((each) => isUnseen(call, conversation, each));
  return {
    id,
    roomType: domain.CONVERSATION_TYPE_MENTION,
    title: conversation.title,
    members: [ownerId, call.user.id].map((memberId) => ({ id: memberId, joinedTime: isoTime(createdTime) })),
    noMembers: 2,
    settings: { muteInMs: 0, accepted: true },
    createdTime: isoTime(createdTime),
    updateTime: isoTime(last.createdTime),
    originalMessage: messageReply(call, message, conversation),
    lastMessage: messageReply(call, last, conversation),
    unseenCount: unseen.length,
  };
}

function mentions(call: Call): ConversationWire[] {
  const { data, user } = call;
  return [...data.messages.values()]
    .filter(({ ownerId, text }) => ownerId !== user.id && mentionedPeople(text).includes(user.id))
    .flatMap((message) => {
      // Relies on each message having a stored conversation; without one, reading roomType below
      // would throw.
      const conversation = data.conversations.get(message.conversationId)!;
      // Being named in a private chat makes no mention, as the chat itself is already in the list.
      const isShared = conversation.roomType !== domain.CONVERSATION_TYPE_PM;
      return isShared && conversation.members.has(user.id) ? mentionReply(call, message, conversation) : [];
    });
}

export const chatEndpoints: Endpoints = {
  // Any filter other than "mention" gives the ordinary list.
  getConversationList(call: Call<{ filter?: string }>) {
    const conversations =
      call.request.filter === 'mention'
        ? mentions(call)
        : [...call.data.conversations.values()]
            .filter((conversation) => isListed(call, conversation))
            .map((conversation) => conversationReply(call, conversation));
    return payload({ conversations });
  },

  /** Ids of messages and topics are asked for here as well; whatever is no conversation is left out. */
  getConversationInfos(call: Call<{ ids: string[] }>) {
    const { data, user, request } = call;
    const found = request.ids.flatMap((id) => data.conversations.get(id) ?? []);
    // Rooms can be looked up by everybody, other conversations only by their members. Ids that
    // fail this are dropped without an error.
    const visible = found.filter((conversation) => isRoom(conversation) || conversation.members.has(user.id));
    return payloads(
      visible.map(({ id }) => id),
      (id) => conversationReply(call, data.conversations.get(id)!),
    );
  },

  touchChatTopic({ data, user, request }: Call<{ ids: string[] }>) {
    // Unknown ids are skipped, since clients may still hold topics that are gone.
    for (const id of request.ids) data.topics.get(id)?.accessTimes.set(user.id, Date.now());
  },
};
