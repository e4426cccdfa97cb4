/*
 * Draws one comment or reply, given only its id. CommentItem takes the record from the store,
 * requests it if it is missing, and draws nothing while it is invalid or its author is blocked.
 * Otherwise DrawnComment puts the author's picture beside the bubble and the media, which
 * CommentActions wraps with the controls. Pressing "Reply" starts a draft in the form of feedId
 * and then reports the place of the comment to the caller.
 */
import { useEffect, useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { OnlineBadge } from 'common-components/people/OnlineBadge';
import { UserAvatar } from 'common-components/people/UserAvatar';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { useOperation } from 'common-components/registries';
import { AVATAR_SIZE_MEDIUM, AVATAR_SIZE_SMALL } from 'common-components/theme/dimensions';
import { measure, type Measured } from 'platform/layout';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { getCommentFormId } from 'zelto-app-base/forms/selectors';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { isLoaded } from 'zelto-app-base/model/contents';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { CommentActions } from './CommentActions';
import { CommentBubble } from './CommentBubble';
import { CommentMedia } from './CommentMedia';
import { commentStyles } from './commentStyles';

export interface CommentHandle {
  /** Position of the comment; undefined while it isn't drawn. */
  measure(): Promise<Measured | undefined>;
}

/** Props shared by all comments of a list. */
export interface SharedCommentProps {
  /** Id of the comment form for replies. */
  feedId: string;
  /** Whether the screen is in front. */
  active?: boolean;
  /** By default white with a shadow. */
  leftBubbleStyle?: StyleProp<ViewStyle>;
  /** Id of the screen, for its players. */
  routeKey?: string;
  /** Called when "Reply" is pressed, with the position of the comment. */
  onReplyPress?(commentId: string, frame: Measured): void;
  /** Opens the reaction picker. Without it the user can only like a comment. */
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
}

export interface CommentItemProps extends SharedCommentProps {
  id: string;
  /** Whether the user came to see this comment. */
  isHighlighted?: boolean;
  /** Whether it is a reply. */
  nested?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<CommentHandle>;
}

/**
 * The id gives way to the record itself, so a comment is drawn only once its record is there.
 */
interface DrawnCommentProps extends Omit<CommentItemProps, 'id'> {
  comment: CommentInfo;
}

/**
 * The author's picture, with a badge if an online status is known. Replies get the small picture
 * and a badge of 8 instead of 12.
 */
function Picture({ comment: { owner }, nested }: Pick<DrawnCommentProps, 'comment' | 'nested'>) {
  const token = useSelector(selectToken);
  const openUserPage = useOperation('openUserPage');
  // Must stay below the hooks, which React needs to run in the same order at each drawing.
  if (!owner) return null;
  const { id, revision, onlineStatus, connect, isFriend } = owner;
  return (
    <View>
      <UserAvatar
        userId={id}
        token={token}
        changeKey={revision}
        size={nested ? AVATAR_SIZE_SMALL : AVATAR_SIZE_MEDIUM}
        onPress={() => void openUserPage({ id })}
      />
      {onlineStatus ? (
        <OnlineBadge
          status={onlineStatus.status}
          lastOnline={onlineStatus.lastOnline}
          connect={Boolean(connect)}
          isFriend={Boolean(isFriend)}
          height={nested ? 8 : 12}
          borderThick={1}
          limitOfflineTime={0}
          style={styles.badge}
        />
      ) : null}
    </View>
  );
}

function DrawnComment(props: DrawnCommentProps) {
  const { comment, feedId, active, isHighlighted = false, nested = false, leftBubbleStyle, routeKey, style, ref } = props;
  const { onReplyPress, onRequestOpenReactionSelector } = props;
  const { id } = comment;
  // The inner view, not the outer one that takes the caller's style: measured positions therefore
  // exclude margins set by a list.
  const row = useRef<View>(null);
  // The handle can stay the same for the whole life of the comment, since it looks up the row only
  // when measure is called.
  useImperativeHandle(ref, () => ({ measure: () => measure(row.current) }), []);
  const beginReply = useOperation('beginReply');

  // Chooses the comment as the target of the form before measuring, because measuring takes time
  // and the caller may open the keyboard as soon as it gets the position. If the row is gone by
  // then, onReplyPress is not called.
  async function reply() {
    beginReply(getCommentFormId(feedId) ?? '', id);
    const frame = await measure(row.current);
    if (frame) onReplyPress?.(id, frame);
  }
  return (
    <View
      role="article"
      aria-label={toInlineText(comment.owner?.name)}
      {...(isHighlighted && { 'aria-current': true })}
      style={style}
    >
      <View ref={row} style={[commentStyles.row, isHighlighted && commentStyles.highlighted]}>
        <Picture comment={comment} nested={nested} />
        <View style={styles.body}>
          <CommentActions
            comment={comment}
            onReply={() => void reply()}
            onRequestOpenReactionSelector={onRequestOpenReactionSelector}
          >
            <CommentBubble {...{ comment, leftBubbleStyle }} />
            <CommentMedia {...{ comment, active, routeKey }} />
          </CommentActions>
        </View>
      </View>
    </View>
  );
}

/** A single comment. Loads it if it is missing. */
export function CommentItem({ id, ...props }: CommentItemProps) {
  // Selects this one record, so that a comment isn't drawn again just because another one has
  // changed.
  const comment = useSelector((state: RootState) => selectCommentInfos(state)?.get(id));
  // Blocking counts in both directions. The result is a plain boolean, so other changes to the
  // contact don't cause a drawing.
  const isBlocked = useSelector((state: RootState) => {
    const contact = selectContacts(state)?.get(comment?.owner?.id ?? '');
    return Boolean(contact?.blocking || contact?.blocked);
  });
  const getCommentInfos = useOperation('getCommentInfos');
  const isMissing = !isLoaded(comment);
  // Requests once when the comment turns out to be missing, and again if the id changes or a
  // loaded record disappears. Redrawing alone never repeats the request, even if it brought
  // nothing.
  useEffect(() => {
    if (isMissing) void getCommentInfos([id]);
  }, [isMissing, id, getCommentInfos]);
  // This comes after the effect, so a comment that draws nothing is still requested. The assertion
  // on comment relies on isValidCommentInfo refusing undefined.
  return !isBlocked && isValidCommentInfo(comment) ? <DrawnComment {...props} comment={comment!} /> : null;
}

const styles = StyleSheet.create({
  badge: { position: 'absolute', right: 0, bottom: 0 },
  body: { flex: 1 },
});
