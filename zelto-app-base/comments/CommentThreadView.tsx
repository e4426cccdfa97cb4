import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CommentItem } from 'common-components/comments/CommentItem';
import { CommentList } from 'common-components/comments/CommentList';
import { LoginToComment } from 'common-components/comments/LoginToComment';
import { MissingReplies } from 'common-components/comments/MissingReplies';
import { usePages } from 'common-components/comments/usePages';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { isLoaded } from 'zelto-app-base/model/contents';
import { isLogin } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectCommentInfos, selectThreads } from './selectors';

interface CommentThreadViewProps {
  id: string;
  /** Whether the screen is in front. */
  active: boolean;
  /** Of the screen, for its players. */
  routeKey?: string;
  /** The reply that the user has come for. */
  targetCommentId?: string;
  /** Leads to the post, and there to the comment. */
  onRoute(postId: string, commentId: string): void;
}

/** The comment itself and, above its replies, the way to the post. */
function Head({ id, routeKey, onRoute }: CommentThreadViewProps) {
  const postId = useSelector((state: RootState) => selectCommentInfos(state)?.get(id)?.feed);
  const hasReplies = useSelector((state: RootState) => Boolean(selectThreads(state)?.get(id)?.commentIds.size));
  return (
    <View style={styles.head}>
      {postId ? (
        <Touchable style={styles.postLink} hitSlop={MARGIN_V} onPress={() => onRoute(postId, id)}>
          <Text style={styles.postLinkText}>{sentences.viewFullFeed}</Text>
        </Touchable>
      ) : null}
      <CommentItem id={id} feedId={id} replyHidden routeKey={routeKey} />
      {hasReplies ? (
        <View style={styles.olderReplies}>
          <MissingReplies id={id} />
        </View>
      ) : null}
    </View>
  );
}

/** In place of a comment that hasn't come, or that is gone. */
function MissingComment({ id }: Pick<CommentThreadViewProps, 'id'>) {
  const isGone = useSelector((state: RootState) => isLoaded(selectCommentInfos(state)?.get(id)));
  const { hasFailed, load } = usePages(id);
  if (isGone) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <Text style={styles.notice}>{commonLabels.contentNotFound}</Text>
      </View>
    );
  }
  return hasFailed ? <LoadFailure load={load} style={FULL_FLEX} /> : <LoadingPlaceholder style={FULL_FLEX} />;
}

/** A comment with the replies to it, oldest first. */
export function CommentThreadView(props: CommentThreadViewProps) {
  const { id, active, routeKey, targetCommentId } = props;
  const isValid = useSelector((state: RootState) => isValidCommentInfo(selectCommentInfos(state)?.get(id)));
  const isSignedIn = useSelector(isLogin);
  if (!isValid) return <MissingComment id={id} />;
  return (
    <View style={FULL_FLEX}>
      <CommentList
        threadId={id}
        active={active}
        routeKey={routeKey}
        latestFirst={false}
        leftIndent={AVATAR_SIZE_MEDIUM}
        targetCommentId={targetCommentId}
        autoFocusHighlightComment
        ListHeaderComponent={<Head {...props} />}
      />
      {isSignedIn ? null : <LoginToComment />}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { marginHorizontal: MARGIN_H, marginTop: MARGIN_V },
  postLink: { alignSelf: 'flex-end', justifyContent: 'center', minHeight: 28, marginBottom: MARGIN_V },
  postLinkText: { ...FLATTEN_STYLES.body1Text, color: PRIMARY_DARK },
  olderReplies: { marginLeft: AVATAR_SIZE_MEDIUM },
  notice: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY },
});
