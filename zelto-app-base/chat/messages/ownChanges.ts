import { omit } from 'es-toolkit';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// Recent changes to messages: those made by the user, and those by others that a push reported. Used to correct
// responses that were requested before the change.

/** Changes that pushes report too. */
export class ToldChanges extends OwnChanges {
  /** Notes that a push reported the current state. Responses to earlier requests may be outdated. */
  note(id: string): void {
    this.answered.set(id, nextMoment());
  }

  /** Like `follow`, but if the answer is lost, a push that has reported the change counts as the answer. */
  confirm<Reply>(id: string, answer: Promise<Reply>): Promise<Reply | undefined> {
    const begin = nextMoment();
    const confirmed = answer.catch((failure: unknown) => {
      if ((this.answered.get(id) ?? 0) < begin) throw failure;
      return undefined;
    });
    return this.follow(id, confirmed);
  }
}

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
