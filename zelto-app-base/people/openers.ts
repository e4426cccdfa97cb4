import type { ListType } from 'common-components/people/usePeoplePages';
import { loginPrompt } from 'zelto-app-base/login/openers';
import { PEOPLE_PAGE, PROFILE_PAGE, USER_PAGE } from 'zelto-app-base/model/screenNames';
import { type Done, makeComponentId, pushScreen } from 'zelto-app-base/navigation/presentation';
import { addUserPageEntry } from 'zelto-app-base/search/history/state';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { UserPageProps } from './pages/UserPage';
import { interactContacts } from './state';

interface UserPageRequest {
  /** The screen that it is opened from; the one in front without one. */
  componentId?: string;
  /** The signed-in user's own without one. */
  id?: string | null;
}

export function openUserPage({ componentId, id }: UserPageRequest): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!isLogin(getState())) {
      dispatch(loginPrompt());
      return;
    }
    const accountId = selectUserId(getState());
    const userId = id || accountId;
    if (!userId) return;
    const passProps: UserPageProps = { id: userId, accountId };
    pushScreen({
      parentComponentId: componentId,
      componentId: makeComponentId(USER_PAGE, userId),
      componentName: USER_PAGE,
      passProps,
    });
    dispatch(interactContacts([userId]));
    if (userId !== accountId) dispatch(addUserPageEntry({ id: userId }));
  };
}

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
