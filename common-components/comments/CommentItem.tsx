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
  /** The comment's place; nothing while it isn't drawn. */
  measure(): Promise<Measured | undefined>;
}

/** What all comments of a list have in common. */
export interface SharedCommentProps {
  /** Where the answer is written: the id of a comment input. */
  feedId: string;
  /** Whether the screen is in front. */
  active?: boolean;
  /** White with a shadow without one. */
  leftBubbleStyle?: StyleProp<ViewStyle>;
  /** Of the screen, for its players. */
  routeKey?: string;
  /** "Reply" was pressed: gets the comment's place. */
  onReplyPress?(commentId: string, frame: Measured): void;
  /** Shows the faces to choose from; without it a comment can be liked only. */
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
}

export interface CommentItemProps extends SharedCommentProps {
  id: string;
  /** Whether it is the one that the user has come for. */
  isHighlighted?: boolean;
  /** Whether it answers another one. */
  nested?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<CommentHandle>;
}

interface DrawnCommentProps extends Omit<CommentItemProps, 'id'> {
  comment: CommentInfo;
}

function Picture({ comment: { owner }, nested }: Pick<DrawnCommentProps, 'comment' | 'nested'>) {
  const token = useSelector(selectToken);
  const openUserPage = useOperation('openUserPage');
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
  const row = useRef<View>(null);
  useImperativeHandle(ref, () => ({ measure: () => measure(row.current) }), []);
  const changeFormValue = useOperation('changeFormValue');

  async function reply() {
    changeFormValue(getCommentFormId(feedId), 'threadId', id);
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

/** One comment by itself. Asks for it when it isn't there. */
export function CommentItem({ id, ...props }: CommentItemProps) {
  const comment = useSelector((state: RootState) => selectCommentInfos(state)?.get(id));
  const isBlocked = useSelector((state: RootState) => {
    const contact = selectContacts(state)?.get(comment?.owner?.id ?? '');
    return Boolean(contact?.blocking || contact?.blocked);
  });
  const getCommentInfos = useOperation('getCommentInfos');
  const isMissing = !isLoaded(comment);
  useEffect(() => {
    if (isMissing) void getCommentInfos([id]);
  }, [isMissing, id, getCommentInfos]);
  return !isBlocked && isValidCommentInfo(comment) ? <DrawnComment {...props} comment={comment!} /> : null;
}

const styles = StyleSheet.create({
  badge: { position: 'absolute', right: 0, bottom: 0 },
  body: { flex: 1 },
});
