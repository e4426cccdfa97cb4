import type { ChatMessage, MessageIndexEntry } from 'zelto-app-base/model/records';
import { changeThread, type Draft, getThread, isUnsent, moveRows, threadsOf } from './threads';

export function removeFromThread(draft: Draft, threadId: string, messageId: string): void {
  const messageIds = draft.threads.get(threadId)?.messageIds;
  const left = messageIds?.filter(({ id }) => id !== messageId);
  if (left?.length !== messageIds?.length) changeThread(draft, threadId, { messageIds: left });
}

/** The newest message that a list shows: below a message with replies, that is a reply. */
function findLastMessage({ threads }: Draft, threadId: string): string | undefined {
  const newest = threads.get(threadId)?.messageIds[0];
  const newestReply = newest?.type === 'thread' ? threads.get(newest.id)?.messageIds[0] : undefined;
  return (newestReply ?? newest)?.id;
}

/** Removes a message with all its rows. */
export function deleteMessage(draft: Draft, id: string): void {
  const message = draft.messages.get(id);
  if (!message) return;
  draft.messages.delete(id);
  moveRows(draft, message);
  for (const threadId of threadsOf(message)) {
    removeFromThread(draft, threadId, id);
    const isLast = threadId !== message.repliedThreadId && draft.threads.get(threadId)?.lastMessageId === id;
    if (isLast) changeThread(draft, threadId, { lastMessageId: findLastMessage(draft, threadId) });
  }
}

/** Forgets those of the messages that neither a list nor a conversation's last message needs any more. */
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
    if (!threadsOf(message).some((threadId) => isNeeded(threadId, id))) draft.messages.delete(id);
  }
}

/** Leaves a list its newest rows, and those with what isn't sent yet. Says whether anything went. */
export function trimThread(draft: Draft, threadId: string, count: number): boolean {
  const thread = draft.threads.get(threadId);
  if (!thread) return false;
  const shownBy = ({ id, type }: MessageIndexEntry): string[] =>
    type === 'thread' ? [id, ...getThread(draft, id).messageIds.map((reply) => reply.id)] : [id];
  const isKept = (row: MessageIndexEntry, index: number) =>
    index < count || shownBy(row).some((id) => isUnsent(draft.messages.get(id)));
  const messageIds = thread.messageIds.filter(isKept);
  if (messageIds.length === thread.messageIds.length) return false;

  changeThread(draft, threadId, { messageIds, prevToken: undefined });
  const kept = new Set(messageIds.map(({ id }) => id));
  const dropped = thread.messageIds.filter(({ id }) => !kept.has(id));
  const forgotten = dropped.flatMap(shownBy);
  for (const { id, type } of dropped) {
    if (type !== 'thread') continue;
    draft.threads.delete(id);
    // what has a row in another list too stands there by its own time now
    moveRows(draft, draft.messages.get(id));
  }
  forgetMessages(draft, forgotten);
  return true;
}
