/*
 * Keeps the list of items pinned in a room and tells its members when the list changes. Pins are
 * stored in a plain form, and `pinReplies` adds stream data at the time of each reply. Callers
 * without the pin permission can't change the list for others, but their wish is passed on to the
 * managers.
 */
import { MEDIA_TYPE_CHATCAM, type MediaType, USER_PERMISSION_CONTROL_PIN_CHAT_CAM } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT,
  NOTIFICATION_ACTION_SYNC_REQUEST,
} from 'zelto-app-base/model/notifications';
import type { ConversationAttachment } from 'zelto-app-base/model/records';
import { checkPermission, managersOf, permissionsIn } from '../chat/access';
import type { Call, Endpoints } from '../endpoint';
import type { Conversation } from '../records';
import { subscribeModeOf } from '../streamLife';
import { findRoom } from './find';

/** For live streams, adds the data needed for watching. */
export const pinReplies = ({ data, user }: Call, { attachments }: Conversation): ConversationAttachment[] =>
  attachments.map((item) => {
    // The subscribe mode depends on who is asking, so it is worked out per caller and not saved
    // with the pin.
    const stream = data.streams.get(item.streamerId ?? '');
    return stream ? { ...item, subscribeMode: subscribeModeOf(data, stream, user.id), metaData: stream.metaData } : item;
  });

interface PinnedItem {
  roomId: string;
  id: string;
  type: MediaType;
}

/**
 * Two pins are the same if type and id agree, whichever of the two id fields is filled.
 */
const isItem =
  ({ id, type }: PinnedItem) =>
  (item: ConversationAttachment) =>
    item.type === type && (item.streamerId ?? item.mediaCode) === id;

const pushPins = ({ pushes }: Call, { id, members }: Conversation) =>
  pushes.send(members.keys(), NOTIFICATION_ACTION_SYNC_REQUEST, { type: 'room-attachment', roomId: id });

export const pinEndpoints = {
  getConversationAttachments: (call: Call<{ id: string }>) => pinReplies(call, findRoom(call, call.request.id)),

  /** If the caller isn't allowed to pin, the room's managers are asked to do it. */
  pinConversationAttachment(call: Call<PinnedItem & { order?: number; audioEnabled?: boolean }>) {
    const { user, request } = call;
    const { id, type, order, audioEnabled } = request;
    const room = findRoom(call, request.roomId);
    if (!permissionsIn(room, user.id).includes(USER_PERMISSION_CONTROL_PIN_CHAT_CAM)) {
      const fields = { type, id, roomId: room.id, userId: user.id };
      call.pushes.send(managersOf(room), NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT, fields);
      return;
    }
    const isCamera = type === MEDIA_TYPE_CHATCAM;
    const item = isCamera ? { type, streamerId: id, order, audioEnabled } : { type, mediaCode: id, order };
    // Any older pin of this item is left out, so pinning again updates it and moves it to the end:
    // [a, b] becomes [b, a] for a.
    const others = room.attachments.filter((each) => !isItem(request)(each));
    // Assigned before `pushPins`, so devices that fetch the list on the message see the change.
    room.attachments = [...others, item];
    pushPins(call, room);
  },

  unpinConversationAttachment(call: Call<PinnedItem>) {
    const room = findRoom(call, call.request.roomId);
    // The id of a pinned camera is its streamer's, so streamers may remove their own without
    // permission.
    const isOwn = call.request.id === call.user.id;
    if (!isOwn) checkPermission(call, room, USER_PERMISSION_CONTROL_PIN_CHAT_CAM);
    room.attachments = room.attachments.filter((each) => !isItem(call.request)(each));
    pushPins(call, room);
  },
} satisfies Endpoints;
