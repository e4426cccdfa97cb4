/*
 * Builds the sections of a picker for sharing: recent conversations, rooms and contacts. One pass
 * over the conversations sorts them into the first two groups and notes the partners of listed
 * private ones. The contacts are then reduced by those partners, so that pass has to finish first.
 * The long sections are ordered by activity before they are cut, and sections without entries are
 * dropped at the end.
 */
import { orderBy } from 'es-toolkit';
import type { Map } from 'immutable';
import type { ListSection } from 'platform/lists';
import { isInAcceptedList, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { getActivityTime } from 'zelto-app-base/chat/list/model/listing';
import { CONVERSATION_TYPE_PM, STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { getContactStatus, getLastMessage, getLastOnlineTimeInMs, isValidConversation } from 'zelto-app-base/model/names';
import type { ChatMessage, ConversationInfo, MessageThread } from 'zelto-app-base/model/records';
import type { Contact } from 'zelto-app-base/people/state';
import { commonLabels } from 'zelto-app-base/strings/common';

/** A place to share something. */
export type ShareTarget = { type: 'conversation' | 'room'; data: ConversationInfo } | { type: 'contact'; data: Contact };

/** `selections` are in the order they were selected. */
export type SharePickerResult = { facebook: true } | { zelto: true } | { selections: readonly ShareTarget[] };

/** Sections that first show only a few entries. */
export type LongSection = 'conversation' | 'room';

/** Row that reveals the hidden entries. */
interface ViewMore {
  /**
   * This type tells the row apart from targets, which have the types of real entries.
   */
  type: 'type-view-more';
  data: { id: LongSection };
}

export type ShareEntry = ShareTarget | ViewMore;

export interface ShareSection extends ListSection<ShareEntry> {
  key: ShareTarget['type'];
  title: string;
}

export type ConversationTest = (conversation: ConversationInfo) => boolean;

/**
 * Without conversations there are no sections at all, while missing contacts merely leave out the
 * people.
 */
interface ShareSource {
  conversations: Map<string, ConversationInfo> | null;
  contacts: Map<string, Contact> | null;
  messages: Map<string, ChatMessage>;
  threads: Map<string, MessageThread>;
  userId: string | null;
  /** Filter for conversations other than rooms; by default all are listed. */
  shouldAcceptRecentConversation?: ConversationTest;
  /**
   * Applied to rooms that are attended and valid.
   */
  shouldAcceptRoom?: ConversationTest;
  /** The long sections that are fully shown. */
  expanded: readonly LongSection[];
}

/**
 * A section of exactly five entries is shown whole; one of six becomes five entries and the row
 * that reveals the rest.
 */
const SHORT_LENGTH = 5;

/** Includes the type, because a room may have the same id as a person. */
export const keyOfTarget = ({ type, data }: ShareTarget) => `${type}/${data.id}`;

/**
 * Sections with the latest conversations and rooms, and with people who have no listed conversation, online ones first.
 */
export function listShareTargets(source: ShareSource): ShareSection[] {
  const { conversations, contacts, messages, threads, userId, expanded } = source;
  const { shouldAcceptRecentConversation: isListed = () => true, shouldAcceptRoom: isRoomListed = () => true } = source;
  if (!conversations) return [];
  const recent: ConversationInfo[] = [];
  const rooms: ConversationInfo[] = [];
  // May hold undefined, when a conversation has no member besides the user; that matches no
  // contact.
  const partnerIds = new Set<string | undefined>();
  for (const conversation of conversations.values()) {
    const { conversationType, members, attending } = conversation;
    // A room that fails the checks below is skipped and doesn't end up among the recent
    // conversations.
    if (isRooms(conversationType)) {
      if (attending && isValidConversation(conversation) && isRoomListed(conversation)) rooms.push(conversation);
    } else if (isInAcceptedList(conversation) && isListed(conversation)) {
      recent.push(conversation);
      // The partner is the first member who isn't the user. Adding it here, after both checks and
      // before any cutting, keeps a person out of the contacts even while the conversation is
      // hidden, but keeps people whose conversation was filtered out.
      if (conversationType === CONVERSATION_TYPE_PM) partnerIds.add(members.keySeq().find((id) => id !== userId));
    }
  }

  function toSection(type: LongSection, title: string, listed: ConversationInfo[]): ShareSection {
    // The thread is found by the conversation's id, so a new last message can raise a conversation
    // whose own update time is old.
    const timeOf = (conversation: ConversationInfo) =>
      getActivityTime(conversation, getLastMessage(threads.get(conversation.id), messages));
    const targets = orderBy(listed, [timeOf], ['desc']).map((data): ShareEntry => ({ type, data }));
    // Cutting follows the sorting, so the five entries that stay are the latest.
    const isCut = targets.length > SHORT_LENGTH && !expanded.includes(type);
    const data = isCut ? [...targets.slice(0, SHORT_LENGTH), { type: 'type-view-more', data: { id: type } } as const] : targets;
    return { key: type, title, data };
  }

  const people = Array.from(contacts?.values() ?? []).filter(({ id, isChatContact }) => isChatContact && !partnerIds.has(id));
  // In descending order true precedes false, so this puts online people before the others; the
  // last online time decides within each group.
  const isThere = (contact: Contact) => getContactStatus(contact) === STATUS_ONLINE;
  const sections: ShareSection[] = [
    toSection('conversation', commonLabels.recentConversations, recent),
    toSection('room', commonLabels.chatRoom, rooms),
    {
      key: 'contact',
      title: commonLabels.contacts,
      data: orderBy(people, [isThere, getLastOnlineTimeInMs], ['desc', 'desc']).map((data) => ({ type: 'contact', data })),
    },
  ];
  // The position of a section varies with the empty ones, so identify it by its key.
  return sections.filter(({ data }) => data.length);
}
