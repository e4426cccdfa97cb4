import { ACCOUNT_REVIEW_HISTORY_MODAL, ACCOUNT_REVIEW_PAGE, MORE_PAGE } from 'zelto-app-base/model/screenNames';
import { SYSTEM_SHEET_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Opens the account reviews on the last tab. */
export function showAccountReviewPage(): ThunkAction<boolean> {
  return pushScreen({
    parentComponentId: MORE_PAGE,
    componentId: ACCOUNT_REVIEW_PAGE,
    componentName: ACCOUNT_REVIEW_PAGE,
  });
}

/** Opens the list of accounts that the user has reviewed. */
export function showAccountReviewHistoryModal(): ThunkAction<boolean> {
  return showModalScreen(ACCOUNT_REVIEW_HISTORY_MODAL, ACCOUNT_REVIEW_HISTORY_MODAL, undefined, SYSTEM_SHEET_MODAL_OPTIONS);
}
