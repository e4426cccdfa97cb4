/*
 * Installs the real listeners and sends them presses, back actions and opened screens, while
 * dialogs are mocked and navigation calls are spied on. The store and the route tracker are the
 * real ones and are shared by the tests, so a test itself sets the session, route or settings it
 * depends on.
 */
import { interstitial } from 'platform/ads';
import { alert } from 'platform/dialogs';
import { Navigation } from 'platform/navigation';
import { answerBack } from 'platform/navigation/back';
import { expect, it, vi } from 'vitest';
import {
  FEED_DETAIL_PAGE,
  NOTIFICATION_PAGE,
  TOP_BAR_SEARCH_BUTTON_ID,
  TOP_BAR_VIDEO_LIST_BUTTON_ID,
} from 'zelto-app-base/model/screenNames';
import { appearRoute, getCurrentTabIndex, setCurrentTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { getAppBaseConfigs, setAppBaseConfigs } from './configuration';
import { installListeners } from './listeners';
import { openLogScreen } from './openers';

vi.mock('platform/dialogs');

it.each([TOP_BAR_SEARCH_BUTTON_ID, TOP_BAR_VIDEO_LIST_BUTTON_ID])(
  'asks only guests to sign in when they press "%s"',
  (buttonId) => {
    vi.spyOn(Navigation, 'push').mockResolvedValue('');
    const onButtonPressed = vi.spyOn(Navigation, 'onButtonPressed');
    installListeners();
    const pressAs = (isGuest: boolean) => {
      vi.mocked(alert).mockClear();
      store.dispatch(openSession({ token: 'token', userId: 'lan' }, isGuest));
      // The spy has recorded the handler that `installListeners` registered, so calling it here
      // stands for a press.
      onButtonPressed.mock.lastCall![0]({ buttonId, componentId: 'HOME_PAGE' });
    };
    pressAs(true);
    expect(alert).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: commonLabels.login }));
    pressAs(false);
    expect(alert).not.toHaveBeenCalled();
  },
);

it('goes back from the root of another tab to the first tab, but not from other screens', () => {
  installListeners();
  setCurrentTabIndex(3);
  // A detail page above the root of tab 3 makes `returnToFirstTab` return false, so the tab index
  // stays 3.
  appearRoute('post', FEED_DETAIL_PAGE);
  expect([answerBack(), getCurrentTabIndex()]).toEqual([false, 3]);
  appearRoute(NOTIFICATION_PAGE, NOTIFICATION_PAGE);
  expect([answerBack(), getCurrentTabIndex()]).toEqual([true, 0]);
});

it('may show an ad after a screen was opened', async () => {
  installListeners();
  setAppBaseConfigs({ ...getAppBaseConfigs(), adMob: { enable: true, testInterstitial: true } });
  vi.spyOn(interstitial, 'loaded').mockReturnValue(true);
  const show = vi.spyOn(interstitial, 'show').mockReturnValue();
  // The first opening fails like a script that can't be loaded, the second succeeds. The expected
  // number of ads is therefore 0 after the first round and 1 after the second.
  const showModal = vi
    .spyOn(Navigation, 'showModal')
    .mockRejectedValueOnce(new Error('Importing a module script failed.'))
    .mockResolvedValue('');
  for (const times of [0, 1]) {
    store.dispatch(openLogScreen());
    await vi.waitFor(() => expect(showModal).toHaveBeenCalledTimes(times + 1));
    // Lets pending promise callbacks run; without it the count of 0 could pass before an ad had a
    // chance to show.
    await new Promise(setImmediate);
    expect(show).toHaveBeenCalledTimes(times);
  }
});
