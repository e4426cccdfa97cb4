import { currentTime } from 'platform/clock';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { ROLE_DIRECTOR, ROLE_REVIEWER } from 'zelto-app-base/model/roles';
import { __POLICE_IDS__ } from 'zelto-app-base/model/testFlags';
import { selectRoles, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Whether the user may ban people from rooms and chats. */
export const isModerator = (state: RootState) => __POLICE_IDS__.includes(selectUserId(state) ?? '');

/** Whether the user reviews new accounts. */
export const isReviewer = (state: RootState) => selectRoles(state)?.includes(ROLE_REVIEWER) ?? false;

const isAhead = (time?: string) => currentTime() < (toMsFromIso8601(time) ?? 0);

/** What the user may do with a post or a comment. */
export function findRights(state: RootState, { owner, deletableBefore, editableBefore }: PostInfo | CommentInfo) {
  const isOwn = Boolean(owner) && owner?.id === selectUserId(state);
  return {
    isOwn,
    isDeletable: isAhead(deletableBefore),
    isEditable: isOwn && isAhead(editableBefore),
    isDirector: selectRoles(state)?.includes(ROLE_DIRECTOR) ?? false,
  };
}
