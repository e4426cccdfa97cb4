/*
 * Checks that the livecam banner reports the end of its stream once, and not while the stream is
 * alive.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import 'zelto-app-base/live/slices';
import { updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { store } from 'zelto-app-base/store/store';
import { LivecamNotificationContent } from './LivecamNotificationContent';

it('closes when the livecam that it announces ends', () => {
  // `act` lets the banner redraw and run its effects before the next check.
  const change = (alive: boolean) => act(() => void store.dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', alive })));
  const onEnd = vi.fn();
  // The stream is alive in the store before the banner is drawn, so the later change is a real
  // ending.
  change(true);
  newDrawing().draw(
    <Provider store={store}>
      <LivecamNotificationContent streamerId="hoa" onPress={() => undefined} onEnd={onEnd} />
    </Provider>,
  );
  expect(onEnd).not.toHaveBeenCalled();
  change(false);
  expect(onEnd).toHaveBeenCalledOnce();
});
