import { NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, type NotificationData } from 'zelto-app-base/model/notifications';
import { createAudience } from 'zelto-app-base/push/audience';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { rooms } from './feature';

interface RoomMemberChange {
  action?: string;
  roomId?: string;
  /** Members who joined. */
  members?: { id: string }[];
  /** Members who left. */
  memberIds?: string[];
  /** The new number of members, if known. */
  noMembers?: number;
}

const audience = createAudience<RoomMemberChange>('changeState');

/** Calls the listener when someone joins or leaves a room. Returns a function that removes it. */
export const addRoomListener = audience.add;

const notifyMemberJoin = rooms('notifyMemberJoin');
const notifyMemberQuit = rooms('notifyMemberQuit');

export function handleRoomMemberChange({ action, roomId, userId, noMembers: counted }: NotificationData): ThunkAction<void> {
  const count = Number.parseInt(counted ?? '', 10);
  const noMembers = Number.isNaN(count) ? undefined : count;
  const memberIds = userId ? [userId] : [];
  return (dispatch) => {
    if (action === NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND) {
      const members = memberIds.map((id) => ({ id }));
      void dispatch(notifyMemberJoin({ id: roomId, members, noMembers }));
      audience.tell({ action, roomId, members, noMembers });
    } else {
      void dispatch(notifyMemberQuit({ id: roomId, memberIds, noMembers }));
      audience.tell({ action, roomId, memberIds, noMembers });
    }
  };
}
