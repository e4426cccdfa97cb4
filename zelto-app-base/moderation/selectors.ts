import { ROLE_REVIEWER } from 'zelto-app-base/model/roles';
import { __POLICE_IDS__ } from 'zelto-app-base/model/testFlags';
import { selectRoles, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Whether the user may ban people from rooms and chats. */
export const isModerator = (state: RootState) => __POLICE_IDS__.includes(selectUserId(state) ?? '');

/** Whether the user reviews new accounts. */
export const isReviewer = (state: RootState) => selectRoles(state)?.includes(ROLE_REVIEWER) ?? false;
