import type { ListType } from 'common-components/people/usePeoplePages';
import {
  PEOPLE_PAGE,
  PROFILE_PAGE,
  SETUP_CONTACT_PAGE,
  SETUP_PROFILE_PAGE,
} from 'zelto-app-base/model/screenNames';
import { type Done, makeComponentId, pushScreen, showModalInStack } from 'zelto-app-base/navigation/presentation';

interface ListedPeople {
  userId?: string;
  listType?: ListType;
}

/** Friends, followers and whom somebody follows. */
export function openPeopleList({ userId, listType }: ListedPeople): Done {
  return pushScreen({
    componentId: makeComponentId(PEOPLE_PAGE, userId),
    componentName: PEOPLE_PAGE,
    passProps: { id: userId, type: listType },
  });
}

/** Where the user changes their own profile. */
export const openProfileScreen = () => pushScreen({ componentId: PROFILE_PAGE, componentName: PROFILE_PAGE });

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
