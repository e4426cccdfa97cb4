import {
  SETUP_CONTACT_PAGE,
  SETUP_NOTIFICATION_PAGE,
  SETUP_PROFILE_PAGE,
} from 'zelto-app-base/model/screenNames';
import { type Done, pushScreen, showModalInStack } from 'zelto-app-base/navigation/presentation';

/** Leads somebody who is new through the first steps. */
export function setupNewUser(): Done {
  return showModalInStack(SETUP_PROFILE_PAGE, SETUP_PROFILE_PAGE, undefined, {
    animations: { showModal: { enabled: true } },
  });
}

/** The step after their profile. */
export function openSetupContactScreen(): Done {
  return pushScreen({ componentId: SETUP_CONTACT_PAGE, componentName: SETUP_CONTACT_PAGE });
}

/** The last step. */
export function openSetupNotificationScreen(): Done {
  return pushScreen({ componentId: SETUP_NOTIFICATION_PAGE, componentName: SETUP_NOTIFICATION_PAGE });
}
