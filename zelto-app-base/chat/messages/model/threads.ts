import type { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING } from 'zelto-app-base/model/messages';
import type { ChatMessage, MessageIndexEntry, MessageThread } from 'zelto-app-base/model/records';
import type { ThreadPlace } from './place';

/** Mutable copy of the message state that an action works on. Everything here is changed in place. */
export class Draft {
  /** Messages whose rows may have to move, and the lists that may contain these rows. */
  readonly moved = new Set<string>();
  readonly lists = new Set<string>();
  /** The lists to sort at the end. */
  readonly unsorted = new Set<string>();

  constructor(
    readonly messages: Map<string, ChatMessage>,
    readonly threads: Map<string, MessageThread>,
  ) {}
}

type Id = string | null | undefined;

const NEW_THREAD: Omit<MessageThread, 'id'> = {
  messageIds: [],
  unseenCount: 0,
  messageCount: 0,
  latestSeenMessageTime: 0,
  _upperTime: 0,
  _refreshedTime: 0,
  visibleCount: 0,
  following: false,
  _startFollowTime: 0,
  _sortTimeMs: 0,
};

export const getThread = ({ threads }: Draft, id: string): MessageThread => threads.get(id) ?? { ...NEW_THREAD, id };

/** The fields that determine where a message with replies is sorted. */
const PLACING = new Set(['lastMessageId', 'following', '_startFollowTime', '_sortTimeMs']);

export function changeThread(draft: Draft, id: string, changes: Partial<MessageThread>): void {
  const held = draft.threads.get(id);
  const thread = held ?? getThread(draft, id);
  let isChanged = !held;
  let isPlaced = false;
  for (const name in changes) {
    if (changes[name as keyof MessageThread] === thread[name as keyof MessageThread]) continue;
    isChanged = true;
    isPlaced ||= PLACING.has(name);
  }
  if (isChanged) draft.threads.set(id, { ...thread, ...changes });
  if (isPlaced) moveRows(draft, draft.messages.get(id));
}

export const getTime = ({ messages }: Draft, id: Id): number => (id && messages.get(id)?.createdTimeMs) || 0;

type Places = { [Name in keyof ThreadPlace]: Id };

/** The ids of all threads that may contain the message. */
export const threadsOf = ({ conversationId, topicId, repliedThreadId }: Places): string[] =>
  [conversationId, topicId, repliedThreadId].filter((id) => id) as string[];

/** Whether the message exists only on this device. */
export const isUnsent = (message: ChatMessage | undefined) =>
  message?.status === MESSAGE_STATUS_SENDING || message?.status === MESSAGE_STATUS_FAIL;

type Stored = Pick<Draft, 'messages' | 'threads'>;

/** The messages that a row shows. */
export const shownBy = ({ threads }: Pick<Draft, 'threads'>, { id, type }: MessageIndexEntry): string[] =>
  type === 'thread' ? [id, ...(threads.get(id)?.messageIds.map((reply) => reply.id) ?? [])] : [id];

/** Whether a row shows any message that exists only on this device. */
export const hasUnsent = (stored: Stored, row: MessageIndexEntry) =>
  shownBy(stored, row).some((id) => isUnsent(stored.messages.get(id)));

/** How long the last reply counts as recent. */
const RECENT = 5 * TIME_MIN;

/**
 * How many replies show below a message. The requested number (-1 for all) is used unless it is 0 or smaller than the
 * number of unseen replies.
 */
export function getVisibleCount(draft: Draft, thread: MessageThread, wished: number, unseenCount: number): number {
  if (wished < 0 || (wished > 0 && unseenCount <= wished)) return thread.visibleCount;
  const isRecent = currentTime() - getTime(draft, thread.lastMessageId) <= RECENT;
  return Math.max(unseenCount, isRecent ? 4 : 2);
}

/** Identifies a row within its list. */
export const getEntryKey = ({ id, type }: MessageIndexEntry): string => (type === 'thread' ? `thread:${id}` : id);

/** A message with replies is sorted by its newest reply if the user follows the thread. */
function getSortTime(draft: Draft, id: string, type: MessageIndexEntry['type']): number {
  const thread = type === 'thread' ? draft.threads.get(id) : undefined;
  if (!thread) return getTime(draft, id);
  const lastReplyTime = getTime(draft, thread.lastMessageId);
  const hasFollowedReply = thread.following && thread.lastMessageId && lastReplyTime >= thread._startFollowTime;
  return hasFollowedReply ? lastReplyTime : thread._sortTimeMs || getTime(draft, id);
}

export function createRow(draft: Draft, id: string, type: MessageIndexEntry['type']): MessageIndexEntry {
  return { id, type, time: getSortTime(draft, id, type) };
}

/** Marks the rows of a message, and of the message it replies to, for an update by `settleRows`. */
export function moveRows({ messages, moved, lists }: Draft, message: ChatMessage | undefined): void {
  if (!message) return;
  moved.add(message.id);
  for (const id of threadsOf(message)) lists.add(id);
  if (!message.repliedThreadId) return;
  moved.add(message.repliedThreadId);
  for (const id of threadsOf(messages.get(message.repliedThreadId) ?? {})) lists.add(id);
}

/** Marks lists to be sorted after the action. */
export function sortLists({ lists, unsorted }: Draft, ...ids: (string | undefined)[]): void {
  for (const id of ids) {
    if (!id) continue;
    lists.add(id);
    unsorted.add(id);
  }
}

/** Most lists are already sorted, so checking is cheaper than sorting. */
const isSorted = (rows: readonly MessageIndexEntry[]) =>
  rows.every(({ time }, index) => index === 0 || time <= rows[index - 1]!.time);

/** Hides a message's own row directly beside its "thread" row, which shows the message too. */
const isDoubled = ({ id, type }: MessageIndexEntry, index: number, rows: readonly MessageIndexEntry[]) =>
  type === 'message' && (rows[index - 1]?.id === id || rows[index + 1]?.id === id);

/** Updates the rows marked by an action. Lists are sorted newest first; rows with equal times keep their order. */
export function settleRows(draft: Draft): void {
  for (const listId of draft.lists) {
    const { messageIds } = getThread(draft, listId);
    let rows = messageIds;
    if (rows.some(({ id }) => draft.moved.has(id))) {
      rows = rows.map((row) => {
        const time = draft.moved.has(row.id) ? getSortTime(draft, row.id, row.type) : row.time;
        return time === row.time ? row : { ...row, time };
      });
    }
    if (draft.unsorted.has(listId) && !isSorted(rows)) rows = rows.toSorted((one, other) => other.time - one.time);
    if (rows.some(isDoubled)) rows = rows.filter((row, index) => !isDoubled(row, index, rows));
    const isChanged = rows.length !== messageIds.length || rows.some((row, index) => row !== messageIds[index]);
    if (isChanged) changeThread(draft, listId, { messageIds: rows });
  }
}
