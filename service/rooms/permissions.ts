/*
 * Lets users ask for permissions in a room and lets those in charge decide. A request is added to
 * `room.requests`, announced to the managers and removed once it is answered. The decision ends up
 * in `room.bans`, the same place that a direct change without a request writes to. Managers are
 * told the number of open requests after each change, and the person concerned gets a sync
 * message.
 */
import { randomUUID } from 'node:crypto';
import {
  USER_PERMISSION_CONTROL_CHAT,
  USER_PERMISSION_CONTROL_PERMISSION_REQUEST,
  type UserPermission,
} from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION,
  NOTIFICATION_ACTION_SYNC_REQUEST,
} from 'zelto-app-base/model/notifications';
import type { PermissionRequestWire } from 'zelto-app-base/service-client/rooms';
import { checkPermission, managersOf } from '../chat/access';
import { permissionsReply } from '../chat/replies';
import { type Call, type Endpoints, isoTime, Refusal } from '../endpoint';
import type { Conversation, PermissionRequest } from '../records';
import { allRooms, findRoom } from './find';

const requestReply = ({ id, userId, permissions, askedTime }: PermissionRequest): PermissionRequestWire => ({
  id,
  userId,
  permissions,
  askedTime: isoTime(askedTime),
});

/**
 * Takes just a request id, so it has to look through the rooms. It checks the caller's right to
 * control requests in the room it finds, so what it returns may be shown or decided without
 * another check.
 */
function findRequest(call: Call, id: string): { room: Conversation; asked: PermissionRequest } {
  for (const room of allRooms(call)) {
    const asked = room.requests.find((each) => each.id === id);
    if (!asked) continue;
    checkPermission(call, room, USER_PERMISSION_CONTROL_PERMISSION_REQUEST);
    return { room, asked };
  }
  throw new Refusal('There is no such request.');
}

type Decisions = Partial<Record<UserPermission, string>>;

/**
 * Records denials, not grants: `authorized` removes a permission from the user's bans, any other
 * status adds it, and permissions left out keep their state.
 */
function decide({ pushes }: Call, room: Conversation, userId: string, decisions: Decisions): void {
  // A user without bans starts from an empty set. The stored set is replaced only after all
  // decisions are applied.
  const banned = new Set(room.bans.get(userId));
  for (const [permission, status] of Object.entries(decisions)) {
    if (status === 'authorized') banned.delete(permission);
    else banned.add(permission);
  }
  room.bans.set(userId, banned);
  pushes.send(userId, NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'room-permission', roomId: room.id });
}

/** Sends the number of open requests to the managers, and the details of a new one. */
const pushRequests = ({ pushes }: Call, room: Conversation, asked?: PermissionRequest) =>
  pushes.send(managersOf(room), NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION, {
    roomId: room.id,
    userId: asked?.userId,
    requestId: asked?.id,
    noPermissionRequests: room.requests.length,
  });

export const permissionEndpoints = {
  getConversationPermissions: (call: Call<{ id: string }>) => permissionsReply(call, findRoom(call, call.request.id)),
  getConversationManagers: (call: Call<{ id: string }>) => findRoom(call, call.request.id).managers,

  // Open to callers without special permission. The room only has to exist.
  askConversationPermissions(call: Call<{ id: string; permissions: UserPermission[] }>) {
    const { user, request } = call;
    const room = findRoom(call, request.id);
    const asked = { id: randomUUID(), userId: user.id, permissions: request.permissions, askedTime: Date.now() };
    // Must precede the push, which reads the length of the list.
    room.requests.push(asked);
    pushRequests(call, room, asked);
  },

  getConversationRequestList(call: Call<{ id: string }>) {
    const room = findRoom(call, call.request.id);
    checkPermission(call, room, USER_PERMISSION_CONTROL_PERMISSION_REQUEST);
    return room.requests.map(requestReply);
  },

  getConversationRequestInfo: (call: Call<{ id: string }>) => requestReply(findRequest(call, call.request.id).asked),

  respondConversationPermissionRequest(call: Call<{ ids: string[]; status: string }>) {
    const { ids, status } = call.request;
    for (const id of ids) {
      const { room, asked } = findRequest(call, id);
      // Compares by identity, which works because `findRequest` returns the very object in the
      // list.
      room.requests = room.requests.filter((each) => each !== asked);
      decide(call, room, asked.userId, Object.fromEntries(asked.permissions.map((name) => [name, status])));
      // Without a request as third argument only the count has a value. Answering two of three
      // requests in one room sends 2 and then 1.
      pushRequests(call, room);
    }
  },

  changeConversationPermission(call: Call<{ id: string; userId: string; permissions: Decisions }>) {
    const { id, userId, permissions } = call.request;
    const room = findRoom(call, id);
    checkPermission(call, room, USER_PERMISSION_CONTROL_CHAT);
    decide(call, room, userId, permissions);
  },
} satisfies Endpoints;
