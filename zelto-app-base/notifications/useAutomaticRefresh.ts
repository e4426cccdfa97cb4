import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { NOTIFICATION_LIST_AUTO_REFRESH_INTERVAL } from 'zelto-app-base/model/appConstants';
import type { RootState } from 'zelto-app-base/store/types';
import { selectNumberOfNotifications } from './selectors';

/** Lets the page come to the front first. */
const DELAY = 500;

/**
 * Refreshes as the user comes to the page, when there is something new, no list, or the last time was long ago.
 *
 * @param visit another number each time the page comes to the front, 0 while it is away
 */
export function useAutomaticRefresh(visit: number, refresh: () => void): void {
  const { getState } = useStore<RootState>();
  const lastTime = useRef(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    const now = Date.now();
    const isOld = now - lastTime.current >= NOTIFICATION_LIST_AUTO_REFRESH_INTERVAL;
    // a session that ended while the page was covered took the list along
    const isReset = getState().notificationState.loadMoreToken === undefined;
    if (!visit || !(isOld || isReset || selectNumberOfNotifications(getState()) > 0)) return;
    lastTime.current = now;
    clearTimeout(timer.current);
    timer.current = setTimeout(refresh, DELAY);
  }, [visit, refresh, getState]);
  useEffect(() => () => clearTimeout(timer.current), []);
}
