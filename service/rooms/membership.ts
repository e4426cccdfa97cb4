/*
 * Controls who is in a room: joining, leaving, being removed and being banned, and builds the room
 * replies that devices show. Attendance changes go through `attendRoom` and `leaveRoom`. Bans are
 * stored apart from membership, either on the user for all rooms or on a single room, and
 * `joinRoom` consults both. A ban therefore has two halves: recording it and taking the person
 * out.
 */
import { CONVERSATION_TYPE_USER_ROOMS, USER_PERMISSION_KICK_MEMBER } from 'zelto-app-base/model/domain';
import { NOTIFICATION_ACTION_PERMISSION_CHANGED } from 'zelto-app-base/model/notifications';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { checkPermission, isRoom } from '../chat/access';
import { attendRoom, leaveRoom } from '../chat/attendance';
import { conversationReply } from '../chat/replies';
import { findContent } from '../contents';
import { type Call, done, type Endpoints, Refusal } from '../endpoint';
import { PERMISSIONS } from '../profiles';
import type { Conversation, User } from '../records';
import { allRooms, findRoom } from './find';
import { pinReplies } from './pins';

/**
 * `noStreams` is counted anew for each reply: a stream counts once it has a start time and while
 * its streamer is a member.
 */
const roomReply = (call: Call, room: Conversation): ConversationWire => ({
  ...conversationReply(call, room),
  attending: room.members.has(call.user.id),
  noStreams: [...call.data.streams.values()].filter((each) => each.startedTime && room.members.has(each.streamerId)).length,
  noPermissionRequests: room.requests.length,
  attachments: pinReplies(call, room),
});

/**
 * `joinRoom` returns these as plain results instead of throwing a `Refusal`, so a caller can tell
 * the reasons apart by `code`.
 */
const NOT_FOUND = { code: 1 };
const FULL = { code: 3 };
const FORBIDDEN = { code: 7 };

const MOST_MEMBERS = 10_000;

/**
 * `shutOut` may be missing on a room where nobody was banned, which counts as not shut out.
 */
const isShutOut = ({ shutOut }: Conversation, { id, isShutOutOfRooms }: User) => Boolean(isShutOutOfRooms || shutOut?.has(id));

/** The users in the app's setting `POLICE_IDS`. */
const MODERATORS = ['hoa', 'quan'];

function checkModerator({ user }: Call): void {
  if (!MODERATORS.includes(user.id)) throw new Refusal('Only moderators may do this.');
}

export const membershipEndpoints = {
  /**
   * Always returns both lists, since devices remove rooms that are in neither. The members are sent only with a single
   * room.
   */
  loadRooms(call: Call) {
    // `members` comes after the spread, so it overrides the list from the reply.
    const list = (isWanted: (room: Conversation) => boolean) =>
      allRooms(call)
        .filter(isWanted)
        .map((room) => ({ ...roomReply(call, room), members: undefined }));
    const isOwned = ({ roomType }: Conversation) => roomType === CONVERSATION_TYPE_USER_ROOMS;
    return {
      systemRooms: list((room) => !isOwned(room)),
      // an empty room appears again when its owner goes live
      userRooms: list((room) => isOwned(room) && room.members.size > 0),
    };
  },

  joinRoom(call: Call<{ id: string }>) {
    const { data, user, request } = call;
    const room = data.conversations.get(request.id);
    if (!room || !isRoom(room)) return NOT_FOUND;
    // Checked before the size, so a banned user gets code 7 even when the room is full.
    if (isShutOut(room, user)) return FORBIDDEN;
    // Someone already inside may join again at 10,000 members, while a newcomer gets `FULL`.
    if (!room.members.has(user.id) && room.members.size >= MOST_MEMBERS) return FULL;
    attendRoom(call, room, user.id);
    return done(roomReply(call, room));
  },

  quitRoom: (call: Call<{ id: string }>) => leaveRoom(call, findRoom(call, call.request.id), call.user.id),

  getRoomMembers: (call: Call<{ id: string }>) => roomReply(call, findRoom(call, call.request.id)),

  removeConversationMembers(call: Call<{ id: string; userIds: string[] }>) {
    const { id, userIds } = call.request;
    const room = findRoom(call, id);
    checkPermission(call, room, USER_PERMISSION_KICK_MEMBER);
    for (const userId of userIds) leaveRoom(call, room, userId);
  },

  /** Permanent. Without `roomIds`, it applies to all rooms, including future ones. */
  banUserFromRoom(call: Call<{ id: string; roomIds?: string[] }>) {
    checkModerator(call);
    const { id, roomIds } = call.request;
    // The flag sits on the user, so `isShutOut` also finds it for rooms created later.
    if (!roomIds) findContent(call.data.users, id).isShutOutOfRooms = true;
    // With ids given, all of them are looked up before the loop starts, so one unknown id refuses
    // the call before any room is changed.
    for (const room of roomIds?.map((roomId) => findRoom(call, roomId)) ?? allRooms(call)) {
      // Copying also covers a room that has no `shutOut` yet.
      if (roomIds) room.shutOut = new Set(room.shutOut).add(id);
      leaveRoom(call, room, id);
    }
  },

  adminBlockChat(call: Call<{ id: string }>) {
    checkModerator(call);
    const { id } = call.request;
    const person = findContent(call.data.users, id);
    // The new set takes the place of the old one, so other permissions denied before are no longer
    // in it.
    person.denied = new Set(PERMISSIONS.filter((name) => name.startsWith('room_send_')));
    for (const permission of person.denied) {
      const fields = { scope: 'global', permission, status: 'denied' };
      call.pushes.send(id, NOTIFICATION_ACTION_PERMISSION_CHANGED, fields);
    }
  },
} satisfies Endpoints;
