/** By thread: how many lists of its messages are on the screen. */
const lists = new Map<string, number>();

/** Says that messages of a conversation, a topic or a reply thread are listed, until the function that it gives is called. */
export function addMessageList(threadId: string): () => void {
  lists.set(threadId, (lists.get(threadId) ?? 0) + 1);
  let isOpen = true;
  return () => {
    const left = (lists.get(threadId) ?? 0) - (isOpen ? 1 : 0);
    isOpen = false;
    if (left > 0) lists.set(threadId, left);
    else lists.delete(threadId);
  };
}

export const hasMessageList = (threadId?: string | null) => lists.has(threadId ?? '');
