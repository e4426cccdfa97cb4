import { omit } from 'es-toolkit';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a conversation.

/** Accepting, ignoring and muting. */
export const settingChanges = new OwnChanges();
export const removals = new OwnChanges();

/** To be called before a load: gives what brings the loaded records in line with what the user has done since. */
export function beginLoad(): (records: ConversationWire[]) => ConversationWire[] {
  const begin = nextMoment();
  return (records) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => (settingChanges.isUnknownAt(begin, record.id) ? omit(record, ['settings']) : record));
}
