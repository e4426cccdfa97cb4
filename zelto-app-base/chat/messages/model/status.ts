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

/** Begins the ids that this device gives to messages until the service assigns one. */
export const LOCAL_PREFIX = 'message-';

export const isLocalMessageId = (id: string) => id.startsWith(LOCAL_PREFIX);

const UNSHARED: readonly unknown[] = [MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING];

/**
 * Whether the others in the conversation have received the message. Only then can it be moved, or others be moved to
 * it.
 */
export const isShared = (status: MessageStatus | null | undefined) => !UNSHARED.includes(status);

type Receipts = Pick<ChatMessage, 'status' | 'memberSeenCount' | 'totalPendingMemberSeen'>;

/** Excludes the author, who is included in the number of members who have seen it. */
export const countReaders = ({ memberSeenCount = 0 }: Receipts) => Math.max(0, memberSeenCount - 1);

/** The delivery status to show for a message. */
export function getMessageStatus(message: Receipts | null | undefined, own = true): MessageStatus | null {
  if (!message) return null;
  const { status, totalPendingMemberSeen = 0 } = message;
  if (countReaders(message)) return MESSAGE_STATUS_SEEN;
  if (totalPendingMemberSeen > 1) return MESSAGE_STATUS_DELIVERED;
  if (!own) return null;
  return status === MESSAGE_STATUS_SEEN ? MESSAGE_STATUS_SENT : (status ?? null);
}
