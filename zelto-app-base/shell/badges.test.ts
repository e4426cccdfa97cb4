import { beforeEach, expect, it, vi } from 'vitest';
import { Navigation } from 'platform/navigation';
import { changeNumberOfNotifications } from 'zelto-app-base/notifications/state';
import { store } from 'zelto-app-base/store/store';
import { watchBadges } from './badges';
import { changeOrientation } from './state';

const shown: unknown[] = [];

beforeEach(() => {
  shown.length = 0;
  vi.spyOn(Navigation, 'mergeOptions').mockImplementation((id, { bottomTab }) => {
    shown.push([id, bottomTab?.badge]);
  });
});

it('passes on to a tab each new count, also the one that newly built tabs start with', () => {
  store.dispatch(changeNumberOfNotifications(3));
  const badges = watchBadges();
  store.dispatch(changeOrientation('landscape'));
  store.dispatch(changeNumberOfNotifications(12));
  store.dispatch(changeNumberOfNotifications(0));
  badges.remove();
  store.dispatch(changeNumberOfNotifications(1));
  expect(shown).toEqual(['3', '9+', ''].map((badge) => ['NOTIFICATION_PAGE', badge]));
});
