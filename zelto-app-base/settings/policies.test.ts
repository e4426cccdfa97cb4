import { Navigation } from 'platform/navigation';
import { expect, it, vi } from 'vitest';
import { LEARN_MORE_MODAL } from 'zelto-app-base/model/screenNames';
import { disappearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { offerCommentPolicy } from './policies';

it('shows the rules a while after the first comment, and not again for one that follows soon', async () => {
  vi.useFakeTimers();
  const showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue(LEARN_MORE_MODAL);
  void store.dispatch(offerCommentPolicy());
  await vi.advanceTimersByTimeAsync(4000);
  void store.dispatch(offerCommentPolicy());
  // they write the next one for a while
  const field = document.body.appendChild(document.createElement('textarea'));
  field.focus();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(showModal).not.toHaveBeenCalled();
  field.remove();
  await vi.advanceTimersByTimeAsync(5000);
  // closed with the back button
  disappearRoute(LEARN_MORE_MODAL, LEARN_MORE_MODAL);
  await vi.advanceTimersByTimeAsync(5000);
  expect(showModal.mock.calls).toMatchObject([[{ name: LEARN_MORE_MODAL, passProps: { purpose: 'comment-feed-policy' } }]]);
});
