/*
 * Answers requests about rooms: listing them, asking for and deciding on permissions, removing
 * people, and pinning attachments. A handler typically finds the room, checks what the caller may
 * do, changes the shared conversation record and then pushes a message so that devices can follow.
 * Permission requests wait in `room.requests` until they are answered, and the outcome is kept in
 * `room.bans` as a set of denied permissions per user. Pins live in `room.attachments`, which is
 * replaced by a new array on each change.
 */
import { randomUUID } from 'node:crypto';
import * as domain from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION,
  NOTIFICATION_ACTION_PERMISSION_CHANGED,
  NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT,
  NOTIFICATION_ACTION_SYNC_REQUEST,
} from 'zelto-app-base/model/notifications';
import type { ConversationAttachment, ConversationWire } from 'zelto-app-base/model/records';
import type { PermissionRequestWire } from 'zelto-app-base/service-client/rooms';
import { checkPermission, findConversation, isRoom, managersOf, permissionsIn } from './chat/access';
import { leaveRoom } from './chat/attendance';
import { conversationReply, permissionsReply } from './chat/replies';
import { findContent } from './contents';
import { type Call, type Endpoints, isoTime, Refusal } from './endpoint';
import { PERMISSIONS } from './profiles';
import type { Conversation, PermissionRequest } from './records';

/**
 * Spread first, so the room's own fields win over those of the same name in the general
 * conversation reply.
 */
const roomReply = (call: Call, room: Conversation): ConversationWire => ({
  ...conversationReply(call, room),
  attending: room.members.has(call.user.id),
  noStreams: 0,
  noPermissionRequests: room.requests.length,
  attachments: room.attachments,
});

/**
 * Conversations of other kinds share the same map, so an id that exists but isn't a room is
 * refused with the same message as an unknown one.
 */
function findRoom({ data }: Call, id: string): Conversation {
  const room = data.conversations.get(id);
  if (!room || !isRoom(room)) throw new Refusal('There is no such room.');
  return room;
}

const requestReply = ({ id, userId, permissions, askedTime }: PermissionRequest): PermissionRequestWire => ({
  id,
  userId,
  permissions,
  askedTime: isoTime(askedTime),
});

/**
 * Callers know only the request's id, not its room, so the conversations are searched one after
 * another. The permission can be checked only once the room is known, which is why it happens here
 * and not in the callers.
 */
function findRequest(call: Call, id: string): { room: Conversation; asked: PermissionRequest } {
  for (const room of call.data.conversations.values()) {
    const asked = room.requests.find((each) => each.id === id);
    if (!asked) continue;
    checkPermission(call, findConversation(call, room.id), domain.USER_PERMISSION_CONTROL_PERMISSION_REQUEST);
    return { room, asked };
  }
  throw new Refusal('There is no such request.');
}

type Decisions = Partial<Record<domain.UserPermission, string>>;

/**
 * Bans hold what a user may not do. A status other than `authorized` adds the permission, and
 * permissions not named stay as they were: with {a} banned, the decisions a: authorized and b:
 * denied leave {b}.
 */
function decide({ pushes }: Call, room: Conversation, userId: string, decisions: Decisions): void {
  // Works on a copy, which is empty for a user without an entry, since a Set can be made from
  // undefined.
  const banned = new Set(room.bans.get(userId));
  for (const [permission, status] of Object.entries(decisions)) {
    if (status === 'authorized') banned.delete(permission);
    else banned.add(permission);
  }
  // Stored before the push, so that a device reloading its permissions on that message gets the
  // new ones.
  room.bans.set(userId, banned);
  pushes.send(userId, NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'room-permission', roomId: room.id });
}

interface PinnedItem {
  roomId: string;
  id: string;
  type: domain.MediaType;
}

/**
 * A camera is known by its streamer and other media by their code. The type is compared too, so
 * equal ids of different types stay separate pins.
 */
const isItem = ({ id, type }: PinnedItem) => (item: ConversationAttachment) =>
  item.type === type && (item.streamerId ?? item.mediaCode) === id;

const pushPins = ({ pushes }: Call, { id, members }: Conversation) =>
  pushes.send(members.keys(), NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'room-attachment', roomId: id });

/** Those whom the app's setting `POLICE_IDS` names. */
const MODERATORS = ['hoa', 'quan'];

function checkModerator({ user }: Call): void {
  if (!MODERATORS.includes(user.id)) throw new Refusal('Only moderators may do this.');
}

export const roomEndpoints: Endpoints = {
  /** Always both lists: a device drops the rooms that are in neither. */
  loadRooms(call: Call) {
    const rooms = [...call.data.conversations.values()].filter(isRoom);
    // The order of the two flags must match the names on the left: `true` yields the system rooms,
    // `false` the rest. Each room passes exactly one of the two filters.
    const [systemRooms, userRooms] = [true, false].map((isSystem) =>
      rooms
        .filter(({ roomType }) => (roomType === domain.CONVERSATION_TYPE_ROOMS) === isSystem)
        .map((room) => roomReply(call, room)),
    );
    return { systemRooms, userRooms };
  },

  getConversationPermissions: (call: Call<{ id: string }>) => permissionsReply(call, findRoom(call, call.request.id)),
  getConversationManagers: (call: Call<{ id: string }>) => findRoom(call, call.request.id).managers,

  askConversationPermissions(call: Call<{ id: string; permissions: domain.UserPermission[] }>) {
    const { user, request } = call;
    const room = findRoom(call, request.id);
    const asked = { id: randomUUID(), userId: user.id, permissions: request.permissions, askedTime: Date.now() };
    // Added before the push, so the number sent to the managers includes this request: with two
    // already open, they are told three.
    room.requests.push(asked);
    call.pushes.send(managersOf(room), NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION, {
      roomId: room.id,
      userId: user.id,
      requestId: asked.id,
      noPermissionRequests: room.requests.length,
    });
  },

  getConversationRequestList(call: Call<{ id: string }>) {
    const room = findRoom(call, call.request.id);
    checkPermission(call, room, domain.USER_PERMISSION_CONTROL_PERMISSION_REQUEST);
    return room.requests.map(requestReply);
  },

  // Needs no check of its own, because `findRequest` refuses callers who may not control requests.
  getConversationRequestInfo: (call: Call<{ id: string }>) => requestReply(findRequest(call, call.request.id).asked),

  respondConversationPermissionRequest(call: Call<{ ids: string[]; status: string }>) {
    const { ids, status } = call.request;
    // The ids are handled one by one. If one is refused, those before it remain decided. An id
    // given twice is refused the second time, as its request is gone by then.
    for (const id of ids) {
      const { room, asked } = findRequest(call, id);
      room.requests = room.requests.filter((each) => each !== asked);
      // Gives the one status to each permission asked for: [a, b] with `authorized` becomes { a:
      // 'authorized', b: 'authorized' }.
      decide(call, room, asked.userId, Object.fromEntries(asked.permissions.map((name) => [name, status])));
    }
  },

  changeConversationPermission(call: Call<{ id: string; userId: string; permissions: Decisions }>) {
    const { id, userId, permissions } = call.request;
    const room = findRoom(call, id);
    checkPermission(call, room, domain.USER_PERMISSION_CONTROL_CHAT);
    decide(call, room, userId, permissions);
  },

  removeConversationMembers(call: Call<{ id: string; userIds: string[] }>) {
    const { id, userIds } = call.request;
    const room = findRoom(call, id);
    checkPermission(call, room, domain.USER_PERMISSION_KICK_MEMBER);
    for (const userId of userIds) leaveRoom(call, room, userId);
  },

  /** Out of all rooms where none are named. */
  banUserFromRoom(call: Call<{ id: string; roomIds?: string[] }>) {
    checkModerator(call);
    const { id, roomIds } = call.request;
    const rooms = [...call.data.conversations.values()].filter(isRoom);
    // Only a missing list makes the left side undefined and so selects each room. An empty list
    // selects none.
    for (const room of rooms) if (roomIds?.includes(room.id) ?? true) leaveRoom(call, room, id);
  },

  adminBlockChat(call: Call<{ id: string }>) {
    checkModerator(call);
    const { id } = call.request;
    const person = findContent(call.data.users, id);
    // Replaces any earlier set of denied permissions instead of adding to it.
    person.denied = new Set(PERMISSIONS.filter((name) => name.startsWith('room_send_')));
    for (const permission of person.denied) {
      const fields = { scope: 'global', permission, status: 'denied' };
      call.pushes.send(id, NOTIFICATION_ACTION_PERMISSION_CHANGED, fields);
    }
  },

  getConversationAttachments: (call: Call<{ id: string }>) => findRoom(call, call.request.id).attachments,

  /** Who may not pin asks the room's owner to do it. */
  pinConversationAttachment(call: Call<PinnedItem & { order?: number; audioEnabled?: boolean }>) {
    const { user, request } = call;
    const { id, type, order, audioEnabled } = request;
    const room = findRoom(call, request.roomId);
    // Without the permission nothing is pinned. The managers get the item and the caller's id, and
    // the handler ends before the attachments are touched.
    if (!permissionsIn(room, user.id).includes(domain.USER_PERMISSION_CONTROL_PIN_CHAT_CAM)) {
      const fields = { type, id, roomId: room.id, userId: user.id };
      call.pushes.send(managersOf(room), NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT, fields);
      return;
    }
    const isCamera = type === domain.MEDIA_TYPE_CHATCAM;
    // The id goes into the field that `isItem` reads for this type. Otherwise the pin couldn't be
    // found again to replace or remove it.
    const item = isCamera ? { type, streamerId: id, order, audioEnabled } : { type, mediaCode: id, order };
    // Dropping an earlier pin of the same item keeps it from appearing twice. Pinning a again in
    // [a, b] gives [b, a], with the new order and audio setting.
    const others = room.attachments.filter((each) => !isItem(request)(each));
    room.attachments = [...others, item];
    pushPins(call, room);
  },

  unpinConversationAttachment(call: Call<PinnedItem>) {
    const room = findRoom(call, call.request.roomId);
    // A camera pin carries its streamer's user id, so people can take down their own camera
    // without the pin permission.
    const isOwn = call.request.id === call.user.id;
    if (!isOwn) checkPermission(call, room, domain.USER_PERMISSION_CONTROL_PIN_CHAT_CAM);
    room.attachments = room.attachments.filter((each) => !isItem(call.request)(each));
    pushPins(call, room);
  },
};
