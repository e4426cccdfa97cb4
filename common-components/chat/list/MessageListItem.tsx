import { memo, useEffect, useEffectEvent } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatMessageRow, type ChatMessageRowProps } from 'common-components/chat/message/ChatMessageRow';
import type { OffsetFrame } from 'common-components/chat/offsetFrame';
import { AppIcon } from 'common-components/icons/AppIcon';
import { BORDER, OUT_MESSAGE_BUBBLE_COLOR, PRIMARY_DARK } from 'common-components/theme/colors';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { MESSAGE_STATUS_REVOKE, MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { FakeReplyInput } from './FakeReplyInput';
import { MessagePreviewTrigger } from './MessagePreviewTrigger';
import { LINK_HIT_SLOP, RepliesLink } from './RepliesLink';
import { countReplies, useReplyTarget } from './replying';
import { THREAD_LINE, ThreadItem } from './ThreadItem';

/** What all rows of an item are given as it is. */
type RowSettings = Pick<
  ChatMessageRowProps,
  | 'width'
  | 'routeKey'
  | 'optionButtonHidden'
  | 'topicPickerHidden'
  | 'mergeThreadButtonHidden'
  | 'onSelectReaction'
  | 'onRequestOpenReactionSelector'
  | 'onMergeThreadButtonPress'
>;

export interface MessageListItemProps extends RowSettings {
  messageId: string;
  /** The thread whose list it stands in, and in whose composer it is answered. */
  listId?: string;
  /** Whether its replies stand below it. */
  isThread?: boolean;
  /** Shows exactly so many of the newest replies. */
  maxVisibleCount?: number;
  messageTopicHidden?: boolean;
  fakeReplyInputHidden?: boolean;
  /** Whether nothing leads to the replies of a message that is drawn without them. */
  readMoreHidden?: boolean;
  onReplyButtonPress?(messageId: string): void;
  /** Something in the item wants to be seen. */
  onAdjustOffset?(frame: OffsetFrame): void;
  /** Without it more replies are loaded. */
  onViewMoreReplies?(messageId: string): void;
  onMessageWillUnmount?(messageId: string): void;
  style?: StyleProp<ViewStyle>;
}

interface PlainItemProps {
  row: ChatMessageRowProps;
  listId?: string;
  /** Whether a reply to it can be written at all, and whether the place for it always shows. */
  canBeAnswered: boolean;
  offersReply: boolean;
}

function PlainItem({ row, listId, canBeAnswered, offersReply }: PlainItemProps) {
  const { messageId, onReplyButtonPress, onAdjustOffset } = row;
  const { targetId, isReplying } = useReplyTarget(listId, [messageId]);
  const hasInput = canBeAnswered && (offersReply || isReplying);
  return (
    <View style={hasInput && [THREAD_LINE, styles.answered]}>
      <ChatMessageRow {...row} />
      {hasInput ? (
        <FakeReplyInput {...{ messageId, isReplying, onReplyButtonPress, onAdjustOffset }} isFocused={targetId === messageId} />
      ) : null}
    </View>
  );
}

/** Who takes back their own message in a room leaves no trace of it. */
function selectIsGone(state: RootState, messageId: string): boolean {
  const { status, ownerId, revokedBy, conversationId = '' } = selectMessages(state).get(messageId) ?? {};
  if (status !== MESSAGE_STATUS_REVOKE || (revokedBy && revokedBy !== ownerId)) return false;
  return isRooms(selectConversations(state)?.get(conversationId)?.conversationType);
}

function ItemContent(props: MessageListItemProps) {
  const { messageId, listId, isThread = false, maxVisibleCount, messageTopicHidden, fakeReplyInputHidden = true } = props;
  const { readMoreHidden = false, onViewMoreReplies } = props;
  const message = useSelector((state: RootState) => selectMessages(state).get(messageId));
  const replies = useSelector((state: RootState) => selectMessageThreads(state).get(messageId));
  const isOwn = useSelector((state: RootState) => message !== undefined && message.ownerId === selectUserId(state));
  const row: ChatMessageRowProps = {
    messageId,
    conversationId: message?.conversationId,
    playerId: isThread ? `thread-${messageId}` : messageId,
    topicHidden: messageTopicHidden,
    backgroundColor: isOwn ? OUT_MESSAGE_BUBBLE_COLOR : undefined,
    width: props.width,
    routeKey: props.routeKey,
    optionButtonHidden: props.optionButtonHidden,
    topicPickerHidden: props.topicPickerHidden,
    mergeThreadButtonHidden: props.mergeThreadButtonHidden,
    onReplyButtonPress: props.onReplyButtonPress,
    onSelectReaction: props.onSelectReaction,
    onRequestOpenReactionSelector: props.onRequestOpenReactionSelector,
    onMergeThreadButtonPress: props.onMergeThreadButtonPress,
    onAdjustOffset: props.onAdjustOffset,
  };
  const isRevoked = message?.status === MESSAGE_STATUS_REVOKE;
  if (isRevoked || !replies?.messageIds.length) {
    const canBeAnswered = message !== undefined && !isRevoked && message.type !== MESSAGE_TYPE_SYSTEM;
    return <PlainItem {...{ row, listId, canBeAnswered }} offersReply={!fakeReplyInputHidden} />;
  }
  if (isThread) {
    return <ThreadItem {...{ listId, replies, maxVisibleCount, onViewMoreReplies }} root={row} topicId={message?.topicId} />;
  }
  return (
    <>
      <ChatMessageRow {...row} mergeThreadButtonHidden />
      {readMoreHidden ? null : (
        <MessagePreviewTrigger
          conversationId={row.conversationId}
          repliedThreadId={messageId}
          hitSlop={LINK_HIT_SLOP}
          style={styles.link}
        >
          <RepliesLink wording={commonHints.viewMessageReplies} count={countReplies(replies)}>
            <AppIcon name="threads" size={14} color={PRIMARY_DARK} />
          </RepliesLink>
        </MessagePreviewTrigger>
      )}
    </>
  );
}

/** One entry of a list of messages: a message alone, or with the replies to it. */
export const MessageListItem = memo(function MessageListItem(props: MessageListItemProps) {
  const { messageId, onMessageWillUnmount, style } = props;
  const isGone = useSelector((state: RootState) => selectIsGone(state, messageId));
  const leave = useEffectEvent(() => onMessageWillUnmount?.(messageId));
  useEffect(() => () => leave(), []);
  if (isGone) return null;
  return (
    <View style={style}>
      <ItemContent {...props} />
    </View>
  );
});

const styles = StyleSheet.create({
  answered: { borderLeftColor: BORDER },
  link: { alignSelf: 'flex-start' },
});
