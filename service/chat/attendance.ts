/*
 * Keeps the members of rooms up to date and tells the people in a room who comes and goes.
 * attendRoom and leaveRoom change the member map and push the new number of members; a repeated
 * call changes and sends nothing. ownRoomOf supplies a user's own room, creating it if necessary.
 */
import { CONVERSATION_TYPE_USER_ROOMS } from 'zelto-app-base/model/domain';
import { NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, NOTIFICATION_ACTION_ROOM_MEMBER_QUIT } from 'zelto-app-base/model/notifications';
import type { Context } from '../endpoint';
import type { Conversation, Data } from '../records';
import { createMember, removeMember } from './access';

export function attendRoom({ pushes }: Context, room: Conversation, userId: string): void {
  if (room.members.has(userId)) return;
  // Added before the push, so the newcomer receives it too: the third person in a room sends
  // noMembers 3 to all three.
  room.members.set(userId, createMember(userId));
  const fields = { roomId: room.id, userId, noMembers: room.members.size };
  pushes.send(room.members.keys(), NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, fields);
}

export function leaveRoom({ pushes }: Context, room: Conversation, userId: string): void {
  if (!room.members.has(userId)) return;
  // Copied before the removal, so that the person who leaves is told as well, although noMembers
  // no longer counts them.
  const listeners = [...room.members.keys()];
  removeMember(room, userId);
  const fields = { roomId: room.id, userId, noMembers: room.members.size };
  pushes.send(listeners, NOTIFICATION_ACTION_ROOM_MEMBER_QUIT, fields);
}

/** Every user has a room with their own id. It is created when it is first needed. */
export function ownRoomOf(data: Data, ownerId: string): Conversation {
  // A new room is empty: its owner supervises it, but becomes a member only by attending.
  const room: Conversation = data.conversations.get(ownerId) ?? {
    id: ownerId,
    roomType: CONVERSATION_TYPE_USER_ROOMS,
    title: data.users.get(ownerId)?.name,
    members: new Map(),
    managers: { supervisor: [ownerId] },
    bans: new Map(),
    requests: [],
    attachments: [],
    createdTime: Date.now(),
  };
  data.conversations.set(ownerId, room);
  return room;
}
