import {
  MESSAGE_STATUS_DELIVERED,
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_REVOKE,
  MESSAGE_STATUS_SEEN,
  MESSAGE_STATUS_SENDING,
  MESSAGE_STATUS_SENT,
  type MessageStatus,
} from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';

const UNSHARED: readonly unknown[] = [MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING];

/** Whether the others in the conversation have a message: only then can it be moved there, and others to it. */
export const isShared = (status: MessageStatus | null | undefined) => !UNSHARED.includes(status);

type Receipts = Pick<ChatMessage, 'status' | 'memberSeenCount' | 'totalPendingMemberSeen'>;

/** Without its writer, who counts among those who have seen it. */
export const countReaders = ({ memberSeenCount = 0 }: Receipts) => Math.max(0, memberSeenCount - 1);

/** How far a message has come. */
export function getMessageStatus(message: Receipts | null | undefined, own = true): MessageStatus | null {
  if (!message) return null;
  const { status, totalPendingMemberSeen = 0 } = message;
  if (countReaders(message)) return MESSAGE_STATUS_SEEN;
  if (totalPendingMemberSeen > 1) return MESSAGE_STATUS_DELIVERED;
  if (!own) return null;
  return status === MESSAGE_STATUS_SEEN ? MESSAGE_STATUS_SENT : (status ?? null);
}
