import { randomUUID } from 'node:crypto';
import { CONVERSATION_TYPE_MENTION } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_CHAT,
  NOTIFICATION_ACTION_CHAT_MSG_STATUS,
  NOTIFICATION_ACTION_CONVERSATION_SYNC,
  NOTIFICATION_ACTION_SYNC_REQUEST,
} from 'zelto-app-base/model/notifications';
import { mentionedPeople } from '../contents';
import { type Call, isoTime } from '../endpoint';
import type { Conversation, Message } from '../records';
import { isBlocked } from '../relations';
import { isPrivate, isVisible } from './access';
import { countUnseen, isMuted, mentionsIn, mentionThread, seenCounts } from './replies';

/** The same call for another user, since the content of a reply depends on who gets it. */
const asMember = (call: Call, userId: string): Call => ({ ...call, user: call.data.users.get(userId)! });

/** All members except the caller and people with whom one has blocked the other. */
export const othersIn = ({ data, user }: Call, { members }: Conversation): string[] =>
  [...members.keys()].filter((id) => id !== user.id && !isBlocked(data, id, user.id));

/** Sends a message, or a change of it, to all members who can see it. Changes don't ring. */
export function pushMessage(call: Call, conversation: Conversation, message: Message, isChange = false): void {
  const { data, pushes } = call;
  const { id, type, code, ownerId, text, attachments, topicId, repliedThreadId, targetMessageId } = message;
  const listeners = pushes.listeners();
  for (const member of conversation.members.values()) {
    if (!listeners.has(member.id) || !isVisible(data, member.id, message)) continue;
    pushes.send(member.id, NOTIFICATION_ACTION_CHAT, {
      id,
      cid: member.id === ownerId ? message.cid : undefined,
      type,
      code,
      data: message.data,
      ownerId,
      ownerName: data.users.get(ownerId)?.name,
      text,
      attachments,
      conversationId: conversation.id,
      roomType: conversation.roomType,
      topicId,
      repliedThreadId,
      targetMessageId,
      createdTime: isoTime(message.createdTime),
      unseenCount: countUnseen(asMember(call, member.id), conversation),
      muted: isChange || isMuted(member),
      mentioned: mentionedPeople(text).includes(member.id),
    });
  }
}

/** Sends the number of unseen messages to a person's devices, for the conversation and for each mention in it. */
export function pushUnseenCounts(call: Call, conversation: Conversation, userId: string): void {
  const theirs = asMember(call, userId);
  const push = (conversationId: string, unseenCount: number, roomType: string) =>
    call.pushes.send(userId, NOTIFICATION_ACTION_CONVERSATION_SYNC, { conversationId, roomType, unseenCount });
  push(conversation.id, countUnseen(theirs, conversation), conversation.roomType);
  for (const mention of mentionsIn(theirs, conversation)) {
    push(mention.id, countUnseen(theirs, conversation, mentionThread(theirs, mention, conversation)), CONVERSATION_TYPE_MENTION);
  }
}

/** Tells the devices of these people to reload their conversations, so that a change on one device appears on all. */
export const pushSync = ({ pushes }: Call, userIds: Iterable<string>) =>
  pushes.send(userIds, NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'conversations' });

/** Reports that the caller has read a message, or that it was deleted. */
export function pushStatus(
  call: Call,
  { message, conversation }: { message: Message; conversation: Conversation },
  status: 'seen' | 'deleted',
  receivers: Iterable<string> = conversation.members.keys(),
): void {
  const { id, cid, ownerId, revokedBy } = message;
  call.pushes.send(receivers, NOTIFICATION_ACTION_CHAT_MSG_STATUS, {
    id,
    cid,
    ownerId: call.user.id,
    conversationId: conversation.id,
    roomType: conversation.roomType,
    status,
    message: {
      ownerId,
      ...(status === 'seen' ? { seenUsers: [{ id: call.user.id, ageInMs: 1 }] } : { revokedBy: revokedBy ?? call.user.id }),
    },
    ...seenCounts(conversation, message),
  });
}

type Content = Partial<Omit<Message, 'id' | 'conversationId' | 'ownerId' | 'createdTime' | 'reactions'>>;

/** Stores a message of the caller and sends it to the members. */
export function post(call: Call, conversation: Conversation, content: Content): Message {
  const { data, user } = call;
  const times = [...data.messages.values()].map((other) => (other.conversationId === conversation.id ? other.createdTime : 0));
  const message: Message = {
    type: 'user',
    hiddenFor: new Set(),
    ...content,
    id: randomUUID(),
    conversationId: conversation.id,
    ownerId: user.id,
    createdTime: times.reduce((latest, time) => Math.max(latest, time + 1), Date.now()),
    reactions: new Map(),
  };
  data.messages.set(message.id, message);
  const root = data.messages.get(message.repliedThreadId ?? '');
  if (root) root.repliedTime = message.createdTime;
  pushMessage(call, conversation, message);
  if (!isPrivate(conversation)) pushMentions(call, conversation, message, root);
  return message;
}

/** Messages that mention people in a group or room, and their replies, also appear in those people's mentions. */
function pushMentions(call: Call, conversation: Conversation, message: Message, root: Message | undefined): void {
  const others = othersIn(call, conversation);
  const isNamed = (text: string | undefined) => {
    const named = mentionedPeople(text);
    return others.filter((id) => named.includes(id));
  };
  pushSync(call, isNamed(message.text));
  for (const userId of isNamed(root?.text)) pushUnseenCounts(call, conversation, userId);
}

/** Adds a system message about an event, in the caller's name. */
export const announce = (call: Call, conversation: Conversation, code: string, details: object = {}, topicId?: string) =>
  post(call, conversation, { type: 'system', code, text: code, topicId, data: { owner: call.user.id, ...details } });
