/*
 * Shows a comment as the header of a list of its replies. A valid comment in the store gets the
 * list; without one, MissingComment decides between a notice, a failure that can be retried and a
 * placeholder, and the list takes over once the comment is loaded. The header lies inside the list
 * but has to start replies and open the reaction selector there, so the list's ref is created at
 * the top and handed down to it.
 */
import { useRef, type RefObject } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { CommentItem } from 'common-components/comments/CommentItem';
import { CommentSection, type CommentSectionHandle } from 'common-components/comments/CommentSection';
import { UnsentCommentInput } from 'common-components/comments/UnsentCommentInput';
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
import type { RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectCommentInfos, selectThreads } from './selectors';

interface CommentThreadViewProps {
  id: string;
  /** Whether the screen is in front. */
  active: boolean;
  /** Id of the screen, for its video players. */
  routeKey?: string;
  /** The reply to scroll to. */
  targetCommentId?: string;
  /** Opens the post at the comment. */
  onRoute(postId: string, commentId: string): void;
}

interface HeadProps extends CommentThreadViewProps {
  /** Connects the comment with the list of its replies. */
  section: RefObject<CommentSectionHandle | null>;
}

/** The comment itself, with a link to its post above. */
function Head({ id, active, routeKey, onRoute, section }: HeadProps) {
  // Undefined while the comment names no post, in which case the link is left out.
  const postId = useSelector((state: RootState) => selectCommentInfos(state)?.get(id)?.feed);
  // Reduced to a boolean so that the header renders again when the first reply arrives or the last
  // one goes, not for each reply in between.
  const hasReplies = useSelector((state: RootState) => Boolean(selectThreads(state)?.get(id)?.commentIds.size));
  // The handlers below read section.current only when they are called, because the ref is still
  // empty while the header renders for the first time.
  return (
    <View style={styles.head}>
      {postId ? (
        <Touchable style={styles.postLink} hitSlop={MARGIN_V} onPress={() => onRoute(postId, id)}>
          <Text style={styles.postLinkText}>{sentences.viewFullFeed}</Text>
        </Touchable>
      ) : null}
      <CommentItem
        {...{ id, active, routeKey }}
        feedId={id}
        onReplyPress={(...pressed) => void section.current?.onReplyComment(...pressed)}
        onRequestOpenReactionSelector={(request) => section.current?.onRequestOpenReactionSelector(request)}
      />
      {hasReplies ? (
        <View style={styles.olderReplies}>
          <MissingReplies id={id} />
        </View>
      ) : null}
    </View>
  );
}

/** Shown when the comment is not loaded yet, failed to load or was deleted. */
function MissingComment({ id }: Pick<CommentThreadViewProps, 'id'>) {
  // This component is shown only for a comment that isn't valid, so one that counts as loaded here
  // won't appear by waiting longer.
  const isGone = useSelector((state: RootState) => isLoaded(selectCommentInfos(state)?.get(id)));
  // Has to stay above the return for a missing comment, since React needs the same hooks in each
  // render.
  const { hasFailed, load } = usePages(id);
  if (isGone) {
    return (
      <View style={FULL_FLEX}>
        <View style={FULL_FLEX_CENTER_ALL}>
          <Text style={styles.notice}>{commonLabels.contentNotFound}</Text>
        </View>
        <UnsentCommentInput id={id} />
      </View>
    );
  }
  // A failure takes precedence over the placeholder and gets the load function, so that the user
  // can try again.
  return hasFailed ? <LoadFailure load={load} style={FULL_FLEX} /> : <LoadingPlaceholder style={FULL_FLEX} />;
}

/** A comment with its replies, oldest first. */
export function CommentThreadView(props: CommentThreadViewProps) {
  const { id, active, routeKey, targetCommentId } = props;
  // Selecting only the validity spares the whole list a render when, say, the text of the comment
  // changes; the header selects what it needs itself.
  const isValid = useSelector((state: RootState) => isValidCommentInfo(selectCommentInfos(state)?.get(id)));
  // Created before the early return, because the same component goes on to render the list when
  // the comment arrives.
  const section = useRef<CommentSectionHandle>(null);
  if (!isValid) return <MissingComment id={id} />;
  return (
    <CommentSection
      ref={section}
      threadId={id}
      {...{ active, routeKey, targetCommentId }}
      autoFocusHighlightComment
      latestFirst={false}
      leftIndent={AVATAR_SIZE_MEDIUM}
      ListHeaderComponent={<Head {...props} section={section} />}
    />
  );
}

/**
 * The margin of olderReplies equals the leftIndent given to the list, which lines the control up
 * with the replies.
 */
const styles = StyleSheet.create({
  head: { marginHorizontal: MARGIN_H, marginTop: MARGIN_V },
  postLink: { alignSelf: 'flex-end', justifyContent: 'center', minHeight: 28, marginBottom: MARGIN_V },
  postLinkText: { ...FLATTEN_STYLES.body1Text, color: PRIMARY_DARK },
  olderReplies: { marginLeft: AVATAR_SIZE_MEDIUM },
  notice: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY },
});
