import { Navigation } from 'platform/navigation';
import { subscription, type Subscription } from 'platform/subscription';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';

type Count = (state: RootState) => number;

type BadgeText = (state: RootState) => string;

const badges = new Map<string, BadgeText>();

/** Sets the function for a tab's badge text. An empty text hides the badge. */
export function showBadge(tab: string, text: BadgeText): void {
  badges.set(tab, text);
}

/** Shows the number of unseen items on a tab. */
export function countUnseen(tab: string, count: Count): void {
  showBadge(tab, (state) => shortenNumberWithPlusIndicator(count(state)));
}

countUnseen(NOTIFICATION_PAGE, selectNumberOfNotifications);

/** Updates the badges of new tabs. Guests have none. */
export function watchBadges(): Subscription {
  const shown = new Map<string, string>();
  // called on every store change, so it passes on only changed texts
  const update = () => {
    const state = store.getState();
    for (const [tab, text] of badges) {
      const badge = isLogin(state) ? text(state) : '';
      if (badge === (shown.get(tab) ?? '')) continue;
      shown.set(tab, badge);
      Navigation.mergeOptions(tab, { bottomTab: { badge } });
    }
  };
  update();
  return subscription(store.subscribe(update));
}
