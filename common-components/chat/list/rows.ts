import { getEntryKey } from 'zelto-app-base/chat/messages/model/threads';
import type { MessageIndexEntry } from 'zelto-app-base/model/records';

export const MARKER = 'last-row-id';
const THREAD = 'thread:';

/** Stands below the newest message: where it is in view, the user has seen all. A change gives it another id. */
interface Marker {
  id: string;
  type: typeof MARKER;
}

export type MessageListRow = MessageIndexEntry | Marker;

/** A message keeps its row when the service names it: nothing about it is drawn or measured anew. */
export const keyOfRow = (row: MessageListRow) =>
  row.type === MARKER ? row.id : getEntryKey(row.sentAs ? { ...row, id: row.sentAs } : row);

interface Listed {
  /** Newest first; nothing until the thread is loaded. */
  index?: readonly MessageIndexEntry[];
  lastMessageId?: string;
  active: boolean;
  /** The message whose replies the user is adding to. */
  replyingRootId?: string;
}

/** The rows from the oldest down to the newest. What the user is replying to stands last, next to the composer. */
export function createRows({ index, lastMessageId, active, replyingRootId }: Listed): readonly MessageListRow[] {
  if (!index) return [];
  const find = (key: string) => index.find((entry) => getEntryKey(entry) === key);
  const lifted = replyingRootId ? (find(THREAD + replyingRootId) ?? find(replyingRootId)) : undefined;
  const rest = lifted ? index.filter((entry) => entry !== lifted) : index;
  const id = [MARKER, ...(lastMessageId ? [lastMessageId] : []), rest.length, active].join(':');
  return [...rest.toReversed(), ...(lifted ? [lifted] : []), { id, type: MARKER }];
}
