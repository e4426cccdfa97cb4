/*
 * Fills Lan's list of notifications from a fixed table, newest first. Each row gives an age in
 * hours, from which `seedNotifications` derives the time and the unread state, while the position
 * gives the id. The rows refer to posts and comments by id. Generated ids such as `vop-16-1`, the
 * first comment on the sixteenth entry of POSTS, depend on the order there, so moving entries
 * makes these rows point to other content.
 */
import { type ReactionType, SYSTEM_USER_ID, TIME_HOUR } from 'zelto-app-base/model/domain';
import type { NotificationType } from 'zelto-app-base/model/notifications';
import type { Data, Notification } from '../records';

/**
 * The two omitted fields are declared again with types from the app's model, against which the
 * table is checked.
 */
interface Seed extends Partial<Omit<Notification, 'type' | 'reactionType'>> {
  hours: number;
  type: NotificationType;
  reactionType?: ReactionType;
}

/** Lan's notifications: more than one page, with every type. The newest are unread. */
const NOTIFICATIONS: Seed[] = [
  { hours: 0.9, type: 'feed-reply', fromId: 'hoa', threadId: 'mua-an-gi', contentId: 'mua-an-gi-35' },
  { hours: 1.4, type: 'feed-reaction', fromId: 'linh', threadId: 'mua-an-gi', reactionType: 'LOVE', reactionsCount: 17 },
  { hours: 2.2, type: 'follow', fromId: 'ha' },
  { hours: 2.4, type: 'comment-reply', fromId: 'huy', threadId: 'mua-an-gi-22', contentId: 'mua-an-gi-22-1' },
  { hours: 2.8, type: 'comment-reply-mention', fromId: 'minh', threadId: 'mua-an-gi-2', contentId: 'mua-an-gi-2-6' },
  { hours: 3.4, type: 'livestream', fromId: 'bao', streamerId: 'bao', subscribeMode: 'anyone' },
  { hours: 4.3, type: 'comment-reaction', fromId: 'thao', threadId: 'vop-5-2', reactionType: 'LIKE', reactionsCount: 2 },
  { hours: 6.1, type: 'feed-reaction', fromId: 'vy', threadId: 'meo-moi', reactionType: 'HAHA', reactionsCount: 9 },
  { hours: 7.1, type: 'feed-reply', fromId: 'vy', threadId: 'meo-moi', contentId: 'meo-moi-4' },
  { hours: 7.6, type: 'feed-reply', fromId: 'hoa', threadId: 'meo-moi', contentId: 'meo-moi-3' },
  { hours: 7.9, type: 'follow', fromId: 'nhi' },
  { hours: 10, type: 'system-alert', fromId: SYSTEM_USER_ID, alertType: 'comment-invalid' },
  { hours: 12, type: 'feed-reaction', fromId: 'trang', threadId: 'hoi-an', reactionType: 'SHARE', reactionsCount: 3 },
  { hours: 15, type: 'feed-reaction', fromId: 'khanh', threadId: 'hoi-an', reactionType: 'WOW', reactionsCount: 13 },
  { hours: 18.8, type: 'feed-reply', fromId: 'yen', threadId: 'hoi-an', contentId: 'hoi-an-3' },
  { hours: 19.4, type: 'feed-reply', fromId: 'minh', threadId: 'hoi-an', contentId: 'hoi-an-2' },
  { hours: 21, type: 'feed-mention', fromId: 'duc', threadId: 'vop-14' },
  { hours: 22.5, type: 'comment-reaction', fromId: 'minh', threadId: 'vop-16-1', reactionType: 'HAHA' },
  { hours: 23, type: 'system-alert', fromId: SYSTEM_USER_ID, shortMessage: 'đã làm mới quy định đăng bài.' },
  { hours: 27.5, type: 'feed-reply', fromId: 'thao', threadId: 'chay-5km', contentId: 'chay-5km-2' },
  { hours: 27.8, type: 'feed-reaction', fromId: 'minh', threadId: 'chay-5km', reactionType: 'LIKE', reactionsCount: 14 },
  { hours: 30, type: 'follow', fromId: 'yen' },
  { hours: 36, type: 'feed-reaction', fromId: 'phuong', threadId: 'sach-cu', reactionType: 'SHARE' },
  { hours: 39.2, type: 'feed-reply', fromId: 'nam', threadId: 'sach-cu', contentId: 'sach-cu-2' },
  { hours: 51.6, type: 'comment-mention', fromId: 'linh', threadId: 'vop-31', contentId: 'vop-31-3' },
  { hours: 55.5, type: 'feed-reply', fromId: 'tuan', threadId: 'banh-mi', contentId: 'banh-mi-2' },
  { hours: 55.9, type: 'feed-reaction', fromId: 'bao', threadId: 'banh-mi', reactionType: 'LOVE', reactionsCount: 11 },
  { hours: 65, type: 'feed-mention', fromId: 'minh', threadId: 'vop-40' },
];

export function seedNotifications(data: Data, now: number): void {
  NOTIFICATIONS.forEach(({ hours, ...seed }, index) => {
    // Fractions are fine: 0.9 hours are 54 minutes.
    const createdTime = now - hours * TIME_HOUR;
    // The newest row becomes `thong-bao-1`, so a row inserted at the top shifts the ids of the
    // rest.
    const id = `thong-bao-${index + 1}`;
    // The place of the spread matters: `fromId` comes before it and is just a default, while a row
    // can't override the fields after it. Rows under five hours are unread, which makes seven of
    // them, from 0.9 to 4.3. `seedPeople` uses the same five hours for `notificationsSeen`, so the
    // two values have to change together. A stream counts as started at the time of its
    // notification.
    data.notifications.set(id, {
      fromId: SYSTEM_USER_ID,
      ...seed,
      id,
      receiverId: 'lan',
      streamStartedTime: seed.streamerId ? createdTime : undefined,
      unread: hours < 5,
      createdTime,
    });
  });
}
