import { getThreadId, type ThreadPlace } from 'zelto-app-base/chat/messages/model/place';

/** The threads shown by the message lists on screen. */
const lists = new Set<ThreadPlace>();

/** Registers a visible message list. Returns a function that removes it. */
export function addMessageList(place: ThreadPlace): () => void {
  const list = { ...place };
  lists.add(list);
  return () => void lists.delete(list);
}

export const hasMessageList = (threadId?: string | null) =>
  Boolean(threadId) && [...lists].some((list) => getThreadId(list) === threadId);

export const getMessageLists = (): readonly ThreadPlace[] => [...lists];
