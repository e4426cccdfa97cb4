import * as domain from 'zelto-app-base/model/domain';
import type { MessageStatus } from 'zelto-app-base/model/messages';
import type { ChatMessageWire, ChatTopicWire, ConversationWire } from 'zelto-app-base/model/records';
import { mentionedPeople, reactionFields } from '../contents';
import { ageInMs, type Call, isoTime, OWN_ADDRESS } from '../endpoint';
import { grant } from '../profiles';
import type { Conversation, Member, Message, Topic } from '../records';
import { relation } from '../relations';
import { expiryOf, isPrivate, isRoom, messagesOf, permissionsIn } from './access';

/** For the sender: whether others have read the message. For others: whether they have read it themselves. */
function statusOf({ user }: Call, { ownerId, revokedBy }: Message, readers: Member[]): MessageStatus {
  if (revokedBy) return 'deleted';
  const isSeen = ownerId === user.id ? readers.length > 1 : readers.some(({ id }) => id === user.id);
  return isSeen ? 'seen' : 'delivered';
}

/** The people who have read a message, including its author. */
const readersOf = ({ members }: Conversation, { ownerId, createdTime }: Message): Member[] =>
  [...members.values()].filter(({ id, readTime }) => id === ownerId || readTime >= createdTime);

/** How many people have read a message, including its author, and how many haven't. */
export function seenCounts(conversation: Conversation, message: Message) {
  const memberSeenCount = readersOf(conversation, message).length;
  return { memberSeenCount, totalPendingMemberSeen: conversation.members.size - memberSeenCount };
}

/** The people who have received a message, and those who have read it. */
function receipts({ data }: Call, message: Message, conversation: Conversation) {
  const { createdTime } = message;
  const receivers = [...conversation.members.keys()].flatMap((userId) => data.users.get(userId) ?? []);
  return {
    deliveredUsers: receivers
      .filter(({ online, lastOnline }) => online || lastOnline >= createdTime)
      .map((user) => ({ id: user.id, ageInMs: ageInMs(createdTime) })),
    seenUsers: readersOf(conversation, message).map(({ id, readTime }) => ({
      id,
      ageInMs: ageInMs(Math.max(readTime, createdTime)),
    })),
  };
}

export function messageReply(call: Call, message: Message, conversation: Conversation): ChatMessageWire {
  const { id, cid, type, code, data, ownerId, conversationId, createdTime, revokedBy } = message;
  const readers = readersOf(conversation, message);
  const expiryTime = expiryOf(call.data, message);
  return {
    id,
    cid: ownerId === call.user.id ? cid : undefined,
    type,
    code,
    data,
    ownerId,
    text: revokedBy ? undefined : message.text,
    attachments: revokedBy ? undefined : message.attachments,
    conversationId,
    topicId: message.topicId,
    repliedThreadId: message.repliedThreadId,
    targetMessageId: message.targetMessageId,
    createdTime: isoTime(createdTime),
    expiryTime: expiryTime === undefined ? undefined : isoTime(expiryTime),
    status: statusOf(call, message, readers),
    revokedBy,
    ...reactionFields(call, message),
    lastReactUserId: lastReactorOf(message),
    // rooms can have thousands of members, and clients don't ask there who has read what
    ...(isRoom(conversation) ? {} : receipts(call, message, conversation)),
    ...seenCounts(conversation, message),
    source: message.source,
  };
}

const lastReactorOf = ({ reactions }: Message): string | undefined =>
  [...reactions].sort(([, one], [, other]) => other.time - one.time)[0]?.[0];

const isUnseen = ({ user }: Call, { members }: Conversation, { type, ownerId, createdTime }: Message) =>
  type === 'user' && ownerId !== user.id && createdTime > (members.get(user.id)?.readTime ?? Infinity);

export const countUnseen = (call: Call, conversation: Conversation, messages = messagesOf(call, conversation)): number =>
  messages.filter((message) => isUnseen(call, conversation, message)).length;

export const topicReply = ({ user }: Call, topic: Topic): ChatTopicWire => {
  const accessTime = topic.accessTimes.get(user.id);
  return {
    id: topic.id,
    title: topic.title,
    color: topic.color,
    ageInMs: ageInMs(topic.createdTime),
    modifiedAgeInMs: ageInMs(topic.modifiedTime),
    accessTime: accessTime && isoTime(accessTime),
  };
};

const muteOf = ({ muteInMs, muteTime = 0 }: Member) => (muteInMs > 0 && muteTime + muteInMs <= Date.now() ? 0 : muteInMs);

export const isMuted = (member: Member) => muteOf(member) !== 0;

/** The caller's permissions. Only those that a manager has removed are "denied". */
export const permissionsReply = ({ user }: Call, conversation: Conversation): Record<string, string> => ({
  ...Object.fromEntries([...(conversation.bans.get(user.id) ?? [])].map((name) => [name, 'denied'])),
  ...grant(permissionsIn(conversation, user.id)),
});

export function conversationReply(call: Call, conversation: Conversation): ConversationWire {
  const { id, roomType, title, avatarCode, backgroundCode, managers, createdTime } = conversation;
  const members = [...conversation.members.values()];
  const own = conversation.members.get(call.user.id);
  const messages = messagesOf(call, conversation);
  const topics = [...call.data.topics.values()].filter(({ conversationId }) => conversationId === id);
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
    permissions: permissionsReply(call, conversation),
    settings: { muteInMs: own ? muteOf(own) : 0, accepted: own?.accepted ?? true },
    topics: topics.map((topic) => topicReply(call, topic)),
    createdTime: isoTime(createdTime),
    updateTime: isoTime(messages[0]?.createdTime ?? createdTime),
    lastMessage: messages[0] && messageReply(call, messages[0], conversation),
    unseenCount: countUnseen(call, conversation, messages),
  };
}

/** For a mentioned user, each such message is also a conversation with the message's id, which contains its replies. */
export function mentionReply(call: Call, message: Message, conversation: Conversation): ConversationWire {
  const { id, ownerId, createdTime } = message;
  const thread = mentionThread(call, message, conversation);
  return {
    id,
    roomType: domain.CONVERSATION_TYPE_MENTION,
    title: conversation.title,
    members: [ownerId, call.user.id].map((memberId) => ({ id: memberId, joinedTime: isoTime(createdTime) })),
    noMembers: 2,
    settings: { muteInMs: 0, accepted: true },
    createdTime: isoTime(createdTime),
    updateTime: isoTime(thread[0]!.createdTime),
    originalMessage: { ...messageReply(call, message, conversation), thread: { messageCount: thread.length - 1 } },
    lastMessage: messageReply(call, thread[0]!, conversation),
    unseenCount: countUnseen(call, conversation, thread),
  };
}

/** The replies to a message that mentions the caller, newest first, and then the message itself. */
export const mentionThread = (call: Call, message: Message, conversation: Conversation): Message[] => [
  ...messagesOf(call, conversation).filter(({ repliedThreadId }) => repliedThreadId === message.id),
  message,
];

/**
 * The messages that mention the caller in groups and rooms, without those that the caller has deleted and that have no
 * later reply.
 */
export function mentionsIn(call: Call, conversation: Conversation): Message[] {
  const { user } = call;
  const own = conversation.members.get(user.id);
  if (isPrivate(conversation) || !own) return [];
  const isDeleted = (message: Message) => {
    const deletedTime = own.deletedMentions?.get(message.id);
    return deletedTime !== undefined && mentionThread(call, message, conversation)[0]!.createdTime <= deletedTime;
  };
  return messagesOf(call, conversation).filter(
    (message) =>
      message.ownerId !== user.id && !message.revokedBy && mentionedPeople(message.text).includes(user.id) && !isDeleted(message),
  );
}

/**
 * Private chats with messages, and all groups, without those that the caller has deleted and that have no later
 * message. Blocked people no longer see the chat. The person who has blocked someone still sees it, to be able to
 * unblock them there.
 */
export function isListed(call: Call, conversation: Conversation): boolean {
  const { data, user } = call;
  const own = conversation.members.get(user.id);
  if (!own || isRoom(conversation)) return false;
  if (!isPrivate(conversation) && !own.deletedTime) return true;
  const others = isPrivate(conversation) ? [...conversation.members.keys()] : [];
  if (others.some((id) => relation(data, id, user.id).blocks)) return false;
  const isBlocking = others.some((id) => relation(data, user.id, id).blocks);
  return (isBlocking && !own.deletedTime) || messagesOf(call, conversation).length > 0;
}
