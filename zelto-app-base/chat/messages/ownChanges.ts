import { omit } from 'es-toolkit';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a message, or others have done according to a push.

/** Of which pushes tell too. */
export class ToldChanges extends OwnChanges {
  /** A push has told how it is now. What was asked for before may arrive later, and know less. */
  note(id: string): void {
    this.answered.set(id, nextMoment());
  }
}

/** Also bringing it back. */
export const deletions = new ToldChanges();
export const reactions = new ToldChanges();
/** Others have seen it. */
export const receipts = new ToldChanges();

/** The fields that a copy asked for earlier may have wrong. */
const findOutdated = (id: string, begin: number): (keyof ChatMessageWire)[] => [
  ...(deletions.isUnknownAt(begin, id) ? (['status', 'revokedBy'] as const) : []),
  ...(reactions.isUnknownAt(begin, id) ? (['reactions', 'interact', 'lastReactUserId'] as const) : []),
  ...(receipts.isUnknownAt(begin, id) ? (['status', 'revokedBy', 'memberSeenCount', 'totalPendingMemberSeen'] as const) : []),
];

/**
 * To be called before a load: gives what brings a loaded message in line with what has happened to it since. The service
 * doesn't mention that nobody has deleted a message, or brought it back.
 */
export function beginMessageLoad(): (message: ChatMessageWire) => ChatMessageWire {
  const begin = nextMoment();
  return (message) => {
    const whole = { ...message, revokedBy: message.revokedBy ?? null };
    const outdated = findOutdated(message.id, begin);
    return outdated.length ? (omit(whole, outdated) as ChatMessageWire) : whole;
  };
}
