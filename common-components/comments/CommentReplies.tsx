/*
 * Lists the replies below a comment, indented, with the line about missing replies above them.
 * CommentReplies first decides whether there is anything to list, and Replies then orders the ids
 * and draws each one as a nested comment.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import { sortReplys } from 'zelto-app-base/model/sorting';
import type { RootState } from 'zelto-app-base/store/types';
import { Comment, type SharedCommentProps } from './Comment';
import { MissingReplies } from './MissingReplies';
import { useOrderedComments } from './useOrderedComments';

interface CommentRepliesProps extends SharedCommentProps {
  id: string;
}

/**
 * Kept apart from CommentReplies so that comments without replies don't pay for the ordering.
 */
function Replies({ id, ...shared }: CommentRepliesProps) {
  const replyIds = useOrderedComments(id, sortReplys);
  return (
    <View style={styles.replies}>
      <MissingReplies id={id} />
      {replyIds.map((replyId) => (
        <Comment key={replyId} {...shared} id={replyId} nested style={styles.reply} />
      ))}
    </View>
  );
}

/** The replies to a comment, oldest first: the newest few, until the user asks for more. */
export function CommentReplies(props: CommentRepliesProps) {
  // Either sign is enough. A count of 2 with none loaded still needs the line for loading them,
  // and a loaded reply appears even if the count is 0 or unknown.
  const hasReplies = useSelector((state: RootState) => {
    const { numberOfReplys = 0 } = selectCommentInfos(state)?.get(props.id) ?? {};
    return numberOfReplys > 0 || Boolean(selectThreads(state)?.get(props.id)?.commentIds.size);
  });
  return hasReplies ? <Replies {...props} /> : null;
}

const styles = StyleSheet.create({
  replies: { marginLeft: 2 * MARGIN_H },
  reply: { marginVertical: MARGIN_V },
});
