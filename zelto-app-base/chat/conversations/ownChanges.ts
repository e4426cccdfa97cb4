import { beginMessageLoad } from 'zelto-app-base/chat/messages/ownChanges';
import { MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type {
  ChatMessageWire,
  ChatTopicWire,
  ConversationMemberWire,
  ConversationWire,
} from 'zelto-app-base/model/records';
import { LatestFields, ListChanges } from 'zelto-app-base/service-client/answers';
import { nextMoment, OwnChanges, ToldChanges } from 'zelto-app-base/service-client/ownChanges';

// Recent changes to conversations: those made by the user, and those by others that a push reported. Used to correct
// responses that were requested before the change.

/** Accepting, ignoring and muting. */
export const settingChanges = new OwnChanges();
/** Deleting a conversation or being removed from it. */
export const removals = new ToldChanges();
/** Joining and leaving a room. */
export const memberships = new OwnChanges();
/** Seeing the newest message, on any device, and receiving a new one. */
export const views = new ToldChanges();

export const memberChanges = new ListChanges<ConversationMemberWire>();
export const topicRemovals = new ToldChanges();
const fields = new LatestFields<ConversationWire>();
const topicFields = new LatestFields<ChatTopicWire>();

/** These fields may be outdated in a record that was requested earlier. Undefined fields change nothing. */
const withoutOutdated = (id: string, begin: number): Partial<ConversationWire> => ({
  ...(settingChanges.isUnknownAt(begin, id) && { settings: undefined }),
  ...(memberships.isUnknownAt(begin, id) && { attending: undefined }),
  ...(views.isUnknownAt(begin, id) && { unseenCount: undefined }),
});

/** A message from the service has been sent at least. */
const asSent = (message: ChatMessageWire): ChatMessageWire => ({ ...message, status: message.status || MESSAGE_STATUS_SENT });

/** Call this before a request. The returned function corrects the topics in the response by changes made since then. */
export function beginTopicCall(begin = nextMoment()): (topics: ChatTopicWire[]) => ChatTopicWire[] {
  return (topics) =>
    topics.filter(({ id }) => !topicRemovals.isUnknownAt(begin, id)).map((topic) => topicFields.keep(topic, begin));
}

/** Removes members who left since the request, and adds those who joined. */
function updateMembers({ id, members, noMembers }: ConversationWire, begin: number): Partial<ConversationWire> {
  const current = members && memberChanges.bringUpToDate(id, members, begin);
  if (!members || !current || current === members) return {};
  return { members: current, ...(noMembers !== undefined && { noMembers: noMembers + current.length - members.length }) };
}

/**
 * Call this before a request. The returned function corrects the records in the response by changes made since then.
 */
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
