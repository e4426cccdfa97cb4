import { getEntryKey } from 'zelto-app-base/chat/messages/model/threads';
import type { MessageIndexEntry } from 'zelto-app-base/model/records';

export const MARKER = 'last-row-id';
const THREAD = 'thread:';

/**
 * Invisible row below the newest message. When it is visible, the user has seen everything. Its id changes with the
 * content, so that it is reported again.
 */
interface Marker {
  id: string;
  type: typeof MARKER;
}

export type MessageListRow = MessageIndexEntry | Marker;

/** A message keeps its key when the service changes its id, so that its row isn't drawn again. */
export const keyOfRow = (row: MessageListRow) =>
  row.type === MARKER ? row.id : getEntryKey(row.sentAs ? { ...row, id: row.sentAs } : row);

interface Listed {
  /** Newest first. Undefined until the thread is loaded. */
  index?: readonly MessageIndexEntry[];
  lastMessageId?: string;
  active: boolean;
  /** The message whose thread the user is replying to. */
  replyingRootId?: string;
}

/**
 * The rows from oldest to newest. The message that the user is replying to is moved to the end, next to the composer.
 */
export function createRows({ index, lastMessageId, active, replyingRootId }: Listed): readonly MessageListRow[] {
  if (!index) return [];
  const find = (key: string) => index.find((entry) => getEntryKey(entry) === key);
  const repliedRow = replyingRootId ? (find(THREAD + replyingRootId) ?? find(replyingRootId)) : undefined;
  const rest = repliedRow ? index.filter((entry) => entry !== repliedRow) : index;
  const id = [MARKER, ...(lastMessageId ? [lastMessageId] : []), rest.length, active].join(':');
  return [...rest.toReversed(), ...(repliedRow ? [repliedRow] : []), { id, type: MARKER }];
}
