import { Navigation } from 'platform/navigation';
import { subscription, type Subscription } from 'platform/subscription';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';

type Count = (state: RootState) => number;

type BadgeText = (state: RootState) => string;

const badges = new Map<string, BadgeText>();

/** What stands on a tab now; nothing hides the badge. */
export function showBadge(tab: string, text: BadgeText): void {
  badges.set(tab, text);
}

/** On a tab that shows how much in it is unseen. */
export function countUnseen(tab: string, count: Count): void {
  showBadge(tab, (state) => shortenNumberWithPlusIndicator(count(state)));
}

countUnseen(NOTIFICATION_PAGE, selectNumberOfNotifications);

/** Keeps the badges of newly built tabs in step. Runs at every change of the store, so it passes on new texts only. */
export function watchBadges(): Subscription {
  const shown = new Map<string, string>();
  const update = () => {
    const state = store.getState();
    for (const [tab, text] of badges) {
      const badge = text(state);
      if (badge === (shown.get(tab) ?? '')) continue;
      shown.set(tab, badge);
      Navigation.mergeOptions(tab, { bottomTab: { badge } });
    }
  };
  update();
  return subscription(store.subscribe(update));
}
