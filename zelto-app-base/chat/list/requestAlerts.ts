/*
 * Builds the alerts that guard changes to messages from strangers. Each function returns a thunk
 * that only opens the alert; the operations are dispatched from the confirming button, so
 * cancelling leaves everything as it was.
 */
import { alert } from 'platform/dialogs';
import { deleteAllRequestedConversations } from 'zelto-app-base/chat/conversations/operations';
import { changeStrangerChatEnable } from 'zelto-app-base/settings/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Deletes all messages from strangers after a confirmation. */
export function confirmDeletionOfRequests(): ThunkAction<void> {
  return (dispatch) =>
    alert({
      message: sentences.denyAllConfirmation,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.deleteAll, onPress: () => void dispatch(deleteAllRequestedConversations()) },
      ],
    });
}

/** Asks whether strangers may write to the user. Disallowing it also deletes their messages. */
export function confirmStrangerChat(enable: boolean): ThunkAction<void> {
  return (dispatch) => {
    // Runs only after the user agrees. When disallowing, the deletion is dispatched before the
    // setting changes, and neither is awaited. Allowing strangers deletes nothing.
    function change() {
      if (!enable) void dispatch(deleteAllRequestedConversations());
      void dispatch(changeStrangerChatEnable(enable));
    }
    alert({
      ...(enable ? alertStrings.turnOnRequestedMessages : alertStrings.turnOffRequestedMessages),
      buttons: [
        { text: commonLabels.no, style: 'cancel' },
        { text: commonLabels.yes, onPress: change },
      ],
    });
  };
}
