import { identity } from 'es-toolkit';
import { useCallback, useEffect, useImperativeHandle, useRef, type ReactNode, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { usePull } from 'common-components/indicators/usePull';
import { useOperation } from 'common-components/registries';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import type { Measured } from 'platform/layout';
import { List, type ListHandle, type ListProps, type ScrollHandle } from 'platform/lists';
import { selectThreads } from 'zelto-app-base/comments/selectors';
import { AUTO_REFRESH_COMMENT_INTERVAL } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import { CommentItem } from './CommentItem';
import { useOrderedComments } from './useOrderedComments';

export interface CommentListHandle extends Pick<ScrollHandle, 'scrollToOffset'> {
  /** Moves on by so much, or back. */
  scrollMore(dy: number): void;
  /** Brings a comment into view, or the one that it answers. */
  scrollToComment(commentId?: string, threadId?: string): void;
}

type ListSettings = Pick<
  ListProps<string>,
  'keyboardDismissMode' | 'style' | 'contentContainerStyle' | 'onTouchStart' | 'onTouchEnd' | 'ListHeaderComponent'
>;

export interface CommentListProps extends ListSettings {
  /** A post, or the comment whose replies are listed. */
  threadId: string;
  /** Whether the screen is in front. */
  active?: boolean;
  /** Whether it is the card that the user is on: others show a few comments only. */
  focused?: boolean;
  latestFirst?: boolean;
  targetCommentId?: string;
  /** Brings the target into view as soon as it is there. */
  autoFocusHighlightComment?: boolean;
  /** How much further in the rows begin. */
  leftIndent?: number;
  /** Of a comment; white with a shadow without one. */
  leftBubbleStyle?: StyleProp<ViewStyle>;
  /** Of the screen, for its players. */
  routeKey?: string;
  /** "Reply" was pressed under a comment: gets the place of its row. */
  onReplyCommentPress?(commentId: string, frame: Measured): void;
  ref?: Ref<CommentListHandle>;
}

const PREVIEWED = 3;

/** The comments below a post or the replies to a comment, under a header of the host's. */
export function CommentList(props: CommentListProps) {
  const { threadId, active = true, focused = true, latestFirst = true, leftIndent = 0, ref, ...list } = props;
  const { getState } = useStore<RootState>();
  const ordered = useOrderedComments(threadId, latestFirst);
  const thread = useSelector((state: RootState) => selectThreads(state)?.get(threadId));
  const loadComments = useOperation('loadComments');
  const loadNextComments = useOperation('loadNextComments');

  const refresh = useCallback(
    (onDone?: () => void) => void loadComments({ threadId, isRefresh: true }, onDone, onDone),
    [loadComments, threadId],
  );
  const { isRefreshing, pull } = usePull(refresh, { patience: 2 * TIME_SEC, hapticFeedbackEnable: false });

  const wasActive = useRef(active);
  useEffect(() => {
    const updateTime = selectThreads(getState())?.get(threadId)?.updateTime ?? 0;
    if (active && !wasActive.current && Date.now() - updateTime > AUTO_REFRESH_COMMENT_INTERVAL) refresh();
    wasActive.current = active;
  }, [active, threadId, getState, refresh]);

  const scroller = useRef<ListHandle>(null);
  const offset = useRef(0);
  const ids = focused ? ordered : ordered.slice(0, PREVIEWED);
  useImperativeHandle(
    ref,
    () => ({
      scrollMore: (dy) => scroller.current?.scrollToOffset({ offset: Math.max(0, offset.current + dy), animated: true }),
      scrollToOffset: (target) => scroller.current?.scrollToOffset(target),
      scrollToComment(commentId, parentId) {
        const index = [commentId, parentId].map((id) => ids.indexOf(id ?? '')).find((found) => found >= 0);
        if (index !== undefined) scroller.current?.scrollToIndex({ index, animated: true, viewPosition: 1 });
      },
    }),
    [ids],
  );

  const renderItem = useCallback(
    (id: string): ReactNode => <CommentItem id={id} style={[styles.row, { marginLeft: MARGIN_H + leftIndent }]} />,
    [leftIndent],
  );
  const hasMore = Boolean(thread?.nextToken) && !thread?.loadingNext;
  return (
    <List
      {...list}
      ref={scroller}
      data={ids}
      keyOf={identity}
      renderItem={renderItem}
      estimatedItemSize={110}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      keyboardDismissMode={list.keyboardDismissMode ?? (DeviceInfo.isIos ? 'interactive' : 'none')}
      refreshing={isRefreshing}
      onRefresh={pull}
      onScroll={(event) => {
        offset.current = event.offset;
      }}
      onEndReached={active && hasMore ? () => void loadNextComments(threadId) : undefined}
      ListFooterComponent={<View style={styles.footer} />}
    />
  );
}

const styles = StyleSheet.create({
  row: { marginVertical: MARGIN_V, marginHorizontal: MARGIN_H },
  footer: { minHeight: 64 },
});
