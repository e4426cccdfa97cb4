import { Navigation } from 'platform/navigation';
import { subscription, type Subscription } from 'platform/subscription';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';

type Count = (state: RootState) => number;

/** The tabs that show how much in them is unseen. */
const countedTabs = new Map<string, Count>([[NOTIFICATION_PAGE, selectNumberOfNotifications]]);

/** For tabs whose contents join the store later. */
export function countUnseen(tab: string, count: Count): void {
  countedTabs.set(tab, count);
}

/** Keeps the badges of newly built tabs in step. Runs at every change of the store, so it passes on new counts only. */
export function watchBadges(): Subscription {
  const shown = new Map<string, number>();
  const update = () => {
    const state = store.getState();
    for (const [tab, select] of countedTabs) {
      const count = select(state);
      if (count === (shown.get(tab) ?? 0)) continue;
      shown.set(tab, count);
      Navigation.mergeOptions(tab, { bottomTab: { badge: shortenNumberWithPlusIndicator(count) } });
    }
  };
  update();
  return subscription(store.subscribe(update));
}
