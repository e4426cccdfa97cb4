import { MESSAGE_STATUS_SEEN, MESSAGE_STATUS_SENDING, MESSAGE_STATUS_SENT } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatMessageWire } from 'zelto-app-base/model/records';
import { listMessages } from './listing';
import { mergeMessage } from './merging';
import { removeFromThread } from './removing';
import {
  changeThread,
  createRow,
  type Draft,
  getEntryKey,
  getThread,
  getTime,
  isUnsent,
  moveRows,
  sortLists,
  threadsOf,
} from './threads';

type Copies = readonly (ChatMessageWire | null | undefined)[] | null | undefined;

const isCopy = (copy: ChatMessageWire | null | undefined): copy is ChatMessageWire => Boolean(copy?.id);

/** Names a message as the service does, in its rows and in the replies that were written meanwhile. */
function renameMessage(draft: Draft, message: ChatMessage, id: string): void {
  const rename = <Name>(name: Name) => (name === message.id ? id : name);
  for (const threadId of threadsOf(message)) {
    const { messageIds, lastMessageId } = getThread(draft, threadId);
    const keys = new Set(messageIds.map(getEntryKey));
    const rows = messageIds.flatMap((row) => {
      const renamed = row.id === message.id ? { ...row, id } : row;
      return renamed !== row && keys.has(getEntryKey(renamed)) ? [] : [renamed];
    });
    changeThread(draft, threadId, { messageIds: rows, lastMessageId: rename(lastMessageId) });
  }

  const replies = draft.threads.get(message.id);
  if (!replies) return;
  // others may have answered already: they know it by its new id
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

/**
 * The service's copy of a message that was sent from here takes the place of the one that still waits for the answer,
 * whichever way it comes.
 */
function takeOverSent(draft: Draft, { id, cid, ownerId }: ChatMessageWire): void {
  const sent = cid && cid !== id ? draft.messages.get(cid) : undefined;
  if (!sent || !isUnsent(sent) || (ownerId && ownerId !== sent.ownerId)) return;
  renameMessage(draft, sent, id);
  draft.messages.delete(sent.id);
  if (draft.messages.has(id)) return;
  draft.messages.set(id, { ...sent, id, status: MESSAGE_STATUS_SENT, uploadProgress: undefined });
}

/** What the threads of a message learn from it. */
function noteMessage(draft: Draft, message: ChatMessage): void {
  const { id, conversationId, status, createdTimeMs = 0 } = message;
  const seenTime = status === MESSAGE_STATUS_SEEN ? createdTimeMs : 0;
  for (const threadId of threadsOf(message)) {
    const thread = draft.threads.get(threadId);
    const conversation = threadId === conversationId ? thread : draft.threads.get(conversationId ?? '');
    const isLast = !thread?.lastMessageId || createdTimeMs > getTime(draft, thread.lastMessageId);
    const lastMessageId = isLast ? id : thread.lastMessageId;
    const seenBefore = Math.max(thread?.latestSeenMessageTime ?? 0, conversation?.latestSeenMessageTime ?? 0);
    changeThread(draft, threadId, { lastMessageId, latestSeenMessageTime: Math.max(seenBefore, seenTime) });
  }
}

/** Where a message belongs may turn out only once its media are uploaded. */
function leaveThreads(draft: Draft, before: ChatMessage, after: ChatMessage): void {
  const places = after.repliedThreadId ? [after.repliedThreadId] : threadsOf(after);
  for (const threadId of threadsOf(before)) {
    if (!places.includes(threadId)) removeFromThread(draft, threadId, before.id);
  }
}

/** Lays copies over the stored messages, and gives none a row. */
export function mergeMessages(draft: Draft, copies: Copies): void {
  for (const copy of copies?.filter(isCopy) ?? []) {
    takeOverSent(draft, copy);
    const held = draft.messages.get(copy.id);
    const message = mergeMessage(held, copy);
    draft.messages.set(copy.id, message);
    const mayHaveRows = held || message.repliedThreadId || draft.threads.has(message.id);
    if (mayHaveRows && message.createdTimeMs !== held?.createdTimeMs) moveRows(draft, message);
    mergeMessages(draft, copy.thread?.messages);
    noteMessage(draft, message);
    if (held && held !== message && isUnsent(held)) leaveThreads(draft, held, message);
  }
}

/** Merges copies and gives them their rows. */
export function addMessages(draft: Draft, copies: Copies): void {
  mergeMessages(draft, copies);
  listMessages(draft, copies?.filter(isCopy) ?? []);
}

/** By a slow clock, what the user writes now would stand among older messages, or before all that are loaded. */
function afterAllOthers(draft: Draft, copy: ChatMessageWire): ChatMessageWire {
  const { id, status, conversationId, topicId, repliedThreadId, createdTimeMs } = copy;
  if (status !== MESSAGE_STATUS_SENDING || !createdTimeMs) return copy;
  const times = threadsOf({ conversationId, topicId, repliedThreadId } as ChatMessage).map((threadId) => {
    const { messageIds, lastMessageId, _upperTime } = getThread(draft, threadId);
    const newestRow = messageIds.find((row) => row.id !== id)?.time ?? 0;
    return Math.max(newestRow + 1, lastMessageId === id ? 0 : getTime(draft, lastMessageId) + 1, _upperTime);
  });
  const time = Math.max(...times);
  return time > createdTimeMs ? { ...copy, createdTimeMs: time } : copy;
}

/** A message that gets a reply has a row with its replies, besides the one in the history unless that is the newest. */
function listThread(draft: Draft, listId: string, rootId: string): void {
  sortLists(draft, listId);
  const { messageIds } = getThread(draft, listId);
  if (listId === rootId || messageIds.some(({ id, type }) => id === rootId && type === 'thread')) return;
  const others = messageIds[0]?.id === rootId ? messageIds.slice(1) : messageIds;
  changeThread(draft, listId, { messageIds: [...others, createRow(draft, rootId, 'thread')] });
}

/** Adds a message that was just written, or changes one. */
export function appendMessage(draft: Draft, written: ChatMessageWire): void {
  const copy = afterAllOthers(draft, written);
  const { id, conversationId, topicId, repliedThreadId: rootId, createdTimeMs } = copy;
  if (!rootId) {
    addMessages(draft, [copy]);
    return;
  }
  for (const listId of [conversationId, topicId]) if (listId) listThread(draft, listId, rootId);
  const thread = draft.threads.get(rootId);
  if (thread?.following && createdTimeMs && createdTimeMs >= thread._startFollowTime) {
    changeThread(draft, rootId, { _sortTimeMs: Math.max(thread._sortTimeMs, createdTimeMs) });
  }
  addMessages(draft, [copy]);
  if (thread?.messageIds.some((reply) => reply.id === id)) return;
  const { visibleCount, messageCount } = getThread(draft, rootId);
  changeThread(draft, rootId, {
    visibleCount: visibleCount < 0 ? visibleCount : Math.max(visibleCount + 1, 3),
    messageCount: messageCount + 1,
  });
}

/** Puts a message in the place of another: as a rule the service's copy in that of the one sent. */
export function replaceMessage(draft: Draft, replacedId: string, message: ChatMessageWire): void {
  const replaced = draft.messages.get(replacedId);
  // the service's time is the best, and the place that the message had better than a slow clock
  const createdTimeMs = getTime(draft, message.id) || Math.max(getTime(draft, replacedId), message.createdTimeMs ?? 0);
  if (replaced && replacedId !== message.id) renameMessage(draft, replaced, message.id);
  draft.messages.delete(replacedId);
  const copy = message.createdTime ? message : { ...message, createdTimeMs };
  mergeMessages(draft, [copy]);
  const threadIds = threadsOf(draft.messages.get(message.id)!);
  const hasRow = threadIds.some((id) => getThread(draft, id).messageIds.some((row) => row.id === message.id));
  if (!hasRow) listMessages(draft, [copy]);
  sortLists(draft, ...threadIds);
}
