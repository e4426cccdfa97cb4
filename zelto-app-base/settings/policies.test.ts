/*
 * Plays through the offer of the comment rules with fake timers and a replaced showModal, so no
 * real time passes and no screen opens.
 */
import { Navigation } from 'platform/navigation';
import { expect, it, vi } from 'vitest';
import { LEARN_MORE_MODAL } from 'zelto-app-base/model/screenNames';
import { disappearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { offerCommentPolicy } from './policies';

it('shows the rules a while after the first comment, and only once for two comments in a row', async () => {
  vi.useFakeTimers();
  const showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue(LEARN_MORE_MODAL);
  void store.dispatch(offerCommentPolicy());
  await vi.advanceTimersByTimeAsync(4000);
  // The first offer is still waiting at this point. Both have passed the first check, so only the
  // check after the wait can stop the second.
  void store.dispatch(offerCommentPolicy());
  // simulates writing the next comment
  const field = document.body.appendChild(document.createElement('textarea'));
  field.focus();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(showModal).not.toHaveBeenCalled();
  field.remove();
  await vi.advanceTimersByTimeAsync(5000);
  // simulates closing it with the back button
  disappearRoute(LEARN_MORE_MODAL, LEARN_MORE_MODAL);
  // Gives a second modal time to appear.
  await vi.advanceTimersByTimeAsync(5000);
  expect(showModal.mock.calls).toMatchObject([[{ name: LEARN_MORE_MODAL, passProps: { purpose: 'comment-feed-policy' } }]]);
});
