import { omit } from 'es-toolkit';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a message, or others have done according to a push.

/** Also bringing it back. */
export const deletions = new OwnChanges();
export const reactions = new OwnChanges();
/** Others have seen it. */
export const receipts = new OwnChanges();

/** A push tells how it is now. What was asked for before may arrive later, and know less. */
export const noteNews = (changes: OwnChanges, id: string) => void changes.follow(id, Promise.resolve());

/** The fields that a copy asked for earlier may have wrong. */
const findOutdated = (id: string, begin: number): (keyof ChatMessageWire)[] => [
  ...(deletions.isUnknownAt(begin, id) ? (['status', 'revokedBy'] as const) : []),
  ...(reactions.isUnknownAt(begin, id) ? (['reactions', 'interact', 'lastReactUserId'] as const) : []),
  ...(receipts.isUnknownAt(begin, id) ? (['status', 'memberSeenCount', 'totalPendingMemberSeen'] as const) : []),
];

/** To be called before a load: gives what brings a loaded message in line with what has happened to it since. */
export function beginMessageLoad(): (message: ChatMessageWire) => ChatMessageWire {
  const begin = nextMoment();
  return (message) => {
    const outdated = findOutdated(message.id, begin);
    return outdated.length ? (omit(message, outdated) as ChatMessageWire) : message;
  };
}
