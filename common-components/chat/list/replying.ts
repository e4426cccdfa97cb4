import { useSelector } from 'react-redux';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { selectChatForm, selectTargetId } from 'zelto-app-base/chat/sending/selectors';
import type { MessageThread } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** The message whose thread the user is replying to in this list. */
export function selectReplyingRootId(state: RootState, listId: string | undefined): string | undefined {
  const target = selectMessages(state).get(selectTargetId(state, listId) ?? '');
  return target && (target.repliedThreadId || target.id);
}

/** Which of these messages the user is replying to, and whether they are typing. */
export function useReplyTarget(listId: string | undefined, messageIds: readonly string[]) {
  const targetId = useSelector((state: RootState) => {
    const id = selectTargetId(state, listId);
    return id && messageIds.includes(id) ? id : undefined;
  });
  const isReplying = useSelector(
    (state: RootState) => targetId !== undefined && Boolean(selectChatForm(state, listId).isReplying),
  );
  return { targetId, isReplying };
}

/** Number of known replies. */
export const countReplies = ({ messageCount, messageIds }: MessageThread) => Math.max(messageCount, messageIds.length);
