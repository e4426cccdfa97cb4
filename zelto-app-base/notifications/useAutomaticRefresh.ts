import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { NOTIFICATION_LIST_AUTO_REFRESH_INTERVAL } from 'zelto-app-base/model/appConstants';
import type { RootState } from 'zelto-app-base/store/types';
import { selectNumberOfNotifications } from './selectors';

/** Gives the page time to open first. */
const DELAY = 500;

/**
 * Refreshes when the user opens the page, if something is new, there is no list, or the last refresh was long ago.
 *
 * @param visit a new number each time the page is opened, 0 while it is hidden
 */
export function useAutomaticRefresh(visit: number, refresh: () => void): void {
  const { getState } = useStore<RootState>();
  const lastTime = useRef(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const now = Date.now();
    const isOld = now - lastTime.current >= NOTIFICATION_LIST_AUTO_REFRESH_INTERVAL;
    // signing out while the page was hidden has removed the list
    const isReset = getState().notificationState.loadMoreToken === undefined;
    if (!visit || !(isOld || isReset || selectNumberOfNotifications(getState()) > 0)) return;
    lastTime.current = now;
    clearTimeout(timer.current);
    timer.current = setTimeout(refresh, DELAY);
  }, [visit, refresh, getState]);
  useEffect(() => () => clearTimeout(timer.current), []);
}
