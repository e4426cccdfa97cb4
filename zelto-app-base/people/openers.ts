import type { ListType } from 'common-components/people/usePeoplePages';
import { PEOPLE_PAGE, PROFILE_PAGE } from 'zelto-app-base/model/screenNames';
import { type Done, makeComponentId, pushScreen } from 'zelto-app-base/navigation/presentation';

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
