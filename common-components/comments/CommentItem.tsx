import { omit } from 'es-toolkit';
import { Comment, type CommentProps } from './Comment';
import { CommentReplies } from './CommentReplies';

interface CommentItemProps extends Omit<CommentProps, 'nested' | 'children'> {
  replyHidden?: boolean;
}

/** A comment with the replies to it. */
export function CommentItem({ replyHidden = false, ...props }: CommentItemProps) {
  const shared = omit(props, ['isHighlighted', 'style', 'ref']);
  return <Comment {...props}>{replyHidden ? null : <CommentReplies {...shared} />}</Comment>;
}
