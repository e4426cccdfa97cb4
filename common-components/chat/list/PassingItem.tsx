import { View } from 'react-native';
import { PassingMessage, selectPassingMessage } from 'common-components/chat/message/PassingMessage';
import { OUT_MESSAGE_BUBBLE_COLOR, PRIMARY_DARK } from 'common-components/theme/colors';
import { madeOnce } from 'platform/styles';
import { selectTopicColor } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { selectTargetId } from 'zelto-app-base/chat/sending/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { PassingReplyInput } from './FakeReplyInput';
import { LISTED, type ListedMessageProps, selectCanHaveReplies } from './ListedMessage';
import { PassingLink } from './RepliesLink';
import { countReplies } from './replying';
import { getShownReplies, THREAD_LINE, THREAD_ROOT } from './ThreadItem';

type PassingItemProps = Omit<ListedMessageProps, 'isLast'> & { width: number };

/** Data for the simplified version of an item. Undefined if its height isn't known in advance. */
export function selectPassingItem(state: RootState, item: PassingItemProps) {
  const { messageId, listId, isThread, olderId, messageTopicHidden: topicHidden } = item;
  // The message that is the current target of the composer gets no simplified version.
  if (selectTargetId(state, listId) === messageId) return undefined;
  const message = selectMessages(state).get(messageId);
  const replies = selectMessageThreads(state).get(messageId);
  const hasReplies = Boolean(replies?.messageIds.length);
  // The merge button is hidden if the message has replies, if the list hides it, or if the older
  // message can't have replies. The replies below inherit this row and so have no merge button
  // either.
  const row = {
    ...item,
    topicHidden,
    backgroundColor: message?.ownerId === selectUserId(state) ? OUT_MESSAGE_BUBBLE_COLOR : undefined,
    mergeThreadButtonHidden: hasReplies || item.mergeThreadButtonHidden || !selectCanHaveReplies(state, olderId),
  };
  const root = selectPassingMessage(state, row);
  // Without replies, the result holds only the message itself, or is undefined if that can't be
  // simplified.
  if (!root || !replies || !hasReplies) return root && { root };
  // Outside a thread no reply is drawn, so the link counts all of them.
  if (!isThread) return { root, count: countReplies(replies) };

  // Uses the same function as ThreadItem, so both show the same replies in the same order.
  const shown = getShownReplies(replies.messageIds, replies.visibleCount);
  const drawn = shown.map(({ id }) => selectPassingMessage(state, { ...row, messageId: id, topicHidden: true }));
  // A single reply that can't be simplified rules out the whole item. After this check, the filter
  // below removes nothing and only narrows the type.
  if (drawn.includes(undefined)) return undefined;
  // With 6 replies of which 2 are shown, count is 4. hasInput follows the rule of ThreadItem,
  // where the callback decides about the field at the end.
  return {
    root,
    count: countReplies(replies) - shown.length,
    replies: drawn.filter((reply) => reply !== undefined),
    color: selectTopicColor(state, message?.topicId) ?? PRIMARY_DARK,
    hasInput: Boolean(item.onReplyButtonPress),
  };
}

/** Simplified version of a list item for fast scrolling, with exactly the same height. */
export function PassingItem({ root, count = 0, replies, color, hasInput }: NonNullable<ReturnType<typeof selectPassingItem>>) {
  // The presence of replies tells a thread from a message with a mere link, and the link is worded
  // accordingly.
  const wording = replies ? commonHints.viewMoreMessageReplies : commonHints.viewMessageReplies;
  // Without hidden replies there is no link. The default of 0 covers messages that have no replies
  // at all.
  const link = count > 0 ? <PassingLink wording={wording} count={count} /> : null;
  if (!replies) {
    return (
      <View style={LISTED}>
        <PassingMessage {...root} />
        {link}
      </View>
    );
  }
  // Same order as in ThreadItem: message, link to older replies, replies, reply field. The key is
  // the position, so a view is reused for whichever reply takes its place.
  return (
    <View style={LISTED}>
      <View style={[THREAD_LINE, madeOnce({ borderLeftColor: color })]}>
        <PassingMessage {...root} style={THREAD_ROOT} />
        {link}
        {replies.map((reply, place) => (
          <PassingMessage key={place} {...reply} />
        ))}
        {hasInput ? <PassingReplyInput /> : null}
      </View>
    </View>
  );
}
