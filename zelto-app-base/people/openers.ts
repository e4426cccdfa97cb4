import type { ListType } from 'common-components/people/usePeoplePages';
import { logEvent } from 'platform/events';
import { loginPrompt } from 'zelto-app-base/login/openers';
import { EVENT_LOG_OPEN_USER_PAGE } from 'zelto-app-base/model/analytics';
import { PEOPLE_PAGE, PROFILE_PAGE, USER_PAGE, USER_TOPIC_PAGE } from 'zelto-app-base/model/screenNames';
import { makeComponentId, pushScreen } from 'zelto-app-base/navigation/presentation';
import { addUserPageEntry } from 'zelto-app-base/search/history/state';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { UserPageProps } from './pages/UserPage';
import type { UserTopicPageProps } from './pages/UserTopicPage';
import { interactContacts } from './state';

interface PageRequest {
  /** The screen to open it from; by default the front one. */
  componentId?: string;
  /** The owner of the page; by default the signed-in user. */
  userId?: string | null;
}

/** Returns the id of the page's owner. */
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
    dispatch(
      pushScreen({
        parentComponentId: componentId,
        componentId: makeComponentId(componentName, id),
        componentName,
        passProps: { ...passProps, id },
      }),
    );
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
  /** The topic to show first. */
  topicId?: string;
  /** What the user pressed, for analytics. */
  analysisSource?: string;
}

/** Opens a person's posts, sorted into topics. */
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

/** Opens a person's friends, followers and followed people. */
export function openPeopleList({ userId, listType }: ListedPeople): ThunkAction<boolean> {
  return pushScreen({
    componentId: makeComponentId(PEOPLE_PAGE, userId),
    componentName: PEOPLE_PAGE,
    passProps: { id: userId, type: listType },
  });
}

/** Opens the editor for the user's own profile. */
export const openProfileScreen = () => pushScreen({ componentId: PROFILE_PAGE, componentName: PROFILE_PAGE });
