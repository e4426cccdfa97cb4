import { omit } from 'es-toolkit';
import { memo } from 'react';
import { Comment, type CommentProps } from './Comment';
import { CommentReplies } from './CommentReplies';

interface CommentItemProps extends Omit<CommentProps, 'nested' | 'children'> {
  replyHidden?: boolean;
}

/** A comment with the replies to it. */
export const CommentItem = memo(function CommentItem({ replyHidden = false, ...props }: CommentItemProps) {
  const shared = omit(props, ['isHighlighted', 'style', 'ref']);
  return <Comment {...props}>{replyHidden ? null : <CommentReplies {...shared} />}</Comment>;
});
