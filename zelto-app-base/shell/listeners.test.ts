import { alert } from 'platform/dialogs';
import { Navigation } from 'platform/navigation';
import { expect, it, vi } from 'vitest';
import { TOP_BAR_SEARCH_BUTTON_ID, TOP_BAR_VIDEO_LIST_BUTTON_ID } from 'zelto-app-base/model/screenNames';
import { commonLabels } from 'zelto-app-base/strings/common';
import { installListeners } from './listeners';

vi.mock('platform/dialogs');

it.each([TOP_BAR_SEARCH_BUTTON_ID, TOP_BAR_VIDEO_LIST_BUTTON_ID])('asks a guest who presses "%s" to sign in', (buttonId) => {
  const onButtonPressed = vi.spyOn(Navigation, 'onButtonPressed');
  installListeners();
  onButtonPressed.mock.lastCall![0]({ buttonId, componentId: 'HOME_PAGE' });
  expect(alert).toHaveBeenLastCalledWith(expect.objectContaining({ title: commonLabels.login }));
});
