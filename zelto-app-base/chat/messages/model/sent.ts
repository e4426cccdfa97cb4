import { MESSAGE_STATUS_SENDING, MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatMessageWire } from 'zelto-app-base/model/records';
import { listMessages } from './listing';
import { leaveThread, removeFromThread } from './removing';
import { changeThread, type Draft, getEntryKey, getThread, getTime, isUnsent, sortLists, threadsOf } from './threads';

// Special handling of messages sent from this device.

/**
 * With a slow clock, a new message would be sorted among older ones or before all loaded ones. Moves its time after
 * them.
 */
export function afterAllOthers(draft: Draft, copy: ChatMessageWire): ChatMessageWire {
  const { id, status, createdTimeMs } = copy;
  if (status !== MESSAGE_STATUS_SENDING || !createdTimeMs) return copy;
  const times = threadsOf(copy).map((threadId) => {
    const { messageIds, lastMessageId, _upperTime } = getThread(draft, threadId);
    const newestRow = messageIds.find((row) => row.id !== id)?.time ?? 0;
    return Math.max(newestRow + 1, lastMessageId === id ? 0 : getTime(draft, lastMessageId) + 1, _upperTime);
  });
  const time = Math.max(...times);
  return time > createdTimeMs ? { ...copy, createdTimeMs: time } : copy;
}

/** The thread of a message may change while it is being sent, or when it is moved. Removes it from its old threads. */
export function leaveThreads(draft: Draft, before: ChatMessage, after: ChatMessage): void {
  const places = after.repliedThreadId ? [after.repliedThreadId] : threadsOf(after);
  for (const threadId of threadsOf(before)) {
    if (!places.includes(threadId)) leaveThread(draft, before, threadId);
  }
}

/** Gives a message the id from the service, in its rows and in replies that were written meanwhile. */
export function renameMessage(draft: Draft, message: ChatMessage, id: string): void {
  const rename = <Name>(name: Name) => (name === message.id ? id : name);
  for (const threadId of threadsOf(message)) {
    const { messageIds, lastMessageId } = getThread(draft, threadId);
    const keys = new Set(messageIds.map(getEntryKey));
    const rows = messageIds.flatMap((row) => {
      const renamed = row.id === message.id ? { ...row, id, sentAs: row.id } : row;
      return renamed !== row && keys.has(getEntryKey(renamed)) ? [] : [renamed];
    });
    changeThread(draft, threadId, { messageIds: rows, lastMessageId: rename(lastMessageId) });
  }

  const replies = draft.threads.get(message.id);
  if (!replies) return;
  // replies by others may already be stored under the new id
  const known = getThread(draft, id);
  const { following, _startFollowTime } = known.following ? known : replies;
  const isLast = getTime(draft, replies.lastMessageId) > getTime(draft, known.lastMessageId);
  draft.threads.delete(message.id);
  changeThread(draft, id, {
    messageIds: [...known.messageIds, ...replies.messageIds],
    messageCount: known.messageCount + replies.messageCount,
    visibleCount: known.visibleCount || replies.visibleCount,
    lastMessageId: isLast ? replies.lastMessageId : known.lastMessageId,
    following,
    _startFollowTime,
  });
  sortLists(draft, id);
  for (const row of replies.messageIds) {
    const reply = draft.messages.get(row.id);
    if (!reply) continue;
    const { targetMessageId, repliedThreadId } = reply;
    const names = { targetMessageId: rename(targetMessageId), repliedThreadId: rename(repliedThreadId) };
    draft.messages.set(row.id, { ...reply, ...names });
  }
}

/** Turns unsent replies to a deleted message into normal messages, because they would be hidden below it. */
export function turnIntoMessages(draft: Draft, rootId: string): void {
  for (const { id } of getThread(draft, rootId).messageIds) {
    const answer = draft.messages.get(id);
    if (!answer || !isUnsent(answer)) continue;
    const message = { ...answer, repliedThreadId: undefined, targetMessageId: undefined };
    removeFromThread(draft, rootId, id);
    draft.messages.set(id, message);
    listMessages(draft, [message]);
  }
}

/** Replaces a sent message that still waits for its answer by the service's copy, wherever the copy comes from. */
export function takeOverSent(draft: Draft, { id, cid, ownerId }: ChatMessageWire): void {
  const sent = cid && cid !== id ? draft.messages.get(cid) : undefined;
  if (!sent || !isUnsent(sent) || (ownerId && ownerId !== sent.ownerId)) return;
  renameMessage(draft, sent, id);
  draft.messages.delete(sent.id);
  if (draft.messages.has(id)) return;
  draft.messages.set(id, { ...sent, id, status: MESSAGE_STATUS_SENT, uploadProgress: undefined });
}
