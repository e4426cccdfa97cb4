import type { ChatMessageWire, MessageIndexEntry, MessageThread } from 'zelto-app-base/model/records';
import {
  changeThread,
  createRow,
  type Draft,
  getEntryKey,
  getThread,
  getTime,
  getVisibleCount,
  isUnsent,
  sortLists,
} from './threads';

type Groups = Map<string, ChatMessageWire[]>;

function addToGroup(groups: Groups, id: string | null | undefined, ...copies: ChatMessageWire[]): void {
  if (!id) return;
  const group = groups.get(id);
  if (group) group.push(...copies);
  else groups.set(id, copies);
}

/** Appends the rows that are missing from the list. */
function addRows({ messageIds }: MessageThread, rows: MessageIndexEntry[]): MessageThread['messageIds'] {
  const missing = new Map(rows.map((row) => [getEntryKey(row), row]));
  for (const row of messageIds) missing.delete(getEntryKey(row));
  return missing.size ? [...messageIds, ...missing.values()] : messageIds;
}

/**
 * Messages older than the loaded pages are not listed until their page is loaded, except unsent ones, which exist only
 * here.
 */
function isListable(draft: Draft, id: string, time: number, { _upperTime }: MessageThread): boolean {
  return time > 0 && (time >= _upperTime || isUnsent(draft.messages.get(id)));
}

function listReplies(draft: Draft, rootId: string, copies: ChatMessageWire[]): void {
  const thread = getThread(draft, rootId);
  const rows = copies
    .filter(({ id }) => id !== rootId && isListable(draft, id, getTime(draft, id), thread))
    .map(({ id }) => createRow(draft, id, 'reply'));
  const messageIds = addRows(thread, rows);
  if (messageIds !== thread.messageIds) {
    const visibleCount = getVisibleCount(draft, thread, thread.visibleCount, thread.unseenCount);
    changeThread(draft, rootId, { messageIds, visibleCount });
  }
  const root = draft.messages.get(rootId);
  sortLists(draft, rootId, root?.conversationId, root?.topicId);
}

/** Stores the reply information that came with a message. */
function noteReplies(draft: Draft, { id, thread, _sortTimeMs }: ChatMessageWire): void {
  const held = getThread(draft, id);
  const { messageCount, unseenCount, visibleCount = 0, prevToken } = thread ?? {};
  // the service doesn't count unsent replies
  const unsentCount = held.messageIds.filter((row) => isUnsent(draft.messages.get(row.id))).length;
  changeThread(draft, id, {
    messageCount: messageCount == null ? held.messageCount : Math.max(messageCount + unsentCount, held.messageIds.length),
    unseenCount: unseenCount ?? held.unseenCount,
    prevToken: prevToken === undefined ? held.prevToken : prevToken,
    visibleCount: getVisibleCount(draft, held, visibleCount, unseenCount ?? 0),
    _sortTimeMs: _sortTimeMs || held._sortTimeMs,
  });
}

/** Adds rows to a conversation or topic. */
function listRoots(draft: Draft, listId: string, copies: ChatMessageWire[], isPage: boolean): void {
  const list = getThread(draft, listId);
  const rows: MessageIndexEntry[] = [];
  for (const copy of copies) {
    const { id, thread } = copy;
    // an old message with a recent reply counts as recent
    const lastReplyId = draft.threads.get(id)?.lastMessageId;
    const time = Math.max(getTime(draft, id), getTime(draft, lastReplyId));
    // the service may sort a message by replies that the user can't see
    if (id === listId || !draft.messages.has(id) || !(isPage || isListable(draft, id, time, list))) continue;
    if (thread) noteReplies(draft, copy);
    rows.push(createRow(draft, id, thread?.messages?.length ? 'thread' : 'message'));
  }
  if (rows.length) changeThread(draft, listId, { messageIds: addRows(list, rows) });
  sortLists(draft, listId);
}

/** Adds rows for stored messages: replies below their thread's message, others in their conversation and topic. */
export function listMessages(draft: Draft, copies: ChatMessageWire[], pagedId?: string | null): void {
  const replies: Groups = new Map();
  const roots: Groups = new Map();
  for (const copy of copies) {
    // an outdated page may list a message where it was before it became a reply
    const { repliedThreadId } = draft.messages.get(copy.id) ?? copy;
    if (repliedThreadId) {
      addToGroup(replies, repliedThreadId, copy);
      continue;
    }
    addToGroup(roots, copy.conversationId, copy);
    addToGroup(roots, copy.topicId, copy);
    if (copy.thread?.messages?.length) addToGroup(replies, copy.id, ...copy.thread.messages);
  }

  for (const [rootId, group] of replies) listReplies(draft, rootId, group);
  for (const [listId, group] of roots) listRoots(draft, listId, group, listId === pagedId);
}
