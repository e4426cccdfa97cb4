/*
 * Asks before closing the user's camera stream, and works through the shared store so that it can
 * be called outside a component's hooks.
 */
import { alert } from 'platform/dialogs';
import { closeCamStream } from 'zelto-app-base/live/lifecycle';
import { store } from 'zelto-app-base/store/store';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Ends the user's stream after a confirmation. */
export function confirmEnd(leave?: () => void): void {
  // `leave` doesn't wait until the stream has closed.
  function end() {
    void store.dispatch(closeCamStream());
    leave?.();
  }
  const { title, message } = alertStrings.endChatCam;
  alert({
    title,
    message,
    buttons: [
      { text: commonLabels.no, style: 'cancel' },
      { text: commonLabels.yes, onPress: end },
    ],
  });
}
