import { omit } from 'es-toolkit';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a conversation.

/** Accepting, ignoring and muting. */
export const settingChanges = new OwnChanges();
export const removals = new OwnChanges();
/** Joining and leaving a room. */
export const memberships = new OwnChanges();
/** Looking at its newest message. */
export const views = new OwnChanges();

/** The fields that a record asked for earlier may have wrong. */
const findOutdated = (id: string, begin: number): (keyof ConversationWire)[] => [
  ...(settingChanges.isUnknownAt(begin, id) ? (['settings'] as const) : []),
  ...(memberships.isUnknownAt(begin, id) ? (['attending'] as const) : []),
  ...(views.isUnknownAt(begin, id) ? (['unseenCount'] as const) : []),
];

/** To be called before a load: gives what brings the loaded records in line with what the user has done since. */
export function beginLoad(): (records: ConversationWire[]) => ConversationWire[] {
  const begin = nextMoment();
  return (records) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => {
        const outdated = findOutdated(record.id, begin);
        return outdated.length ? (omit(record, outdated) as ConversationWire) : record;
      });
}
