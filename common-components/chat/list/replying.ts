import { useSelector } from 'react-redux';
import type { ChatForm } from 'zelto-app-base/chat/sending/composing';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import type { MessageThread } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** What the composer of a conversation says of the message that is answered there. */
export const selectChatForm = (state: RootState, conversationId: string | undefined): ChatForm =>
  getForm(getChatFormId(conversationId), null, state) as ChatForm;

/** The message whose replies the user is adding to, in whichever list of the conversation. */
export function selectReplyingRootId(state: RootState, conversationId: string): string | undefined {
  const target = selectMessages(state).get(selectChatForm(state, conversationId).targetMessageId ?? '');
  return target && (target.repliedThreadId || target.id);
}

/** Which of these messages the user is answering, and whether they are writing just now. */
export function useReplyTarget(conversationId: string | undefined, messageIds: readonly string[]) {
  const targetId = useSelector((state: RootState) => {
    const { targetMessageId } = selectChatForm(state, conversationId);
    return targetMessageId && messageIds.includes(targetMessageId) ? targetMessageId : undefined;
  });
  const isReplying = useSelector(
    (state: RootState) => targetId !== undefined && Boolean(selectChatForm(state, conversationId).isReplying),
  );
  return { targetId, isReplying };
}

/** How many replies there are, as far as the device knows. */
export const countReplies = ({ messageCount, messageIds }: MessageThread) => Math.max(messageCount, messageIds.length);
