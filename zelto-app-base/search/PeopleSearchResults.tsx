/*
 * Lists the users found for a search text and loads more at the end of the list. While there are
 * none, it passes the whole hook result to NoResults, which chooses between loading, failure and
 * nothing found. Choosing a user updates the search history before the user's page opens, so the
 * recent searches keep the person and not the text.
 */
import { StyleSheet } from 'react-native';
import { useDispatch } from 'react-redux';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { UserSummaryCard } from 'common-components/people/UserSummaryCard';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { List } from 'platform/lists';
import { openUserPage } from 'zelto-app-base/people/openers';
import type { Dispatch } from 'zelto-app-base/store/types';
import { addSearchHistory, removeSearchHistory } from './history/state';
import { NoResults } from './NoResults';
import type { SearchedText } from './openers';
import { useSearchResults } from './useSearchResults';

/**
 * Leaves out `initTab`, which only matters to the screen that holds the tabs.
 */
interface ResultsProps extends Omit<SearchedText, 'initTab'> {
  /** Id of the screen. */
  componentId: string;
}

export function PeopleSearchResults({ componentId, searchText, searchHistoryId }: ResultsProps) {
  const dispatch = useDispatch<Dispatch>();
  const people = useSearchResults('user', searchText);
  if (!people.items.length) return <NoResults {...people} searchText={searchText} />;

  /** Opens a person and adds them to the recent searches, where they replace the text that led to them. */
  function open(id: string) {
    // The user's id also serves as the id of the entry, so opening the same person again uses the
    // same id.
    dispatch(addSearchHistory({ type: 'user', id, payload: { contactId: id } }));
    if (searchHistoryId) dispatch(removeSearchHistory(searchHistoryId));
    dispatch(openUserPage({ componentId, id }));
  }
  // After a failure the footer offers to load again instead of showing the placeholder; at the end
  // of the results it is empty.
  function renderFooter() {
    if (people.hasFailed) return <LoadFailure load={people.load} />;
    return people.isEnd ? null : <LoadingPlaceholder style={styles.loading} />;
  }
  return (
    <List
      data={people.items}
      keyOf={({ id }) => id}
      renderItem={({ id }) => (
        <UserSummaryCard
          id={id}
          componentId={componentId}
          nameNumberOfLines={1}
          activeOpacity={0.9}
          onAvatarPress={open}
          onPress={open}
          style={styles.card}
        />
      )}
      sizes={{ '': 210 }}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      ListFooterComponent={renderFooter()}
      onEndReached={people.load}
    />
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, justifyContent: 'center', marginTop: 8, padding: MARGIN_H_MEDIUM, backgroundColor: 'white' },
  loading: { height: 64 },
});
