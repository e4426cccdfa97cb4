import { CONVERSATION_TYPE_ROOMS } from 'zelto-app-base/model/domain';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { conversationReply, isRoom } from './chat';
import type { Call, Endpoints } from './endpoint';
import type { Conversation } from './records';

const roomReply = (call: Call, room: Conversation): ConversationWire => ({
  ...conversationReply(call, room),
  attending: room.members.has(call.user.id),
  noStreams: 0,
  noPermissionRequests: 0,
  attachments: [],
});

export const roomEndpoints: Endpoints = {
  /** Always both lists: a device drops the rooms that are in neither. */
  loadRooms(call: Call) {
    const rooms = [...call.data.conversations.values()].filter(isRoom);
    const [systemRooms, userRooms] = [true, false].map((isSystem) =>
      rooms
        .filter(({ roomType }) => (roomType === CONVERSATION_TYPE_ROOMS) === isSystem)
        .map((room) => roomReply(call, room)),
    );
    return { systemRooms, userRooms };
  },
};
