import { beginMessageLoad, ToldChanges } from 'zelto-app-base/chat/messages/ownChanges';
import { MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type {
  ChatMessageWire,
  ChatTopicWire,
  ConversationMemberWire,
  ConversationWire,
} from 'zelto-app-base/model/records';
import { LatestFields, ListChanges } from 'zelto-app-base/service-client/answers';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a conversation, and what others do there according to a push.

/** Accepting, ignoring and muting. */
export const settingChanges = new OwnChanges();
/** Also being removed from it. */
export const removals = new ToldChanges();
/** Joining and leaving a room. */
export const memberships = new OwnChanges();
/** Looking at its newest message, here or on another device, and getting another one. */
export const views = new ToldChanges();

export const memberChanges = new ListChanges<ConversationMemberWire>();
export const topicRemovals = new ToldChanges();
const fields = new LatestFields<ConversationWire>();
const topicFields = new LatestFields<ChatTopicWire>();

/** A record asked for earlier may have these fields wrong: undefined ones change nothing. */
const withoutOutdated = (id: string, begin: number): Partial<ConversationWire> => ({
  ...(settingChanges.isUnknownAt(begin, id) && { settings: undefined }),
  ...(memberships.isUnknownAt(begin, id) && { attending: undefined }),
  ...(views.isUnknownAt(begin, id) && { unseenCount: undefined }),
});

/** It has got as far as the service, at least. */
const asSent = (message: ChatMessageWire): ChatMessageWire => ({ ...message, status: message.status || MESSAGE_STATUS_SENT });

/** To be called before a call: gives what brings the topics in its answer in line with what has happened since. */
export function beginTopicCall(begin = nextMoment()): (topics: ChatTopicWire[]) => ChatTopicWire[] {
  return (topics) =>
    topics.filter(({ id }) => !topicRemovals.isUnknownAt(begin, id)).map((topic) => topicFields.keep(topic, begin));
}

/** Without who has left since, and with who has joined. */
function updateMembers({ id, members, noMembers }: ConversationWire, begin: number): Partial<ConversationWire> {
  const current = members && memberChanges.bringUpToDate(id, members, begin);
  if (!members || !current || current === members) return {};
  return { members: current, ...(noMembers !== undefined && { noMembers: noMembers + current.length - members.length }) };
}

/** To be called before a call: gives what brings the records in its answer in line with what has happened since. */
export function beginLoad(): (records: ConversationWire[]) => ConversationWire[] {
  const begin = nextMoment();
  const bringTopicsUpToDate = beginTopicCall(begin);
  const bringUpToDate = beginMessageLoad();
  const read = (message?: ChatMessageWire) => message && bringUpToDate(asSent(message));
  return (records) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => ({
        ...fields.keep({ ...record, ...updateMembers(record, begin), ...withoutOutdated(record.id, begin) }, begin),
        ...(record.topics && { topics: bringTopicsUpToDate(record.topics) }),
        lastMessage: read(record.lastMessage),
        originalMessage: read(record.originalMessage),
      }));
}
