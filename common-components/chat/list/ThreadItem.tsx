/*
 * Draws a message together with its newest replies, a link to the older ones and a reply field.
 * getShownReplies decides which replies are visible, and everything else follows from its result:
 * the number in the link, the possible reply targets and the place of the active field. That field
 * is either the one at the end or an extra one below an older reply. The simplified version for
 * fast scrolling uses the same function and line styles, so changes to them affect both.
 */
import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatMessageRow, type ChatMessageRowProps } from 'common-components/chat/message/ChatMessageRow';
import { scrollIntoView, type OffsetFrame } from 'common-components/chat/offsetFrame';
import { AntDesign } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { selectTopicColor } from 'zelto-app-base/chat/conversations/selectors';
import { isLocalMessageId } from 'zelto-app-base/chat/messages/model/status';
import type { MessageThread } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { FakeReplyInput } from './FakeReplyInput';
import { LINK_HIT_SLOP, RepliesLink } from './RepliesLink';
import { countReplies, useReplyTarget } from './replying';

interface ThreadItemProps {
  /** Props for drawing the message that started the thread. */
  root: ChatMessageRowProps;
  listId?: string;
  /**
   * Determines the colour of the line. PRIMARY_DARK is used if no colour is found for it.
   */
  topicId?: string;
  replies: MessageThread;
  /** Number of newest replies to show. */
  maxVisibleCount?: number;
  /**
   * Replaces the registered operation that otherwise loads more replies.
   */
  onViewMoreReplies?(messageId: string): void;
}

/** The newest replies and all unsent ones, in reading order. Without a count, returns all. */
export const getShownReplies = (messageIds: MessageThread['messageIds'], count: number) =>
  messageIds.filter(({ id }, place) => count <= 0 || place < count || isLocalMessageId(id)).toReversed();

/** A message with its replies and a reply field. */
export function ThreadItem({ root, listId, topicId, replies, maxVisibleCount, onViewMoreReplies }: ThreadItemProps) {
  const { messageId, onReplyButtonPress, onAdjustOffset } = root;
  const { messageIds, visibleCount } = replies;
  // A limit that is missing, 0 or negative gives way to the number in the store. With a limit of 1
  // and a stored 2, one reply is shown, plus unsent ones.
  const count = maxVisibleCount && maxVisibleCount > 0 ? maxVisibleCount : visibleCount;
  // The ids arrive newest first: from d, b, a with a count of 2, d and b are kept and then
  // reversed to b, d. The store's array isn't modified.
  const shown = useMemo(() => getShownReplies(messageIds, count), [messageIds, count]);
  // Only the first message and the visible replies are offered as targets.
  const { targetId, isReplying } = useReplyTarget(listId, [messageId, ...shown.map(({ id }) => id)]);
  const topicColor = useSelector((state: RootState) => selectTopicColor(state, topicId));
  const loadMoreChatReplies = useOperation('loadMoreChatReplies');

  const newestId = shown.at(-1)?.id;
  // Stays null if there is no onReplyButtonPress, because the field isn't drawn then.
  const closingInput = useRef<View>(null);
  /** Scrolls so far that the reply field below the newest reply is visible too. */
  const showClosingInput = (_frame: OffsetFrame) => void scrollIntoView(closingInput.current, onAdjustOffset);

  // Unsent replies are part of both numbers and cancel out. With 5 replies on the service and 1
  // unsent, 6 minus 2 shown leaves 4.
  const missing = countReplies(replies) - shown.length;
  // Receives the id of the first message, which the link below passes as its data.
  const viewMore = onViewMoreReplies ?? ((id: string) => void loadMoreChatReplies(id));
  // Shared by both kinds of field, so even a field below a reply carries the id of the first
  // message.
  const input = { messageId, isReplying, onReplyButtonPress, onAdjustOffset };
  // The left margin, border and padding add up to zero: (-MARGIN_H + 2) + 2 + (MARGIN_H - 4). A
  // change to one of them would shift the messages. Replies take over the props of the first
  // message but clear its playerId, which they would otherwise all share. They are keyed by sentAs
  // where it is set, so a reply keeps its view if its id changes but sentAs doesn't. The newest
  // reply gets no field of its own, since the one at the end is directly below it.
  return (
    <View style={[THREAD_LINE, { borderLeftColor: topicColor ?? PRIMARY_DARK }]}>
      <ChatMessageRow {...root} mergeThreadButtonHidden style={THREAD_ROOT} />
      {missing > 0 ? (
        <Touchable soundEnabled data={messageId} hitSlop={LINK_HIT_SLOP} style={styles.link} onPress={viewMore}>
          <RepliesLink wording={commonHints.viewMoreMessageReplies} count={missing}>
            <AntDesign name="upcircle" size={13} color={PRIMARY_DARK} />
          </RepliesLink>
        </Touchable>
      ) : null}
      {shown.map(({ id, sentAs = id }) => (
        <View key={sentAs}>
          <ChatMessageRow
            {...root}
            messageId={id}
            playerId={undefined}
            topicHidden
            mergeThreadButtonHidden
            onAdjustOffset={id === newestId ? showClosingInput : onAdjustOffset}
          />
          {id === targetId && id !== newestId && isReplying ? <FakeReplyInput {...input} isFocused /> : null}
        </View>
      ))}
      {onReplyButtonPress ? (
        <FakeReplyInput ref={closingInput} {...input} isFocused={targetId === messageId || targetId === newestId} />
      ) : null}
    </View>
  );
}

/**
 * A line along a message and its replies. It is drawn in the margin, so that messages don't move when they get their
 * first reply.
 */
export const { THREAD_LINE, THREAD_ROOT } = StyleSheet.create({
  THREAD_LINE: { marginLeft: -MARGIN_H + 2, paddingLeft: MARGIN_H - 4, borderLeftWidth: 2 },
  THREAD_ROOT: { opacity: 0.8 },
});

/**
 * Keeps the touchable area as wide as the link instead of stretching it across the row.
 */
const styles = StyleSheet.create({
  link: { alignSelf: 'flex-start' },
});
