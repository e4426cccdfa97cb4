import { memo } from 'react';
import { Comment, type CommentProps } from './Comment';
import { CommentReplies } from './CommentReplies';

interface CommentItemProps extends Omit<CommentProps, 'nested' | 'children'> {
  replyHidden?: boolean;
}

/** A comment with the replies to it. */
export const CommentItem = memo(function CommentItem({ replyHidden = false, ...props }: CommentItemProps) {
  const { id, feedId, active, leftBubbleStyle, routeKey, onReplyPress } = props;
  const shared = { id, feedId, active, leftBubbleStyle, routeKey, onReplyPress };
  return <Comment {...props}>{replyHidden ? null : <CommentReplies {...shared} />}</Comment>;
});
