import { type RefObject, useCallback, useMemo } from 'react';
import { useStore } from 'react-redux';
import type { ReactionSelectorHandle, ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { useOperation } from 'common-components/registries';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { ListedMessageProps } from './ListedMessage';
import type { MessageListProps } from './MessageList';

export type RowSettings = Omit<ListedMessageProps, 'messageId' | 'isThread' | 'olderId' | 'isLast'>;

/** Gives what begins a reply: its thread is lifted to the end of the list, and shows its newest reply alone. */
function useReply({ conversationId, onReplyMessage }: MessageListProps): (messageId: string) => void {
  const { getState } = useStore<RootState>();
  const changeRepliesVisibleCount = useOperation('changeRepliesVisibleCount');
  const changeFormValue = useOperation('changeFormValue');
  return useCallback(
    (messageId) => {
      onReplyMessage?.(messageId, conversationId);
      const message = selectMessages(getState()).get(messageId);
      if (message) void changeRepliesVisibleCount({ threadId: message.repliedThreadId || messageId, count: 1 });
      changeFormValue(getChatFormId(conversationId), 'targetMessageId', messageId);
    },
    [conversationId, onReplyMessage, getState, changeRepliesVisibleCount, changeFormValue],
  );
}

/** What all rows of a list are given. It stays the same object, so that a new row draws no other again. */
export function useRowSettings(props: MessageListProps, selector: RefObject<ReactionSelectorHandle | null>): RowSettings {
  const { conversationId, topicId, routeKey, onAdjustOffset, replyButtonHidden = false } = props;
  const { topicPickerHidden, mergeThreadButtonHidden } = props;
  const messageTopicHidden = props.messageTopicHidden || Boolean(topicId);
  const reply = useReply(props);
  const reactChatMessage = useOperation('reactChatMessage');
  return useMemo(
    () => ({
      conversationId,
      routeKey,
      messageTopicHidden,
      topicPickerHidden,
      mergeThreadButtonHidden,
      fakeReplyInputHidden: replyButtonHidden,
      onReplyButtonPress: replyButtonHidden ? undefined : reply,
      onSelectReaction(reaction: ReactionType, { id }: { id: string }) {
        void reactChatMessage({ id, reaction });
      },
      onRequestOpenReactionSelector(request: ReactionSelectorRequest) {
        selector.current?.show(request, request.reactions, request.id);
      },
      onAdjustOffset,
    }),
    [conversationId, routeKey, messageTopicHidden, topicPickerHidden, mergeThreadButtonHidden, replyButtonHidden, onAdjustOffset, reply, reactChatMessage, selector],
  );
}
