/*
 * Checks which delivery status a message shows to its author and to others, and how the reader
 * count behind it is derived.
 */
import type { ChatMessage } from 'zelto-app-base/model/records';
import { expect, it } from 'vitest';
import { countReaders, getMessageStatus } from './status';

// In the second row the single reader is the author, so a stored 'seen' falls back to 'sent'.
it.each<[message: Partial<ChatMessage>, own: string | null, others: string | null]>([
  [{ status: 'sending' }, 'sending', null],
  [{ status: 'seen', memberSeenCount: 1 }, 'sent', null],
  [{ status: 'sent', totalPendingMemberSeen: 2 }, 'delivered', 'delivered'],
  [{ status: 'sent', totalPendingMemberSeen: 2, memberSeenCount: 2 }, 'seen', 'seen'],
  [{}, null, null],
])('%o is %s to its author, and %s to others', (message, own, others) => {
  expect([getMessageStatus(message), getMessageStatus(message, false)]).toEqual([own, others]);
});

it('does not count the author among the readers', () => {
  // A missing count defaults to 0, and the result is clamped so that 0 - 1 doesn't become
  // negative.
  expect([undefined, 1, 3].map((memberSeenCount) => countReaders({ memberSeenCount }))).toEqual([0, 0, 2]);
});
