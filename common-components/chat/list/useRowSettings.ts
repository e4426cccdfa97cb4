/*
 * Bundles what the rows of a message list have in common: display flags taken from the list's
 * props, and handlers for their actions. The handlers start store operations, open the reaction
 * selector or call the parent through a ref that holds its latest props. Both steps are memoized,
 * first the handlers and then the whole object, so only a changed value in their dependency lists
 * gives the rows new props.
 */
import { type RefObject, useLayoutEffect, useMemo, useRef } from 'react';
import { useStore } from 'react-redux';
import type { OffsetFrame } from 'common-components/chat/offsetFrame';
import type { ReactionSelectorHandle, ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { useOperation } from 'common-components/registries';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { ListedMessageProps } from './ListedMessage';
import type { MessageListProps } from './MessageList';

export type RowSettings = Omit<ListedMessageProps, 'messageId' | 'isThread' | 'olderId' | 'isLast'> & { width: number };

/**
 * Props shared by all rows. Always the same object, even if the parent's callbacks change, so that rows aren't drawn
 * again.
 */
export function useRowSettings(
  props: MessageListProps,
  width: number,
  selector: RefObject<ReactionSelectorHandle | null>,
): RowSettings {
  const { conversationId, topicId, routeKey, topicPickerHidden, mergeThreadButtonHidden, replyButtonHidden = false } = props;
  const listId = getThreadId(props);
  // A list limited to one topic hides the topic on its messages, whatever the prop says.
  const messageTopicHidden = props.messageTopicHidden || Boolean(topicId);
  const { getState } = useStore<RootState>();
  const changeRepliesVisibleCount = useOperation('changeRepliesVisibleCount');
  const changeFormValue = useOperation('changeFormValue');
  const reactChatMessage = useOperation('reactChatMessage');
  const host = useRef(props);
  // Written after a draw is committed, so that a handler never calls a callback from a draw that
  // was thrown away, and before the screen is painted.
  useLayoutEffect(() => {
    host.current = props;
  });

  const handlers = useMemo(
    () => ({
      /** Moves the message's thread to the end of the list, with only its newest reply. */
      onReplyButtonPress(messageId: string) {
        host.current.onReplyMessage?.(messageId, conversationId);
        // A reply leads to its root's thread, a root to its own: for a reply with
        // `repliedThreadId` `m4`, the count is set on `m4`. An unknown message skips this step but
        // still becomes the target.
        const message = selectMessages(getState()).get(messageId);
        if (message) void changeRepliesVisibleCount({ threadId: message.repliedThreadId || messageId, count: 1 });
        changeFormValue(getChatFormId(listId), 'targetMessageId', messageId);
      },
      onSelectReaction(reaction: ReactionType, { id }: { id: string }) {
        void reactChatMessage({ id, reaction });
      },
      onRequestOpenReactionSelector(request: ReactionSelectorRequest) {
        selector.current?.show(request, request.reactions, request.id);
      },
      onAdjustOffset(frame: OffsetFrame) {
        host.current.onAdjustOffset?.(frame);
      },
    }),
    [conversationId, listId, getState, changeRepliesVisibleCount, changeFormValue, reactChatMessage, selector],
  );
  // A value added to this object must also be added to the list below, or rows would keep the old
  // one.
  return useMemo(
    () => ({
      ...handlers,
      onReplyButtonPress: replyButtonHidden ? undefined : handlers.onReplyButtonPress,
      fakeReplyInputHidden: replyButtonHidden,
      conversationId,
      listId,
      width,
      routeKey,
      messageTopicHidden,
      topicPickerHidden,
      mergeThreadButtonHidden,
    }),
    [
      handlers,
      replyButtonHidden,
      conversationId,
      listId,
      width,
      routeKey,
      messageTopicHidden,
      topicPickerHidden,
      mergeThreadButtonHidden,
    ],
  );
}
