import { alert } from 'platform/dialogs';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

/** Offers to sign in for a feature that needs it. */
export function offerLogin(startLogin: () => unknown): void {
  alert({
    title: commonLabels.login,
    message: commonSentences.needLoginToUseThisFeature,
    buttons: [{ text: commonLabels.close }, { text: commonLabels.login, onPress: () => void startLogin() }],
    cancelable: false,
  });
}
