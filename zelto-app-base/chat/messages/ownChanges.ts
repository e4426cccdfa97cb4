import { omit } from 'es-toolkit';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { nextMoment, ToldChanges } from 'zelto-app-base/service-client/ownChanges';

// Recent changes to messages: those made by the user, and those by others that a push reported. Used to correct
// responses that were requested before the change.

/** Deleting and restoring. */
export const deletions = new ToldChanges();
export const reactions = new ToldChanges();
/** Seen by other members. */
export const receipts = new ToldChanges();

/** Fields that may be outdated in a copy that was requested earlier. */
const findOutdated = (id: string, begin: number): (keyof ChatMessageWire)[] => [
  ...(deletions.isUnknownAt(begin, id) ? (['status', 'revokedBy'] as const) : []),
  ...(reactions.isUnknownAt(begin, id) ? (['reactions', 'interact', 'lastReactUserId'] as const) : []),
  ...(receipts.isUnknownAt(begin, id) ? (['status', 'revokedBy', 'memberSeenCount', 'totalPendingMemberSeen'] as const) : []),
];

/**
 * Call this before loading messages. The returned function removes fields from a loaded message that have changed
 * since. The service leaves out `revokedBy` for messages that are not deleted, so it is set to null.
 */
export function beginMessageLoad(): (message: ChatMessageWire) => ChatMessageWire {
  const begin = nextMoment();
  return (message) => {
    const whole = { ...message, revokedBy: message.revokedBy ?? null };
    const outdated = findOutdated(message.id, begin);
    return outdated.length ? (omit(whole, outdated) as ChatMessageWire) : whole;
  };
}
