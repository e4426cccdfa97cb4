import type { ListType } from 'common-components/people/usePeoplePages';
import { logEvent } from 'platform/events';
import { loginPrompt } from 'zelto-app-base/login/openers';
import { EVENT_LOG_OPEN_USER_PAGE } from 'zelto-app-base/model/analytics';
import { PEOPLE_PAGE, PROFILE_PAGE, USER_PAGE, USER_TOPIC_PAGE } from 'zelto-app-base/model/screenNames';
import { type Done, makeComponentId, pushScreen } from 'zelto-app-base/navigation/presentation';
import { addUserPageEntry } from 'zelto-app-base/search/history/state';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { UserPageProps } from './pages/UserPage';
import type { UserTopicPageProps } from './pages/UserTopicPage';
import { interactContacts } from './state';

interface PageRequest {
  /** The screen that it is opened from; the one in front without one. */
  componentId?: string;
  /** Whose page; the signed-in user's own without one. */
  userId?: string | null;
}

/** Gives the id of whose page it is. */
function openPageOf(
  { componentId, userId }: PageRequest,
  componentName: typeof USER_PAGE | typeof USER_TOPIC_PAGE,
  passProps: Omit<UserPageProps, 'id'> | Omit<UserTopicPageProps, 'id'>,
): ThunkAction<string | null> {
  return (dispatch, getState) => {
    if (!isLogin(getState())) {
      dispatch(loginPrompt());
      return null;
    }
    const id = userId || selectUserId(getState())!;
    pushScreen({
      parentComponentId: componentId,
      componentId: makeComponentId(componentName, id),
      componentName,
      passProps: { ...passProps, id },
    });
    dispatch(interactContacts([id]));
    return id;
  };
}

interface UserPageRequest extends Pick<PageRequest, 'componentId'> {
  id?: string | null;
}

export function openUserPage({ componentId, id }: UserPageRequest): ThunkAction<void> {
  return (dispatch, getState) => {
    const accountId = selectUserId(getState());
    const userId = dispatch(openPageOf({ componentId, userId: id }, USER_PAGE, { accountId }));
    if (userId && userId !== accountId) dispatch(addUserPageEntry({ id: userId }));
  };
}

interface UserTopicPageRequest extends PageRequest {
  /** The topic that the user has come for. */
  topicId?: string;
  /** What they pressed, for the statistics. */
  analysisSource?: string;
}

/** The posts of a person by their topics. */
export function openUserTopicPage({ topicId, analysisSource, ...request }: UserTopicPageRequest): ThunkAction<void> {
  return (dispatch) => {
    if (!dispatch(openPageOf(request, USER_TOPIC_PAGE, { topicId }))) return;
    logEvent(EVENT_LOG_OPEN_USER_PAGE, analysisSource ? { source: analysisSource } : undefined);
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
