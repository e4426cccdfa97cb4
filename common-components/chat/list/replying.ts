import type { ChatForm } from 'zelto-app-base/chat/sending/composing';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** What the composer of a conversation says of the message that is answered there. */
export const selectChatForm = (state: RootState, conversationId: string | undefined): ChatForm =>
  getForm(getChatFormId(conversationId), null, state) as ChatForm;

/** The message whose replies the user is adding to, in whichever list of the conversation. */
export function selectReplyingRootId(state: RootState, conversationId: string): string | undefined {
  const target = selectMessages(state).get(selectChatForm(state, conversationId).targetMessageId ?? '');
  return target && (target.repliedThreadId || target.id);
}
