import { ACCOUNT_REVIEW_HISTORY_MODAL, ACCOUNT_REVIEW_PAGE, MORE_PAGE } from 'zelto-app-base/model/screenNames';
import { SYSTEM_SHEET_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { type Done, pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';

/** Opens the account reviews on the last tab. */
export function showAccountReviewPage(): Done {
  return pushScreen({
    parentComponentId: MORE_PAGE,
    componentId: ACCOUNT_REVIEW_PAGE,
    componentName: ACCOUNT_REVIEW_PAGE,
  });
}

/** Opens the list of accounts that the user has reviewed. */
export function showAccountReviewHistoryModal(): Done {
  return showModalScreen(ACCOUNT_REVIEW_HISTORY_MODAL, ACCOUNT_REVIEW_HISTORY_MODAL, undefined, SYSTEM_SHEET_MODAL_OPTIONS);
}
