import { MESSAGE_STATUS_REVOKE, MESSAGE_STATUS_SEEN } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatMessageWire } from 'zelto-app-base/model/records';
import { listMessages } from './listing';
import { mergeMessage } from './merging';
import { removeFromThread } from './removing';
import { afterAllOthers, leaveThreads, renameMessage, takeOverSent, turnIntoMessages } from './sent';
import { changeThread, createRow, type Draft, getThread, getTime, isUnsent, moveRows, sortLists, threadsOf } from './threads';

type Copies = readonly (ChatMessageWire | null | undefined)[] | null | undefined;

const isCopy = (copy: ChatMessageWire | null | undefined): copy is ChatMessageWire => Boolean(copy?.id);

/** Updates the last message and the seen time in all threads of a message. */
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

/** Merges copies into the stored messages without adding rows. */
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
    if (message.status === MESSAGE_STATUS_REVOKE) turnIntoMessages(draft, message.id);
    const isMoved = held && (isUnsent(held) || held.repliedThreadId !== message.repliedThreadId);
    if (isMoved && held !== message) leaveThreads(draft, held, message);
    if (message.repliedThreadId && draft.threads.has(message.id)) joinThread(draft, message);
  }
}

/** Called for a message with replies that has become a reply itself. Its unsent replies exist only here, so they follow. */
function joinThread(draft: Draft, { id: rootId, conversationId, topicId, repliedThreadId }: ChatMessage): void {
  for (const listId of [conversationId, topicId]) if (listId) removeFromThread(draft, listId, rootId);
  for (const { id } of getThread(draft, rootId).messageIds) {
    const answer = draft.messages.get(id);
    if (!isUnsent(answer)) continue;
    removeFromThread(draft, rootId, id);
    appendMessage(draft, { ...answer!, repliedThreadId });
  }
}

/** Merges copies and adds their rows. `pagedId` is the thread of which they are a page. */
export function addMessages(draft: Draft, copies: Copies, pagedId?: string | null): void {
  mergeMessages(draft, copies);
  listMessages(draft, copies?.filter(isCopy) ?? [], pagedId);
}

/** A message that gets a reply gets a second row of type "thread", which shows it with its replies. */
function listThread(draft: Draft, listId: string, rootId: string): void {
  sortLists(draft, listId);
  const { messageIds } = getThread(draft, listId);
  if (listId === rootId || messageIds.some(({ id, type }) => id === rootId && type === 'thread')) return;
  changeThread(draft, listId, { messageIds: [...messageIds, createRow(draft, rootId, 'thread')] });
}

/** Adds a newly written message, or updates an existing one. */
export function appendMessage(draft: Draft, written: ChatMessageWire): void {
  const copy = afterAllOthers(draft, written);
  const { id, conversationId, topicId, createdTimeMs } = copy;
  const rootId = copy.repliedThreadId && (draft.messages.get(copy.repliedThreadId)?.repliedThreadId ?? copy.repliedThreadId);
  if (!rootId) {
    addMessages(draft, [copy]);
    return;
  }
  for (const listId of [conversationId, topicId]) if (listId) listThread(draft, listId, rootId);
  const thread = draft.threads.get(rootId);
  if (thread?.following && createdTimeMs && createdTimeMs >= thread._startFollowTime) {
    changeThread(draft, rootId, { _sortTimeMs: Math.max(thread._sortTimeMs, createdTimeMs) });
  }
  addMessages(draft, [{ ...copy, repliedThreadId: rootId }]);
  if (thread?.messageIds.some((reply) => reply.id === id)) return;
  const { visibleCount, messageCount } = getThread(draft, rootId);
  changeThread(draft, rootId, {
    visibleCount: visibleCount < 0 ? visibleCount : Math.max(visibleCount + 1, 3),
    messageCount: messageCount + 1,
  });
}

/** Replaces a message, usually a sent one by the service's copy. */
export function replaceMessage(draft: Draft, replacedId: string, message: ChatMessageWire): void {
  const replaced = draft.messages.get(replacedId);
  // prefer the service's time; without it keep the message's place, because the phone's clock may be slow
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
