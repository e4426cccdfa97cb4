/*
 * Lists the posts found for a search text and loads more as the user scrolls. The hook supplies
 * the items and the state of loading, a store selector drops posts that are gone or have invalid
 * attachments, and what remains goes to the list or, if nothing does, to NoResults.
 */
import { StyleSheet, View } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { PADDING_V } from 'common-components/theme/dimensions';
import { List } from 'platform/lists';
import { isValidAttachments } from 'zelto-app-base/model/attachments';
import type { RootState } from 'zelto-app-base/store/types';
import { FoundPost, type FoundPostInfo } from './FoundPost';
import { NoResults } from './NoResults';
import { isPostGone } from './selectors';
import { useSearchResults } from './useSearchResults';

interface FeedSearchResultsProps {
  searchText?: string;
  /** Id of the screen. */
  componentId: string;
  /** Whether the list is visible and its videos may play. */
  active: boolean;
}

export function FeedSearchResults({ searchText, componentId, active }: FeedSearchResultsProps) {
  const found = useSearchResults<FoundPostInfo>('feed', searchText);
  const { items, isEnd, hasFailed, load } = found;
  // The filter builds a new array on each run, so `shallowEqual` compares the elements instead.
  // Without it every change in the store would render the list again.
  const posts = useSelector(
    (state: RootState) =>
      items.filter(({ id, owner, attachments }) => isValidAttachments(attachments) && !isPostGone(state, id, owner?.id)),
    shallowEqual,
  );
  if (!posts.length) return <NoResults {...found} searchText={searchText} />;

  // don't load more automatically after a failure
  const hasMore = !isEnd && !hasFailed;
  // Without a routeKey a post has no screen to play on, which keeps videos from playing while the
  // tab is hidden.
  const routeKey = active ? componentId : undefined;
  return (
    <List
      data={posts}
      keyOf={({ id }) => id}
      renderItem={(post) => <FoundPost post={post} componentId={componentId} routeKey={routeKey} />}
      estimatedItemSize={260}
      onEndReached={hasMore ? load : undefined}
      ListFooterComponent={
        <View style={styles.footer}>
          {hasMore ? <LoadingPlaceholder /> : null}
          {hasFailed ? <LoadFailure load={load} /> : null}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  footer: { justifyContent: 'center', minHeight: 32, padding: PADDING_V },
});
