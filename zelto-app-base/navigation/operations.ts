/*
 * Returns an action that selects a tab in the route tracker, the tab bar and the store, in that
 * order.
 */
import { Navigation } from 'platform/navigation';
import { ID_HOME_TAB } from 'zelto-app-base/model/screenNames';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { setCurrentTabIndex } from './routeTracker';
import { ACTION_CHANGE_TAB } from './state';

export function changeTab(tabIndex: number): ThunkAction<void> {
  return (dispatch) => {
    // Goes first, so code triggered by the next steps finds the new index.
    setCurrentTabIndex(tabIndex);
    Navigation.mergeOptions(ID_HOME_TAB, { bottomTabs: { currentTabIndex: tabIndex } });
    dispatch({ type: ACTION_CHANGE_TAB, tabIndex });
  };
}
