/*
 * Draws the posts of one stored page, sorted and optionally cut to a limit, and keeps that page
 * filled. Mounting, a new session and pulling down load the first page through the same refresh,
 * and reaching the end asks for the next one. Results are not handed back to the component: the
 * operations write them to the store, and the selectors bring them into the rows and the footer.
 * Rows coming into view are reported as viewed and decide which video plays.
 */
import { memo, type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { FeedActivity } from 'common-components/posts/FeedActivity';
import { FeedInfo, type FeedInfoProps } from 'common-components/posts/FeedInfo';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_GAP, MARGIN_V } from 'common-components/theme/dimensions';
import { BODY2_TEXT, CARD_SHADOW_CONTAINER, FULL_FLEX, POST_COLUMN } from 'common-components/theme/styles';
import { type InViewRule, List, type RowInView } from 'platform/lists';
import { autoPlay, setActivePlayer } from 'zelto-app-base/media/operations';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { FEED_TARGET_TYPE_USER, type FeedSort, type FeedTargetType, SUB_CATEGORY_LATEST } from 'zelto-app-base/model/categories';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { isDraft, isPublished } from 'zelto-app-base/model/posts';
import { sortFeeds } from 'zelto-app-base/model/sorting';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { viewFeeds } from 'zelto-app-base/posts/operations';
import { selectPostInfos, selectUnpublished } from 'zelto-app-base/posts/selectors';
import { selectPerson, selectUserId } from 'zelto-app-base/session/selectors';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { loadPosts, loadNextPosts } from './operations';
import { hasLoadFailed, selectPages, withUnpublished } from './selectors';
import { getPageId } from './state';

/**
 * The page id and the sort together select the stored page, so both must be the same for drawing
 * and for loading.
 */
interface VerticalListProps {
  /** The list to show: a user, a topic, a hash tag or the videos. */
  pageId: string;
  sort?: FeedSort;
  targetType?: FeedTargetType;
  /** Whether the list is visible. Only then do posts count as viewed and videos play. */
  active?: boolean;
  sortField?: 'createdTimeMs' | 'heat' | 'sortValue';
  /**
   * Zero or less shows all posts.
   */
  limitSize?: number;
  topicHidden?: boolean;
  routeKey?: string;
  componentId?: string;
  feedStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  ListHeaderComponent?: ReactNode;
  /** Returns the player for a post's video. By default the list uses its own. */
  onGetPlayerId?(postId: string): string;
}

/** On tablets, posts are drawn as cards. */
export const FEED_CARD_STYLE: StyleProp<ViewStyle> = [DeviceInfo.isTablet && CARD_SHADOW_CONTAINER, POST_COLUMN];

/**
 * Shared by all lists of the app, to give each mounted list an id of its own.
 */
let listCount = 0;

function useRows({ pageId, sort = SUB_CATEGORY_LATEST, sortField = 'createdTimeMs', limitSize = 0 }: VerticalListProps) {
  const page = useSelector((state: RootState) => selectPages(state)?.get(getPageId({ pageId, sort })));
  // A page id that is no user's finds no contact, so topics and hash tags are never blocked here.
  const isBlocked = useSelector((state: RootState) => {
    const owner = selectContacts(state)?.get(pageId);
    return Boolean(owner?.blocked || owner?.blocking);
  });
  const postInfos = useSelector(selectPostInfos);
  const unpublished = useSelector(selectUnpublished);
  const userId = useSelector(selectUserId);
  // The posts are hidden in both directions of blocking, but the stored page stays untouched and
  // shows them again once neither side blocks.
  const feeds = isBlocked ? undefined : page?.feeds;
  const ids = useMemo(() => {
    // Comparing the whole page key limits this to the user's own latest posts. For the user lan,
    // the key "lan" matches, while "lan/mentioned" does not and gets no unpublished posts.
    const listed = getPageId({ pageId, sort }) === userId ? withUnpublished(feeds, unpublished) : feeds;
    const sorted = sortFeeds(listed, postInfos, sortField).map(({ id }) => id);
    // Cut after sorting, so a limit of 3 gives the first three in the chosen order and not just
    // any three of the unsorted set.
    return limitSize > 0 ? sorted.slice(0, limitSize) : sorted;
  }, [pageId, sort, feeds, unpublished, userId, postInfos, sortField, limitSize]);
  return { page, ids };
}

/** An unpublished post shows its status instead of reactions. */
function ListedPost({ onShowOptions, style, ...post }: FeedInfoProps) {
  // Selects a boolean instead of the record, so other changes to the post don't draw this row
  // again through this selector.
  const isPublic = useSelector((state: RootState) => isPublished(selectPostInfos(state)?.get(post.id)));
  return (
    <View style={[styles.post, style]}>
      {isPublic ? null : <FeedActivity id={post.id} />}
      <FeedInfo {...post} showReaction={isPublic} onShowOptions={isDraft(post.id) ? undefined : onShowOptions} />
    </View>
  );
}

/** A vertical list of posts that loads more when the user scrolls down. */
export const VerticalList = memo(function VerticalList(props: VerticalListProps) {
  const { pageId, sort = SUB_CATEGORY_LATEST, targetType = FEED_TARGET_TYPE_USER, active = true } = props;
  const { topicHidden, routeKey, feedStyle, style, onGetPlayerId } = props;
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<RootState>();
  const { page, ids } = useRows(props);
  const isOwn = useSelector((state: RootState) => selectUserId(state) === pageId);
  const showFeedOptions = useOperation('showFeedOptions');
  const showAvatarOptions = useOperation('showAvatarOptions');
  // The initializer keeps the id stable over later renders. A new id would change the player ids
  // of all rows and cut them off from their running videos.
  const [listId] = useState(() => `VerticalList-${(listCount += 1)}`);
  const [isRefreshing, setRefreshing] = useState(false);
  // True for the latest posts of a user, whoever that is. Topics, hash tags, videos and other
  // sorts are not such a page and offer no avatar options.
  const isOnOwnersPage = targetType === FEED_TARGET_TYPE_USER && sort === SUB_CATEGORY_LATEST;
  // With the list's own id in front, two lists that show the same post don't share a player.
  const getPlayerId = (id: string) => onGetPlayerId?.(id) ?? `${listId}:${id}`;

  const list = { pageId, sort, targetType };
  // The effect below depends on this function, so another page id, sort or target type also loads
  // the first page of the new list. An unstable function here would reload after every render.
  const refresh = useCallback(
    () => dispatch(loadPosts({ pageId, sort, targetType, refreshed: true })),
    [dispatch, pageId, sort, targetType],
  );
  const person = useSelector(selectPerson);
  // reload after signing in, because the posts were removed with the last session
  useEffect(() => void refresh(), [refresh, person]);

  // The two arguments have different uses: the changed rows tell which posts have just been seen,
  // while all rows in view are needed to choose the video.
  function view(inView: readonly RowInView[], changed: readonly RowInView[]) {
    // A hidden list must not touch the active player, which a list on another screen may be using
    // by now.
    if (!active) return;
    // Rows that have just left the view are among the changed ones too and don't count as seen.
    const seen = changed.filter((row) => row.inView).map(({ key }) => key);
    if (seen.length) void dispatch(viewFeeds(seen));
    // The network type is read when the view changes instead of being selected, so a switch of
    // network doesn't draw the list again. Without Wi-Fi or without a row in view there is no
    // candidate, and the active player is reset.
    const lowest = selectNetworkType(getState()) === NETWORK_STATE_WIFI ? inView.at(-1) : undefined;
    if (lowest) void dispatch(autoPlay(lowest.key, NETWORK_STATE_WIFI, false, getPlayerId(lowest.key)));
    else dispatch(setActivePlayer());
  }
  // Asks for 10 percent of a row over two seconds, so posts that are scrolled past quickly are not
  // reported.
  const viewed: InViewRule = { percent: 10, time: 2 * TIME_SEC, onChange: view };

  function renderFooter() {
    if (!page) return null;
    // Must come before the check of the token. A failed first page leaves the token undefined,
    // which would otherwise show as loading without end and offer no retry.
    if (hasLoadFailed(page)) return <LoadFailure load={refresh} />;
    // Only null marks the end; undefined means that no page has arrived yet.
    if (page.nextToken !== null) return <LoadingIndicator />;
    return <Text style={[BODY2_TEXT, styles.end]}>{commonLabels.endOfContent}</Text>;
  }
  return (
    <List
      data={ids}
      keyOf={(id) => id}
      style={[FULL_FLEX, style]}
      extraData={`${active} ${routeKey} ${topicHidden}`}
      estimatedItemSize={400}
      renderItem={(id) => (
        <ListedPost
          id={id}
          active={active}
          playerId={getPlayerId(id)}
          routeKey={routeKey}
          initExpanded
          collapseMedia
          topicHidden={topicHidden}
          writeCommentButtonHidden={false}
          chatButtonHidden
          isOnOwnersPage={isOnOwnersPage}
          onShowAvatarOptions={isOnOwnersPage && !isOwn ? showAvatarOptions : undefined}
          onShowOptions={isOwn ? showFeedOptions : undefined}
          componentId={props.componentId}
          style={feedStyle}
        />
      )}
      ListHeaderComponent={props.ListHeaderComponent}
      ListFooterComponent={<View style={styles.footer}>{renderFooter()}</View>}
      refreshing={isRefreshing}
      onRefresh={() => {
        // A separate flag, because the loading state of the page is also set for the first load
        // and for further pages, which should not show the pull-down indicator.
        setRefreshing(true);
        void refresh().finally(() => setRefreshing(false));
      }}
      onEndReached={() => void dispatch(loadNextPosts(list))}
      inView={[viewed]}
    />
  );
});

const styles = StyleSheet.create({
  post: { marginTop: MARGIN_V, backgroundColor: 'white' },
  footer: { minHeight: BOTTOM_GAP, justifyContent: 'center' },
  end: { padding: MARGIN_V, textAlign: 'center', color: TEXT_BLACK_SECONDARY },
});
