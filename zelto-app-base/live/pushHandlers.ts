import { NOTIFICATION_ACTION_STREAM_SUBCRIBE, type NotificationData } from 'zelto-app-base/model/notifications';
import { createAudience } from 'zelto-app-base/push/audience';
import type { ThunkAction } from 'zelto-app-base/store/types';

interface SubscriberChange {
  streamerId?: string;
  /** How many watch the stream now. */
  noSubscribers: number;
  subcribe: boolean;
}

const audience = createAudience<SubscriberChange>('changeSubcriber');

/** Hears how many watch live streams, until the function that it gives is called. */
export const addChatCamListener = audience.add;

export function handleSubscriberChange({ action, streamerId, noSubscribers }: NotificationData): ThunkAction<void> {
  const subcribe = action === NOTIFICATION_ACTION_STREAM_SUBCRIBE;
  return () => audience.tell({ streamerId, noSubscribers: Number.parseInt(noSubscribers ?? '', 10) || 0, subcribe });
}
