import { HISTORY_PAGE, SEARCH_MODAL, SEARCH_RESULT_MODAL, type ScreenName } from 'zelto-app-base/model/screenNames';
import { pushScreen } from 'zelto-app-base/navigation/presentation';
import { getCurrentComponentId } from 'zelto-app-base/navigation/routeTracker';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** What to search for: people or posts. */
export type SearchScope = 'user' | 'feed';

/** Several searches can be open on top of each other, so the id contains that of the screen below. */
function pushSearchScreen(componentName: ScreenName, passProps: object, isAnimated: boolean): ThunkAction<boolean> {
  return (dispatch) => {
    const componentId = `${getCurrentComponentId() ?? ''}/${componentName}`;
    return dispatch(
      pushScreen({
        componentId,
        componentName,
        passProps: { searchId: componentId, ...passProps },
        options: { animations: { push: { enabled: isAnimated } } },
      }),
    );
  };
}

export interface SearchOptions {
  /** Initial text of the search field. */
  searchText?: string;
  animated?: boolean;
  popGesture?: boolean;
  backButtonVisible?: boolean;
  /** The tab of results to open. */
  scope?: SearchScope;
}

export function openSearch(options: SearchOptions = {}): ThunkAction<boolean> {
  const { searchText, animated = false, popGesture = false, backButtonVisible = false, scope } = options;
  return pushSearchScreen(SEARCH_MODAL, { searchText, popGesture, backButtonVisible, scope }, animated);
}

export interface SearchedText {
  searchText?: string;
  /** Id of the text's entry in the search history. */
  searchHistoryId?: string;
  /** The tab to show first. */
  initTab?: SearchScope;
}

export function openSearchResult({ searchText, searchHistoryId, initTab = 'user' }: SearchedText = {}): ThunkAction<boolean> {
  return pushSearchScreen(SEARCH_RESULT_MODAL, { searchText, searchHistoryId, initTab }, true);
}

export function openHistoryScreen(): ThunkAction<boolean> {
  return pushScreen({ componentId: HISTORY_PAGE, componentName: HISTORY_PAGE });
}
