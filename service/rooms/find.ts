/*
 * Picks rooms out of the shared conversations and refuses ids that are unknown or belong to
 * another kind of conversation.
 */
import { isRoom } from '../chat/access';
import { type Call, Refusal } from '../endpoint';
import type { Conversation } from '../records';

export const allRooms = ({ data }: Call): Conversation[] => [...data.conversations.values()].filter(isRoom);

export function findRoom({ data }: Call, id: string): Conversation {
  const room = data.conversations.get(id);
  if (!room || !isRoom(room)) throw new Refusal('There is no such room.');
  return room;
}
