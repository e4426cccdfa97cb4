import * as domain from 'zelto-app-base/model/domain';
import { type Call, Refusal } from '../endpoint';
import { PERMISSIONS } from '../profiles';
import type { Conversation, Data, Member, Message } from '../records';
import { isBlocked } from '../relations';

const ROOM_TYPES: string[] = [domain.CONVERSATION_TYPE_ROOMS, domain.CONVERSATION_TYPE_USER_ROOMS];

export const isRoom = ({ roomType }: Conversation) => ROOM_TYPES.includes(roomType);

export const isPrivate = ({ roomType }: Conversation) => roomType === domain.CONVERSATION_TYPE_PM;

const ADMINISTRATORS_ONLY: string[] = [domain.USER_PERMISSION_KICK_MEMBER];

const MANAGERS_ONLY: string[] = [
  ...ADMINISTRATORS_ONLY,
  domain.USER_PERMISSION_DELETE_TOPIC_CONVERSATION,
  domain.USER_PERMISSION_EDIT_TOPIC_CONVERSATION,
  domain.USER_PERMISSION_EDIT_CONVERSATION,
  domain.USER_PERMISSION_CONTROL_CHAT,
  domain.USER_PERMISSION_CONTROL_PIN_CHAT_CAM,
  domain.USER_PERMISSION_CONTROL_PERMISSION_REQUEST,
];

export const managersOf = ({ managers }: Conversation) => new Set(Object.values(managers).flat());

const isManager = (conversation: Conversation, userId: string) => managersOf(conversation).has(userId);

/** Moderators don't count as administrators: they manage messages, but not members. */
const isAdministrator = ({ managers }: Conversation, userId: string) =>
  [managers.supervisor, managers.admin].some((ids) => ids?.includes(userId));

/** The permissions of a user in a conversation. In a private chat, both people can manage it. */
export function permissionsIn(conversation: Conversation, userId: string): string[] {
  const banned = conversation.bans.get(userId);
  const isOthers = (name: string) => {
    if (isPrivate(conversation) || isAdministrator(conversation, userId)) return false;
    return (isManager(conversation, userId) ? ADMINISTRATORS_ONLY : MANAGERS_ONLY).includes(name);
  };
  return PERMISSIONS.filter((name) => !banned?.has(name) && !isOthers(name));
}

/** A mention is a conversation with the id of the message that contains it. This returns the conversation around it. */
export function findConversation({ data, user }: Call, id: string): Conversation {
  const conversation = data.conversations.get(data.messages.get(id)?.conversationId ?? id);
  if (!conversation?.members.has(user.id)) throw new Refusal('You are not in this conversation.');
  return conversation;
}

export function findMessage(call: Call, id: string): { message: Message; conversation: Conversation } {
  const message = call.data.messages.get(id);
  if (!message) throw new Refusal(`There is no message ${id}.`);
  return { message, conversation: findConversation(call, message.conversationId) };
}

export function checkPermission({ user }: Call, conversation: Conversation, permission: domain.UserPermission): void {
  const isAllowed = permissionsIn(conversation, user.id).includes(permission) && !user.denied?.has(permission);
  if (!isAllowed) throw new Refusal('You may not do this here.');
}

export function checkAdministrator({ user }: Call, conversation: Conversation): void {
  if (isPrivate(conversation) || isAdministrator(conversation, user.id)) return;
  throw new Refusal('Only administrators may do this.');
}

export function createMember(id: string, fields: Partial<Member> = {}): Member {
  const now = Date.now();
  return { id, joinedTime: now, readTime: now, accepted: true, muteInMs: 0, ...fields };
}

/** Also removes their roles, but users always keep their own room. */
export function removeMember(conversation: Conversation, userId: string): void {
  conversation.members.delete(userId);
  if (conversation.id === userId) return;
  const roles = Object.entries(conversation.managers).map(([role, ids]) => [role, ids.filter((id) => id !== userId)]);
  conversation.managers = Object.fromEntries(roles);
}

/** The message that started the thread of a message. */
export const rootOf = (data: Data, message: Message): Message => data.messages.get(message.repliedThreadId ?? '') ?? message;

/** Outside topics, messages are deleted after a day, and threads a day after their last reply. */
export function expiryOf(data: Data, message: Message): number | undefined {
  if (message.topicId) return undefined;
  return lastActivityOf(rootOf(data, message)) + domain.TIME_DAY;
}

export const lastActivityOf = ({ createdTime, repliedTime = 0 }: Message) => Math.max(createdTime, repliedTime);

/** Whether a user can see a message. Of blocked people, they see only system messages. */
export function isVisible(data: Data, userId: string, message: Message): boolean {
  const { conversationId, ownerId, type, createdTime, hiddenFor } = message;
  const deletedTime = data.conversations.get(conversationId)?.members.get(userId)?.deletedTime ?? 0;
  const isHidden = hiddenFor.has(userId) || createdTime <= deletedTime;
  return (
    !isHidden && (type === 'system' || !isBlocked(data, userId, ownerId)) && (expiryOf(data, message) ?? Infinity) > Date.now()
  );
}

/** The messages that the caller can see, newest first. */
export const messagesOf = ({ data, user }: Call, { id }: Conversation): Message[] =>
  [...data.messages.values()]
    .filter((message) => message.conversationId === id && isVisible(data, user.id, message))
    .sort((one, other) => other.createdTime - one.createdTime);
