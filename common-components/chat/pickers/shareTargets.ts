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

/** Where something can be shared. */
export type ShareTarget =
  | { type: 'conversation' | 'room'; data: ConversationInfo }
  | { type: 'contact'; data: Contact };

/** Targets are in the order in which they were chosen. */
export type SharePickerResult = { facebook: true } | { zelto: true } | { selections: readonly ShareTarget[] };

/** The sections that begin with a few entries. */
export type LongSection = 'conversation' | 'room';

/** Stands for the entries that don't show yet. */
interface ViewMore {
  type: 'type-view-more';
  data: { id: LongSection };
}

export type ShareEntry = ShareTarget | ViewMore;

export interface ShareSection extends ListSection<ShareEntry> {
  key: ShareTarget['type'];
  title: string;
}

export type ConversationTest = (conversation: ConversationInfo) => boolean;

interface ShareSource {
  conversations: Map<string, ConversationInfo> | null;
  contacts: Map<string, Contact> | null;
  messages: Map<string, ChatMessage>;
  threads: Map<string, MessageThread>;
  userId: string | null;
  /** Whether a conversation that is no room is listed; all are without it. */
  shouldAcceptRecentConversation?: ConversationTest;
  shouldAcceptRoom?: ConversationTest;
  /** The long sections that show whole. */
  expanded: readonly LongSection[];
}

const SHORT_LENGTH = 5;

/** A room may have the id of a person. */
export const keyOfTarget = ({ type, data }: ShareTarget) => `${type}/${data.id}`;

/** Conversations and rooms, the latest first, and the people without a conversation that shows, those who are there first. */
export function listShareTargets(source: ShareSource): ShareSection[] {
  const { conversations, contacts, messages, threads, userId, expanded } = source;
  const { shouldAcceptRecentConversation: isListed = () => true, shouldAcceptRoom: isRoomListed = () => true } = source;
  if (!conversations) return [];
  const recent: ConversationInfo[] = [];
  const rooms: ConversationInfo[] = [];
  const partnerIds = new Set<string | undefined>();
  for (const conversation of conversations.values()) {
    const { conversationType, members } = conversation;
    if (isRooms(conversationType)) {
      if (isValidConversation(conversation) && isRoomListed(conversation)) rooms.push(conversation);
    } else if (isInAcceptedList(conversation) && isListed(conversation)) {
      recent.push(conversation);
      if (conversationType === CONVERSATION_TYPE_PM) partnerIds.add(members.keySeq().find((id) => id !== userId));
    }
  }

  function toSection(type: LongSection, title: string, listed: ConversationInfo[]): ShareSection {
    const timeOf = (conversation: ConversationInfo) =>
      getActivityTime(conversation, getLastMessage(threads.get(conversation.id), messages));
    const targets = orderBy(listed, [timeOf], ['desc']).map((data): ShareEntry => ({ type, data }));
    const isCut = targets.length > SHORT_LENGTH && !expanded.includes(type);
    const data = isCut ? [...targets.slice(0, SHORT_LENGTH), { type: 'type-view-more', data: { id: type } } as const] : targets;
    return { key: type, title, data };
  }

  const people = Array.from(contacts?.values() ?? []).filter(({ id, isChatContact }) => isChatContact && !partnerIds.has(id));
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
  return sections.filter(({ data }) => data.length);
}
