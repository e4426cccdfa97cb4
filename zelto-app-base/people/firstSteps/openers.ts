/*
 * Builds the navigation actions that lead a new user through the set-up. The profile step opens as
 * a modal with a stack, and the two later steps are pushed as screens. Each step uses its screen
 * name as component id too, so the id is the same at every opening.
 */
import { SETUP_CONTACT_PAGE, SETUP_NOTIFICATION_PAGE, SETUP_PROFILE_PAGE } from 'zelto-app-base/model/screenNames';
import { pushScreen, showModalInStack } from 'zelto-app-base/navigation/presentation';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Starts the set-up for new users. */
export function setupNewUser(): ThunkAction<boolean> {
  return showModalInStack(SETUP_PROFILE_PAGE, SETUP_PROFILE_PAGE, undefined, {
    animations: { showModal: { enabled: true } },
  });
}

/** Opens the second set-up step. */
export function openSetupContactScreen(): ThunkAction<boolean> {
  return pushScreen({ componentId: SETUP_CONTACT_PAGE, componentName: SETUP_CONTACT_PAGE });
}

/** Opens the last set-up step. */
export function openSetupNotificationScreen(): ThunkAction<boolean> {
  return pushScreen({ componentId: SETUP_NOTIFICATION_PAGE, componentName: SETUP_NOTIFICATION_PAGE });
}
