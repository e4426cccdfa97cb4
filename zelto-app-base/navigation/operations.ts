import { Navigation } from 'platform/navigation';
import { ID_HOME_TAB } from 'zelto-app-base/model/screenNames';
import { setCurrentTabIndex } from './routeTracker';
import { ACTION_CHANGE_TAB, type NavigationAction } from './state';

/** Selects a tab at once. The caller must dispatch the returned action to update the store. */
export function changeTab(tabIndex: number): NavigationAction {
  setCurrentTabIndex(tabIndex);
  Navigation.mergeOptions(ID_HOME_TAB, { bottomTabs: { currentTabIndex: tabIndex } });
  return { type: ACTION_CHANGE_TAB, tabIndex };
}
