import { CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import type { Data, Relation, User } from './records';

const key = (fromId: string, toId: string) => `${fromId}>${toId}`;

export const relation = (data: Data, fromId: string, toId: string): Relation => data.relations.get(key(fromId, toId)) ?? {};

export function relate(data: Data, fromId: string, toId: string, change: Relation): void {
  data.relations.set(key(fromId, toId), { ...relation(data, fromId, toId), ...change });
}

/** Friendship always applies in both directions. */
export function befriend(data: Data, oneId: string, otherId: string): void {
  relate(data, oneId, otherId, { friend: true });
  relate(data, otherId, oneId, { friend: true });
}

export const isFriend = (data: Data, oneId: string, otherId: string) => Boolean(relation(data, oneId, otherId).friend);

export const isFollowing = (data: Data, fromId: string, toId: string) => Boolean(relation(data, fromId, toId).follows);

/** Whether both follow each other. */
export const isConnected = (data: Data, oneId: string, otherId: string) =>
  isFollowing(data, oneId, otherId) && isFollowing(data, otherId, oneId);

/** Whether either has blocked the other. Then neither can see the other. */
export const isBlocked = (data: Data, oneId: string, otherId: string) =>
  Boolean(relation(data, oneId, otherId).blocks || relation(data, otherId, oneId).blocks);

/** Whether both have written in their private chat. */
function haveChatted(data: Data, oneId: string, otherId: string): boolean {
  const chat = [...data.conversations.values()].find(
    ({ roomType, members }) => roomType === CONVERSATION_TYPE_PM && members.has(oneId) && members.has(otherId),
  );
  const messages = chat ? [...data.messages.values()].filter(({ conversationId }) => conversationId === chat.id) : [];
  return [oneId, otherId].every((id) => messages.some(({ ownerId }) => ownerId === id));
}

/** Whether the other person is one of the owner's chat contacts. */
export const isChatContact = (data: Data, ownerId: string, otherId: string) =>
  ownerId !== otherId &&
  !isBlocked(data, ownerId, otherId) &&
  !relation(data, ownerId, otherId).chatContactRemoved &&
  (isFriend(data, ownerId, otherId) || isConnected(data, ownerId, otherId) || haveChatted(data, ownerId, otherId));

/** People with a phone number and a name, without guests and new accounts. */
export const knownPeople = (data: Data): User[] =>
  [...data.users.values()].filter(({ phoneNumber, name }) => phoneNumber && name);

/** All people who have the user as a chat contact. They are notified of the user's presence and streams. */
export const circle = (data: Data, userId: string): string[] =>
  [...data.users.keys()].filter((id) => isChatContact(data, id, userId));
