/*
 * Stores the sample chats in `data`: for each entry of CHATS one conversation, then its topics,
 * then its messages. The seeds give ages in minutes, which are subtracted from one shared `now`,
 * so the distances between messages stay the same whenever the data is created. People must be in
 * `data.users` beforehand, since mentions are looked up there and reactions are given by known
 * people.
 */
import { TIME_DAY, TIME_MIN, USER_PERMISSION_SEND_PHOTO_CONVERSATION, type UserPermission } from 'zelto-app-base/model/domain';
import type { Data, Member } from '../records';
import { CHATS, type ChatSeed, type MessageSeed } from './chats';
import { distributeReactions, withTags } from './posts';

function seedMessage(data: Data, seed: MessageSeed, conversationId: string, index: number, now: number): void {
  const [ownerId, minutes, text, extra = {}] = seed;
  // An id in `extra` wins; otherwise the position counts, so the third message of `lan-minh`
  // becomes `lan-minh-tin-3`.
  const { id = `${conversationId}-tin-${index + 1}`, likes = 0, ...fields } = extra;
  const createdTime = now - minutes * TIME_MIN;
  data.messages.set(id, {
    ...fields,
    id,
    conversationId,
    type: fields.code ? 'system' : 'user',
    ownerId,
    text: fields.code ?? (text && withTags(data, text)),
    createdTime,
    hiddenFor: new Set(),
    reactions: distributeReactions(data, { LIKE: likes }, ownerId, createdTime, createdTime + TIME_MIN),
  });
  // The root must come earlier in the list, or it isn't found here. With several replies, the last
  // one in the list sets the time.
  const root = data.messages.get(fields.repliedThreadId ?? '');
  if (root) root.repliedTime = createdTime;
}

/** The permission that a member lacks and has asked for. */
const permissions: UserPermission[] = [USER_PERMISSION_SEND_PHOTO_CONVERSATION];

function seedChat(data: Data, chat: ChatSeed, now: number): void {
  const { members, managers = {}, topics = [], lanReadUntil, isRequest, asksForPhotos, messages, ...fields } = chat;
  const createdTime = now - 10 * TIME_DAY;
  // Lan alone can have an older read time or an open request: with `lanReadUntil` 30, her read
  // time lies half an hour back.
  const asMember = (id: string): Member => ({
    id,
    joinedTime: createdTime,
    readTime: id === 'lan' ? now - lanReadUntil * TIME_MIN : now,
    accepted: id !== 'lan' || !isRequest,
    muteInMs: 0,
  });
  data.conversations.set(chat.id, {
    ...fields,
    members: new Map(members.map((id) => [id, asMember(id)])),
    managers,
    bans: new Map(asksForPhotos ? [[asksForPhotos, new Set(permissions)]] : []),
    requests: asksForPhotos ? [{ id: `${chat.id}-xin-phep`, userId: asksForPhotos, permissions, askedTime: now - TIME_MIN }] : [],
    attachments: [],
    createdTime,
  });
  for (const topic of topics) {
    const time = now - TIME_DAY;
    const accessTimes = new Map(members.map((id) => [id, time]));
    const times = { createdTime: time, modifiedTime: time, accessTimes };
    data.topics.set(topic.id, { ...topic, ...times, conversationId: chat.id });
  }
  messages.forEach((message, index) => seedMessage(data, message, chat.id, index, now));
}

export function seedConversations(data: Data, now: number): void {
  for (const chat of CHATS) seedChat(data, chat, now);
}
