import { HISTORY_PAGE, SEARCH_MODAL, SEARCH_RESULT_MODAL, type ScreenName } from 'zelto-app-base/model/screenNames';
import { type Done, pushScreen } from 'zelto-app-base/navigation/presentation';
import { getCurrentComponentId } from 'zelto-app-base/navigation/routeTracker';

/** What to search for: people or posts. */
export type SearchScope = 'user' | 'feed';

/** Several searches can be open on top of each other, so the id contains that of the screen below. */
function pushSearchScreen(componentName: ScreenName, passProps: object, isAnimated: boolean): Done {
  const componentId = `${getCurrentComponentId() ?? ''}/${componentName}`;
  return pushScreen({
    componentId,
    componentName,
    passProps: { searchId: componentId, ...passProps },
    options: { animations: { push: { enabled: isAnimated } } },
  });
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

export function openSearch(options: SearchOptions = {}): Done {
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

export function openSearchResult({ searchText, searchHistoryId, initTab = 'user' }: SearchedText = {}): Done {
  return pushSearchScreen(SEARCH_RESULT_MODAL, { searchText, searchHistoryId, initTab }, true);
}

export function openHistoryScreen(): Done {
  return pushScreen({ componentId: HISTORY_PAGE, componentName: HISTORY_PAGE });
}
