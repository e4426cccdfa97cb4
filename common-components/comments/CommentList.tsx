import { Suspense, useCallback, useEffect, useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useStore } from 'react-redux';
import { usePull } from 'common-components/indicators/usePull';
import type { ReactionSelectorHandle, ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { useOperation } from 'common-components/registries';
import { AVATAR_SIZE_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { currentTime } from 'platform/clock';
import type { Measured } from 'platform/layout';
import { List, type ListProps, type ScrollHandle } from 'platform/lists';
import { lazyPart, reportFaultyScript } from 'platform/scripts';
import { selectThreads } from 'zelto-app-base/comments/selectors';
import { AUTO_REFRESH_COMMENT_INTERVAL } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { sortComments } from 'zelto-app-base/model/sorting';
import type { RootState } from 'zelto-app-base/store/types';
import type { CommentHandle } from './CommentItem';
import { MissingReplies } from './MissingReplies';
import { ThreadEnd } from './ThreadEnd';
import { type CommentRow, useCommentRows } from './useCommentRows';
import { useCommentScroll, useOwnNews, useTarget } from './useCommentScroll';
import { useOrderedComments } from './useOrderedComments';
import { usePages } from './usePages';
import { useViews } from './useViews';

// loaded later, so that the post above the comments is drawn first
const CommentItem = lazyPart(() => import('./CommentItem').then((module) => module.CommentItem));
const ReactionSelector = lazyPart(() =>
  import('common-components/reactions/ReactionSelector').then((module) => module.ReactionSelector),
);

/** Loaded later: until then comments are drawn completely, even during fast scrolling. */
let passing: typeof import('./PassingComment') | undefined;

export interface CommentListHandle extends Pick<ScrollHandle, 'scrollToOffset'> {
  /** Scrolls by this distance, in either direction. */
  scrollMore(dy: number): void;
  /** Scrolls to a comment, or to the comment that it replies to. */
  scrollToComment(commentId?: string, threadId?: string): void;
  /** For comments in the header. */
  onRequestOpenReactionSelector(request: ReactionSelectorRequest): void;
}

type ListSettings = Pick<
  ListProps<CommentRow>,
  'keyboardDismissMode' | 'contentContainerStyle' | 'onTouchStart' | 'onTouchEnd' | 'ListHeaderComponent'
>;

export interface CommentListProps extends ListSettings {
  /** Id of a post, or of the comment whose replies are listed. */
  threadId: string;
  /** Whether the screen is in front. */
  active?: boolean;
  /** Whether it is the card that the user is on. Other cards show only a few comments. */
  focused?: boolean;
  /** If false, the oldest come first, and older pages are loaded by a button in the header. */
  latestFirst?: boolean;
  targetCommentId?: string;
  /** Whether to scroll to the target as soon as it is loaded. */
  autoFocusHighlightComment?: boolean;
  /** Extra indentation of the rows. */
  leftIndent?: number;
  /** Style of a comment; by default white with a shadow. */
  leftBubbleStyle?: StyleProp<ViewStyle>;
  /** Id of the screen, for its players. */
  routeKey?: string;
  /** Called when "Reply" is pressed, with the position of the comment. */
  onReplyCommentPress?(commentId: string, frame: Measured): void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<CommentListHandle>;
}

const PREVIEWED = 3;
/** Assumed height of a comment before it is drawn. */
const ROW_HEIGHT = 120;

const oldestFirst: typeof sortComments = (ids, comments) => sortComments(ids, comments, false);

/** Refreshes when the user returns to a thread that was not refreshed recently. */
function useAutomaticRefresh(active: boolean, threadId: string, refresh: () => void) {
  const { getState } = useStore<RootState>();
  const wasActive = useRef(active);
  useEffect(() => {
    const updateTime = selectThreads(getState())?.get(threadId)?.updateTime ?? 0;
    if (active && !wasActive.current && currentTime() - updateTime > AUTO_REFRESH_COMMENT_INTERVAL) refresh();
    wasActive.current = active;
  }, [active, threadId, getState, refresh]);
}

/** The comments on a post or the replies to a comment, below the caller's header. */
export function CommentList(props: CommentListProps) {
  const { threadId, active = true, focused = true, latestFirst = true, leftIndent = 0, style, ref } = props;
  const { targetCommentId, autoFocusHighlightComment = false, leftBubbleStyle, routeKey, onReplyCommentPress } = props;
  const { getState } = useStore<RootState>();
  const ordered = useOrderedComments(threadId, latestFirst ? sortComments : oldestFirst);
  const ids = focused ? ordered : ordered.slice(0, PREVIEWED);
  // one row for each comment, so that fast scrolling never has to draw a whole discussion in one frame
  const rows = useCommentRows(ids);
  const pages = usePages(threadId);

  const loadComments = useOperation('loadComments');
  const refresh = useCallback(
    async (onDone?: () => void) => {
      await loadComments({ threadId, isRefresh: true });
      onDone?.();
    },
    [loadComments, threadId],
  );
  const { isRefreshing, pull } = usePull(refresh, { patience: 2 * TIME_SEC, hapticFeedbackEnable: false });
  useAutomaticRefresh(active, threadId, refresh);

  const { frame, list, holdRow, getOffset, onScroll, scrollMore, scrollToComment } = useCommentScroll(rows);
  const views = useViews(rows, focused, getOffset);
  const isTargetThere = active && autoFocusHighlightComment && ids.includes(targetCommentId ?? '');
  useTarget(targetCommentId, isTargetThere, scrollToComment);
  useOwnNews(rows, scrollToComment);

  const selector = useRef<ReactionSelectorHandle>(null);
  const openSelector = useCallback(
    (request: ReactionSelectorRequest) => selector.current?.show(request, request.reactions, request.id),
    [],
  );
  useImperativeHandle(ref, () => ({
    scrollMore,
    scrollToComment,
    scrollToOffset: (target) => list.current?.scrollToOffset(target),
    onRequestOpenReactionSelector: openSelector,
  }));

  const lookOf = useCallback(
    ({ type, id }: CommentRow) => {
      const indent = leftIndent > 0 && { marginLeft: MARGIN_H + leftIndent };
      return {
        leftBubbleStyle,
        nested: type === 'reply',
        isHighlighted: type === 'comment' && id === targetCommentId,
        style: [type === 'comment' ? styles.row : styles.replies, type === 'reply' && styles.reply, indent],
      };
    },
    [leftBubbleStyle, targetCommentId, leftIndent],
  );
  const renderItem = useCallback(
    (row: CommentRow) => {
      const { type, key, id } = row;
      const look = lookOf(row);
      if (type === 'missing-replies') {
        return (
          <View style={look.style}>
            <MissingReplies id={id} />
          </View>
        );
      }
      return (
        <Suspense fallback={<View style={styles.coming} />}>
          <CommentItem
            id={id}
            ref={(comment: CommentHandle | null) => holdRow(key, comment)}
            {...look}
            {...{ active, routeKey }}
            feedId={threadId}
            onReplyPress={onReplyCommentPress}
            onRequestOpenReactionSelector={openSelector}
          />
        </Suspense>
      );
    },
    [lookOf, active, routeKey, threadId, onReplyCommentPress, openSelector, holdRow],
  );
  useEffect(() => {
    if (!passing) void import('./PassingComment').then((script) => (passing = script), reportFaultyScript);
  }, []);
  const renderPassing = useCallback(
    (row: CommentRow) => {
      const comment = row.type === 'missing-replies' ? undefined : passing?.selectWords(getState(), row.id);
      return passing && comment ? <passing.PassingComment comment={comment} {...lookOf(row)} /> : renderItem(row);
    },
    [getState, renderItem, lookOf],
  );
  // with the oldest first, the list ends with the page that is loaded first
  const isEnd = latestFirst ? pages.isComplete : pages.hasBegun;
  const canLoad = active && focused && !isEnd && !pages.isLoading && !pages.hasFailed;
  return (
    <View ref={frame} style={[styles.frame, style]}>
      <List
        key={threadId}
        ref={list}
        data={rows}
        keyOf={({ key }) => key}
        renderItem={renderItem}
        renderPassing={renderPassing}
        estimatedItemSize={ROW_HEIGHT}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="always"
        keyboardDismissMode={props.keyboardDismissMode ?? (DeviceInfo.isIos ? 'interactive' : 'none')}
        refreshing={isRefreshing}
        onRefresh={pull}
        onScroll={onScroll}
        onEndReached={canLoad ? pages.load : undefined}
        onTouchStart={props.onTouchStart}
        onTouchEnd={props.onTouchEnd}
        inView={[views]}
        contentContainerStyle={props.contentContainerStyle}
        ListHeaderComponent={props.ListHeaderComponent}
        ListFooterComponent={<ThreadEnd {...{ threadId, pages, isEnd }} count={ids.length} isPreview={!focused} />}
      />
      <Suspense>
        <ReactionSelector ref={selector} />
      </Suspense>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0 },
  row: { marginTop: 2 * MARGIN_V, marginHorizontal: MARGIN_H },
  // aligned with the text of the comment, beside the picture
  replies: { paddingLeft: AVATAR_SIZE_MEDIUM + 3 * MARGIN_H, marginHorizontal: MARGIN_H },
  reply: { marginVertical: MARGIN_V },
  coming: { height: ROW_HEIGHT },
});
