import { StyleSheet, View } from 'react-native';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { sortReplys } from 'zelto-app-base/model/sorting';
import { Comment, type SharedCommentProps } from './Comment';
import { MissingReplies } from './MissingReplies';
import { useOrderedComments } from './useOrderedComments';

/** The replies to a comment, oldest first: the newest few, until the user asks for more. */
export function CommentReplies({ id, ...shared }: SharedCommentProps & { id: string }) {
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

const styles = StyleSheet.create({
  replies: { marginLeft: 2 * MARGIN_H },
  reply: { marginVertical: MARGIN_V },
});
