import type { Map } from 'immutable';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatMessageWire, MessageIndexEntry, MessageThread } from 'zelto-app-base/model/records';

/** What is known of messages, while an action changes it: everything here is changed in place. */
export class Draft {
  /** Messages whose rows may belong elsewhere now, and the lists that may have such rows. */
  readonly moved = new Set<string>();
  readonly lists = new Set<string>();
  /** The lists to sort in the end. */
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

/** What the place of a message with replies depends on. */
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

/** The threads that a message may have a row in. */
export const threadsOf = ({ conversationId, topicId, repliedThreadId }: Partial<ChatMessageWire>): string[] =>
  [conversationId, topicId, repliedThreadId].filter((id) => id) as string[];

/** Only this device has it. */
export const isUnsent = (message: ChatMessage | undefined) =>
  message?.status === MESSAGE_STATUS_SENDING || message?.status === MESSAGE_STATUS_FAIL;

/** For this long a last reply is recent. */
const RECENT = 5 * TIME_MIN;

/** How many replies show below a message: those wished for (-1: all), unless nobody has said or more are unseen. */
export function getVisibleCount(draft: Draft, thread: MessageThread, wished: number, unseenCount: number): number {
  if (wished < 0 || (wished > 0 && unseenCount <= wished)) return thread.visibleCount;
  const isRecent = Date.now() - getTime(draft, thread.lastMessageId) <= RECENT;
  return Math.max(unseenCount, isRecent ? 4 : 2);
}

/** Tells the rows of a list apart. */
export const getEntryKey = ({ id, type }: MessageIndexEntry): string => (type === 'thread' ? `thread:${id}` : id);

/** A message with its replies stands where the newest reply puts it that the user follows. */
function getSortTime(draft: Draft, id: string, type: MessageIndexEntry['type']): number {
  const thread = type === 'thread' ? draft.threads.get(id) : undefined;
  if (!thread) return getTime(draft, id);
  const lastReplyTime = getTime(draft, thread.lastMessageId);
  const isLed = thread.following && thread.lastMessageId && lastReplyTime >= thread._startFollowTime;
  return isLed ? lastReplyTime : thread._sortTimeMs || getTime(draft, id);
}

export function createRow(draft: Draft, id: string, type: MessageIndexEntry['type']): MessageIndexEntry {
  return { id, type, time: getSortTime(draft, id, type) };
}

/** Has the rows of a message looked at again, and those of the message that it answers. */
export function moveRows({ messages, moved, lists }: Draft, message: ChatMessage | undefined): void {
  if (!message) return;
  moved.add(message.id);
  for (const id of threadsOf(message)) lists.add(id);
  if (!message.repliedThreadId) return;
  moved.add(message.repliedThreadId);
  for (const id of threadsOf(messages.get(message.repliedThreadId) ?? {})) lists.add(id);
}

/** Has lists sorted once the action has done all else. */
export function sortLists({ lists, unsorted }: Draft, ...ids: (string | undefined)[]): void {
  for (const id of ids) {
    if (!id) continue;
    lists.add(id);
    unsorted.add(id);
  }
}

/** Most lists are: a new message needs no more than a look. */
const isSorted = (rows: readonly MessageIndexEntry[]) =>
  rows.every(({ time }, index) => index === 0 || time <= rows[index - 1]!.time);

/** A message needs no row of its own right beside the one with its replies. */
const isDoubled = ({ id, type }: MessageIndexEntry, index: number, rows: readonly MessageIndexEntry[]) =>
  type === 'message' && (rows[index - 1]?.id === id || rows[index + 1]?.id === id);

/** Brings up to date what an action has moved. Lists are sorted newest first; rows of one time keep their order. */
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
