import { maxBy } from 'es-toolkit';
import type { ChatMessage, MessageIndexEntry } from 'zelto-app-base/model/records';
import { changeThread, createRow, type Draft, getThread, hasUnsent, moveRows, shownBy, sortLists, threadsOf } from './threads';

/** Returns whether there was a row to remove. */
export function removeFromThread(draft: Draft, threadId: string, messageId: string): boolean {
  const { messageIds } = getThread(draft, threadId);
  const left = messageIds.filter(({ id }) => id !== messageId);
  if (left.length === messageIds.length) return false;
  changeThread(draft, threadId, { messageIds: left });
  return true;
}

/** The newest message in a list. If that message has replies, returns its newest reply. */
function findLastMessage({ threads }: Draft, threadId: string): string | undefined {
  // the first row, unless the list isn't sorted yet
  const newest = maxBy(threads.get(threadId)?.messageIds ?? [], ({ time }) => time);
  const newestReply = newest?.type === 'thread' ? threads.get(newest.id)?.messageIds[0] : undefined;
  return (newestReply ?? newest)?.id;
}

/** When a message loses its last reply, its "thread" row is replaced by a normal row, unless it has one already. */
function closeThread(draft: Draft, rootId: string, listId: string): void {
  const { messageIds } = getThread(draft, listId);
  const isThread = ({ id, type }: MessageIndexEntry) => id === rootId && type === 'thread';
  if (!messageIds.some(isThread)) return;
  const others = messageIds.filter((row) => !isThread(row));
  const hasRow = others.some(({ id }) => id === rootId);
  changeThread(draft, listId, { messageIds: hasRow ? others : [...others, createRow(draft, rootId, 'message')] });
  sortLists(draft, listId);
}

/** Updates the thread after a reply was removed. */
function uncountReply(draft: Draft, { conversationId, topicId }: ChatMessage, rootId: string): void {
  const messageCount = Math.max(0, getThread(draft, rootId).messageCount - 1);
  changeThread(draft, rootId, { messageCount });
  if (messageCount || getThread(draft, rootId).messageIds.length) return;
  for (const listId of [conversationId, topicId]) if (listId) closeThread(draft, rootId, listId);
}

/** Removes the row of a message from one of its threads. */
export function leaveThread(draft: Draft, message: ChatMessage, threadId: string): void {
  const isRemoved = removeFromThread(draft, threadId, message.id);
  if (isRemoved && threadId === message.repliedThreadId) uncountReply(draft, message, threadId);
}

/** Removes a message and all its rows. */
export function deleteMessage(draft: Draft, id: string): void {
  const message = draft.messages.get(id);
  if (!message) return;
  const { conversationId, topicId } = message;
  draft.messages.delete(id);
  moveRows(draft, message);
  for (const threadId of threadsOf(message)) leaveThread(draft, message, threadId);
  for (const threadId of [conversationId, topicId]) {
    const isLast = threadId && draft.threads.get(threadId)?.lastMessageId === id;
    if (isLast) changeThread(draft, threadId, { lastMessageId: findLastMessage(draft, threadId) });
  }
}

/** Deletes the given messages from the store if no list shows them and they are not the last message of a thread. */
function forgetMessages(draft: Draft, ids: string[]): void {
  const needed = new Map<string, Set<string | undefined>>();
  function isNeeded(threadId: string, id: string): boolean {
    const { messageIds, lastMessageId } = getThread(draft, threadId);
    const known = needed.get(threadId) ?? new Set([lastMessageId, ...messageIds.map((row) => row.id)]);
    needed.set(threadId, known);
    return known.has(id);
  }
  for (const id of ids) {
    const message: Partial<ChatMessage> = draft.messages.get(id) ?? {};
    if (draft.threads.get(id)?.isMention) continue;
    if (!threadsOf(message).some((threadId) => isNeeded(threadId, id))) draft.messages.delete(id);
  }
}

/** Whether any list, or the list of mentions, shows the message together with its replies. */
const isListedWithReplies = (draft: Draft, id: string) =>
  getThread(draft, id).isMention ||
  threadsOf(draft.messages.get(id) ?? {}).some((threadId) =>
    getThread(draft, threadId).messageIds.some((row) => row.id === id && row.type === 'thread'),
  );

/** Keeps only the newest rows of a list and those with unsent messages. Returns whether any row was removed. */
export function trimThread(draft: Draft, threadId: string, count: number): boolean {
  const thread = draft.threads.get(threadId);
  if (!thread) return false;
  const messageIds = thread.messageIds.filter((row, index) => index < count || hasUnsent(draft, row));
  if (messageIds.length === thread.messageIds.length) return false;

  changeThread(draft, threadId, { messageIds, prevToken: undefined });
  const kept = new Set(messageIds.map(({ id }) => id));
  const dropped = thread.messageIds.filter(({ id }) => !kept.has(id));
  const forgotten = dropped.flatMap((row) => shownBy(draft, row));
  for (const { id, type } of dropped) {
    if (type !== 'thread' || isListedWithReplies(draft, id)) continue;
    draft.threads.delete(id);
    // without its replies here, the message's rows in other lists are sorted by its own time again
    moveRows(draft, draft.messages.get(id));
  }
  forgetMessages(draft, forgotten);
  return true;
}
