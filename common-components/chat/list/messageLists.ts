import { getThreadId, type ThreadPlace } from 'zelto-app-base/chat/messages/model/place';

/** The lists of messages on the screen: what each of them shows. */
const lists = new Set<ThreadPlace>();

/** Says that the messages of a thread are listed, until the function that it gives is called. */
export function addMessageList(place: ThreadPlace): () => void {
  const list = { ...place };
  lists.add(list);
  return () => void lists.delete(list);
}

export const hasMessageList = (threadId?: string | null) =>
  Boolean(threadId) && [...lists].some((list) => getThreadId(list) === threadId);

export const getMessageLists = (): readonly ThreadPlace[] => [...lists];
