import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Whether banners may cover the screen now in front. */
export function canNotify(): boolean {
  return true;
}

interface RoomMemberChange {
  action: string;
  roomId?: string;
  members?: { id?: string }[];
  memberIds?: (string | undefined)[];
  noMembers?: number;
}

interface SubscriberChange {
  streamerId?: string;
  noSubscribers: number;
  subcribe: boolean;
}

/** Gives the function that removes the listener. */
export function addRoomListener(_event: 'changeState', _listener: (change: RoomMemberChange) => void): () => void {
  return () => undefined;
}

/** Gives the function that removes the listener. */
export function addChatCamListener(_event: 'changeSubcriber', _listener: (change: SubscriberChange) => void): () => void {
  return () => undefined;
}

export function handlePushData(_data?: NotificationData): ThunkAction<void> {
  return () => undefined;
}
