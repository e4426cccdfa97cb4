import { Navigation } from 'platform/navigation';
import { subscription, type Subscription } from 'platform/subscription';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';

/** The tabs that show how much in them is unseen. */
const COUNTED_TABS: readonly [tab: string, count: (state: RootState) => number][] = [
  [NOTIFICATION_PAGE, selectNumberOfNotifications],
];

/** Keeps the badges of newly built tabs in step. Runs at every change of the store, so it passes on new counts only. */
export function watchBadges(): Subscription {
  const shown = new Map<string, number>();
  const update = () => {
    const state = store.getState();
    for (const [tab, select] of COUNTED_TABS) {
      const count = select(state);
      if (count === (shown.get(tab) ?? 0)) continue;
      shown.set(tab, count);
      Navigation.mergeOptions(tab, { bottomTab: { badge: shortenNumberWithPlusIndicator(count) } });
    }
  };
  update();
  return subscription(store.subscribe(update));
}
