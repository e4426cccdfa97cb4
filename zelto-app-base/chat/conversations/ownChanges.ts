import { omit } from 'es-toolkit';
import { beginMessageLoad, ToldChanges } from 'zelto-app-base/chat/messages/ownChanges';
import { MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type { ChatMessageWire, ConversationWire } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a conversation.

/** Accepting, ignoring and muting. */
export const settingChanges = new OwnChanges();
export const removals = new OwnChanges();
/** Joining and leaving a room. */
export const memberships = new OwnChanges();
/** Looking at its newest message, here or on another device, and getting another one. */
export const views = new ToldChanges();

/** The fields that a record asked for earlier may have wrong. */
const findOutdated = (id: string, begin: number): (keyof ConversationWire)[] => [
  ...(settingChanges.isUnknownAt(begin, id) ? (['settings'] as const) : []),
  ...(memberships.isUnknownAt(begin, id) ? (['attending'] as const) : []),
  ...(views.isUnknownAt(begin, id) ? (['unseenCount'] as const) : []),
];

/** It has got as far as the service, at least. */
const asSent = (message: ChatMessageWire): ChatMessageWire => ({ ...message, status: message.status || MESSAGE_STATUS_SENT });

/** To be called before a load: gives what brings the loaded records in line with what the user has done since. */
export function beginLoad(): (records: ConversationWire[]) => ConversationWire[] {
  const begin = nextMoment();
  const bringUpToDate = beginMessageLoad();
  const read = (message?: ChatMessageWire) => message && bringUpToDate(asSent(message));
  return (records) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => ({
        ...(omit(record, findOutdated(record.id, begin)) as ConversationWire),
        lastMessage: read(record.lastMessage),
        originalMessage: read(record.originalMessage),
      }));
}
