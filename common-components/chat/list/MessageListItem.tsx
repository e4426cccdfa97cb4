/*
 * Draws one entry of a message list in one of three forms: a single message with an optional reply
 * field, a thread with its replies, or a message with a link that previews its replies.
 * MessageListItem first decides whether the message is visible at all and reports when the entry
 * is unmounted. ItemContent then reads the message and its replies from the store, builds the
 * props of the row and picks the form. Since the choice depends on the store, an entry can change
 * its form while it stays mounted.
 */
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

/** The props that are passed unchanged to all rows of an item. */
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
  /** The thread of the list that contains the message. Replies are written in its composer. */
  listId?: string;
  /** Whether to show its replies below. */
  isThread?: boolean;
  /** Number of newest replies to show. */
  maxVisibleCount?: number;
  /**
   * Applies to the message itself. Replies in a thread are drawn without their topic in any case.
   */
  messageTopicHidden?: boolean;
  /**
   * Hidden by default. Only matters for a message drawn without replies, and even there the field
   * appears while a reply is being written. The field at the end of a thread depends on
   * onReplyButtonPress instead.
   */
  fakeReplyInputHidden?: boolean;
  /** Whether to hide the link to the replies if they are not shown here. */
  readMoreHidden?: boolean;
  /**
   * A thread has a reply field at its end only if this is given.
   */
  onReplyButtonPress?(messageId: string): void;
  /** Asks the list to scroll to a part of the item. */
  onAdjustOffset?(frame: OffsetFrame): void;
  /** If missing, more replies are loaded here. */
  onViewMoreReplies?(messageId: string): void;
  /**
   * Called when the entry itself is unmounted, not when its message merely becomes hidden.
   */
  onMessageWillUnmount?(messageId: string): void;
  style?: StyleProp<ViewStyle>;
}

interface PlainItemProps {
  row: ChatMessageRowProps;
  listId?: string;
  /** Whether the message can be replied to, and whether to always show the reply field. */
  canBeAnswered: boolean;
  /**
   * If false, the field appears only while a reply is being written.
   */
  offersReply: boolean;
}

function PlainItem({ row, listId, canBeAnswered, offersReply }: PlainItemProps) {
  const { messageId, onReplyButtonPress, onAdjustOffset } = row;
  const { targetId, isReplying } = useReplyTarget(listId, [messageId]);
  // canBeAnswered has the last word: with offersReply false and isReplying true the field is
  // shown, but not for a deleted or system message.
  const hasInput = canBeAnswered && (offersReply || isReplying);
  // Without a field, the style is false, which React Native ignores. The line adds no horizontal
  // offset, so the message stays in place when the field appears.
  return (
    <View style={hasInput && [THREAD_LINE, styles.answered]}>
      <ChatMessageRow {...row} />
      {hasInput ? (
        <FakeReplyInput {...{ messageId, isReplying, onReplyButtonPress, onAdjustOffset }} isFocused={targetId === messageId} />
      ) : null}
    </View>
  );
}

/** In rooms, messages deleted by their own author are hidden completely. */
function selectIsGone(state: RootState, messageId: string): boolean {
  // An unknown message has no status here, so it doesn't count as gone.
  const { status, ownerId, revokedBy, conversationId = '' } = selectMessages(state).get(messageId) ?? {};
  // A missing revokedBy is treated like a deletion by the author. With ownerId minh and revokedBy
  // quan, the message remains as a deleted one.
  if (status !== MESSAGE_STATUS_REVOKE || (revokedBy && revokedBy !== ownerId)) return false;
  return isRooms(selectConversations(state)?.get(conversationId)?.conversationType);
}

function ItemContent(props: MessageListItemProps) {
  const { messageId, listId, isThread = false, maxVisibleCount, messageTopicHidden, fakeReplyInputHidden = true } = props;
  const { readMoreHidden = false, onViewMoreReplies } = props;
  const message = useSelector((state: RootState) => selectMessages(state).get(messageId));
  const replies = useSelector((state: RootState) => selectMessageThreads(state).get(messageId));
  // Returns a boolean, so a store change causes a new render through this selector only if the
  // answer changes. The check for undefined comes first because the message may not be in the
  // store.
  const isOwn = useSelector((state: RootState) => message !== undefined && message.ownerId === selectUserId(state));
  // The settings are copied by name, so a new one in RowSettings reaches the rows only if it is
  // added here too. The prefix in playerId keeps a message apart from itself when it is drawn both
  // ways: thread-root as a thread, root otherwise.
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
  // Deleted messages take this path even if they have replies, so their replies and the link to
  // them vanish with the text.
  if (isRevoked || !replies?.messageIds.length) {
    // Unknown, deleted and system messages can't be answered.
    const canBeAnswered = message !== undefined && !isRevoked && message.type !== MESSAGE_TYPE_SYSTEM;
    return <PlainItem {...{ row, listId, canBeAnswered }} offersReply={!fakeReplyInputHidden} />;
  }
  if (isThread) {
    return <ThreadItem {...{ listId, replies, maxVisibleCount, onViewMoreReplies }} root={row} topicId={message?.topicId} />;
  }
  // The replies exist but aren't drawn here, so the link gives their full number. Pressing it
  // opens the preview for this conversation and message, without calling onViewMoreReplies.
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

/** A message in a list, with or without its replies. */
export const MessageListItem = memo(function MessageListItem(props: MessageListItemProps) {
  const { messageId, onMessageWillUnmount, style } = props;
  const isGone = useSelector((state: RootState) => selectIsGone(state, messageId));
  // Reads the messageId and callback of the latest render. The effect can therefore have no
  // dependencies, and its cleanup runs on unmounting instead of after each change of props.
  const leave = useEffectEvent(() => onMessageWillUnmount?.(messageId));
  useEffect(() => () => leave(), []);
  // Has to stay below the hooks, because React requires the same hooks in each render.
  if (isGone) return null;
  return (
    <View style={style}>
      <ItemContent {...props} />
    </View>
  );
});

/**
 * THREAD_LINE sets only the width of the line, so a single message with a reply field needs its
 * own colour here.
 */
const styles = StyleSheet.create({
  answered: { borderLeftColor: BORDER },
  link: { alignSelf: 'flex-start' },
});
