import { NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, type NotificationData } from 'zelto-app-base/model/notifications';
import { createAudience } from 'zelto-app-base/push/audience';
import type { ThunkAction } from 'zelto-app-base/store/types';

interface RoomMemberChange {
  action?: string;
  roomId?: string;
  /** Who joined. */
  members?: { id?: string }[];
  /** Who left. */
  memberIds?: (string | undefined)[];
  /** How many members the room has now, if the service tells. */
  noMembers?: number;
}

const audience = createAudience<RoomMemberChange>('changeState');

/** Hears who joins and leaves rooms, until the function that it gives is called. */
export const addRoomListener = audience.add;

export function handleRoomMemberChange({ action, roomId, userId, noMembers }: NotificationData): ThunkAction<void> {
  const who = action === NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND ? { members: [{ id: userId }] } : { memberIds: [userId] };
  const count = Number.parseInt(noMembers ?? '', 10);
  return () => audience.tell({ action, roomId, ...who, noMembers: Number.isNaN(count) ? undefined : count });
}
