import { SETUP_CONTACT_PAGE, SETUP_NOTIFICATION_PAGE, SETUP_PROFILE_PAGE } from 'zelto-app-base/model/screenNames';
import { type Done, pushScreen, showModalInStack } from 'zelto-app-base/navigation/presentation';

/** Starts the set-up for new users. */
export function setupNewUser(): Done {
  return showModalInStack(SETUP_PROFILE_PAGE, SETUP_PROFILE_PAGE, undefined, {
    animations: { showModal: { enabled: true } },
  });
}

/** Opens the second set-up step. */
export function openSetupContactScreen(): Done {
  return pushScreen({ componentId: SETUP_CONTACT_PAGE, componentName: SETUP_CONTACT_PAGE });
}

/** Opens the last set-up step. */
export function openSetupNotificationScreen(): Done {
  return pushScreen({ componentId: SETUP_NOTIFICATION_PAGE, componentName: SETUP_NOTIFICATION_PAGE });
}
