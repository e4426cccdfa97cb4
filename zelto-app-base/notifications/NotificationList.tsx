/*
 * Shows the stored notifications as a list that refreshes, loads further pages and opens what a
 * row is about. The rows come from the store: the component sorts their ids and passes each id to
 * a row. Refreshing and paging dispatch operations that update the store, while the component
 * itself only keeps the outcome of the last load and whether a page is loading. These two,
 * together with the load-more token, decide the footer, the empty view and whether scrolling may
 * load more.
 */
import { identity } from 'es-toolkit';
import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { usePull } from 'common-components/indicators/usePull';
import type { ActivityTarget } from 'common-components/notifications/activity';
import { NotificationRow } from 'common-components/notifications/NotificationRow';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { openFeedDetail } from 'zelto-app-base/comments/openers';
import {
  NOTIFICATION_TYPE_CHAT_CAM,
  NOTIFICATION_TYPE_FOLLOW,
  NOTIFICATION_TYPE_SYSTEM_ALERT,
  type Notification,
} from 'zelto-app-base/model/notifications';
import { openUserPage } from 'zelto-app-base/people/openers';
import { openLearnMore } from 'zelto-app-base/shell/openers';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonHints } from 'zelto-app-base/strings/common';
import { loadMoreNotificationList, refreshNotificationList, seenNotifications } from './operations';
import type { NotificationState } from './state';
import { useAutomaticRefresh } from './useAutomaticRefresh';

/**
 * Sorts by the negated time, and a missing time counts as 0, which puts it last. Times of 100,
 * none and 300 give the keys -100, 0 and -300, so the order is 300, 100, none.
 */
function newestFirst(notifications: NotificationState['notifications']): string[] {
  return notifications
    .valueSeq()
    .sortBy(({ createdTimeMs }) => -(createdTimeMs || 0))
    .map(({ id }) => id)
    .toArray();
}

interface NotificationListProps {
  /** A new number each time the user opens the list, 0 while it is hidden. */
  visit: number;
}

/** The user's activity notifications, newest first. */
export function NotificationList({ visit }: NotificationListProps) {
  const dispatch = useDispatch<Dispatch>();
  const notifications = useSelector((state: RootState) => state.notificationState.notifications);
  const loadMoreToken = useSelector((state: RootState) => state.notificationState.loadMoreToken);
  // False for an undefined token as well as for one that marks the end; `isOutdated` below tells
  // the two apart.
  const hasMore = Boolean(loadMoreToken);
  const ids = useMemo(() => newestFirst(notifications), [notifications]);

  // Undefined until the first load ends. Refreshing and paging share it, so the one that finishes
  // last decides what the footer shows.
  const [outcome, setOutcome] = useState<Outcome>();
  const isInFront = visit > 0;
  const refresh = useCallback(
    async (onDone?: () => void) => {
      // don't clear the count while the list is hidden
      setOutcome((await dispatch(refreshNotificationList(isInFront))) ? 'loaded' : 'failed');
      // Runs after a failed load too, so that whoever waits for the end isn't left waiting.
      onDone?.();
    },
    [dispatch, isInFront],
  );
  useAutomaticRefresh(visit, refresh);
  const { isRefreshing, pull } = usePull(refresh);

  // While this is set, the list gets no `onEndReached`, so scrolling can't request the same page
  // twice. A failed load also withholds it, which leaves the retry to the footer instead of
  // repeating it on each scroll.
  const [isPaging, setPaging] = useState(false);
  async function loadMore() {
    setPaging(true);
    setOutcome((await dispatch(loadMoreNotificationList())) ? 'loaded' : 'failed');
    setPaging(false);
  }

  const openChatCamPlayer = useOperation('openChatCamPlayer');
  // Memoized because `renderRow` depends on it: a new function on each render would make the rows
  // render again.
  const open = useCallback(
    (id: string, type: Notification['type'], target: ActivityTarget) => {
      const { threadId, contentId, contentType, ownerId, streamerId } = target;
      // Not awaited, so the target opens without waiting for the notification to be marked as
      // seen.
      void dispatch(seenNotifications([id]));
      switch (type) {
        case NOTIFICATION_TYPE_SYSTEM_ALERT:
          dispatch(openLearnMore());
          break;
        case NOTIFICATION_TYPE_CHAT_CAM:
          void openChatCamPlayer({ streamerId });
          break;
        case NOTIFICATION_TYPE_FOLLOW:
          // Without an owner there is no page to open, and the press only marks the notification
          // as seen.
          if (ownerId) dispatch(openUserPage({ id: ownerId }));
          break;
        // The remaining types are treated as being about a post: the thread is the post to open
        // and the content is the comment to show in it.
        default:
          dispatch(openFeedDetail({ id: threadId, targetCommentId: contentId, contentType }));
      }
    },
    [dispatch, openChatCamPlayer],
  );
  const renderRow = useCallback((id: string) => <NotificationRow id={id} onPress={open} />, [open]);

  const isEmpty = ids.length === 0;
  // an undefined token means that rows were only removed because of their age; refreshing brings them back
  const isOutdated = loadMoreToken === undefined;
  const nextPage = hasMore && <LoadingPlaceholder style={styles.nextPage} />;
  // A retry continues with the next page if there is one and otherwise refreshes the list.
  const footer = outcome === 'failed' ? <LoadFailure load={hasMore ? loadMore : refresh} /> : nextPage;
  return (
    <List
      isCounted
      data={ids}
      keyOf={identity}
      renderItem={renderRow}
      estimatedItemSize={92}
      showsVerticalScrollIndicator={false}
      refreshing={isRefreshing}
      onRefresh={pull}
      onEndReached={hasMore && outcome === 'loaded' && !isPaging ? loadMore : undefined}
      contentContainerStyle={isEmpty && styles.empty}
      ListEmptyComponent={
        <EmptyList outcome={outcome} load={refresh} loading={<LoadingIndicator />}>
          {isOutdated ? <LoadingIndicator /> : <Text style={styles.hint}>{commonHints.listIsEmpty}</Text>}
        </EmptyList>
      }
      ListFooterComponent={<View style={styles.footer}>{!isEmpty && footer}</View>}
    />
  );
}

/**
 * `flexGrow` stretches the content of an empty list to the full height, without which the hint
 * would not be centred vertically.
 */
const styles = StyleSheet.create({
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  hint: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
  nextPage: { alignItems: 'center', justifyContent: 'center', height: 64 },
  footer: { paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT },
});
