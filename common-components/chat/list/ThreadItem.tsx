import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatMessageRow, type ChatMessageRowProps } from 'common-components/chat/message/ChatMessageRow';
import { askForSight, type OffsetFrame } from 'common-components/chat/offsetFrame';
import { AntDesign } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { selectTopicColor } from 'zelto-app-base/chat/conversations/selectors';
import type { MessageThread } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { FakeReplyInput } from './FakeReplyInput';
import { LINK_HIT_SLOP, RepliesLink } from './RepliesLink';
import { countReplies, useReplyTarget } from './replying';

interface ThreadItemProps {
  /** What the message that opened the thread is drawn with. */
  root: ChatMessageRowProps;
  listId?: string;
  topicId?: string;
  replies: MessageThread;
  /** Shows exactly so many of the newest. */
  maxVisibleCount?: number;
  onViewMoreReplies?(messageId: string): void;
}

/** The newest replies, in reading order. Without a count all of them. */
export const getShownReplies = (messageIds: MessageThread['messageIds'], count: number) =>
  (count > 0 ? messageIds.slice(0, count) : messageIds).toReversed();

/** A message with the replies to it, and room for another one. */
export function ThreadItem({ root, listId, topicId, replies, maxVisibleCount, onViewMoreReplies }: ThreadItemProps) {
  const { messageId, onReplyButtonPress, onAdjustOffset } = root;
  const { messageIds, visibleCount } = replies;
  const count = maxVisibleCount && maxVisibleCount > 0 ? maxVisibleCount : visibleCount;
  const shown = useMemo(() => getShownReplies(messageIds, count), [messageIds, count]);
  const { targetId, isReplying } = useReplyTarget(listId, [messageId, ...shown.map(({ id }) => id)]);
  const topicColor = useSelector((state: RootState) => selectTopicColor(state, topicId));
  const loadMoreChatReplies = useOperation('loadMoreChatReplies');

  const newestId = shown.at(-1)?.id;
  const closingInput = useRef<View>(null);
  /** The newest reply is seen with the room for the next one. */
  const showClosingInput = (_frame: OffsetFrame) => void askForSight(closingInput.current, onAdjustOffset);

  const missing = countReplies(replies) - shown.length;
  const viewMore = onViewMoreReplies ?? ((id: string) => void loadMoreChatReplies(id));
  const input = { messageId, isReplying, onReplyButtonPress, onAdjustOffset };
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

/** Runs beside what belongs together, in the margin of the list: a message stays where it is when it gets one. */
export const { THREAD_LINE, THREAD_ROOT } = StyleSheet.create({
  THREAD_LINE: { marginLeft: -MARGIN_H + 2, paddingLeft: MARGIN_H - 4, borderLeftWidth: 2 },
  THREAD_ROOT: { opacity: 0.8 },
});

const styles = StyleSheet.create({
  link: { alignSelf: 'flex-start' },
});
