import { ALLOW_ACTION_CHAT_CONNECT, ALLOW_ACTION_CHAT_FRIENDS, ALLOW_ACTION_COMMENT } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';
import type { AuthenState, GlobalPermissions } from './state';

type State = RootState | null | undefined;

export const selectAuthenState = (state: State) => state?.authenState ?? null;
export const selectToken = (state: State) => state?.authenState.token ?? null;
export const selectUserId = (state: State) => state?.authenState.userId ?? null;
export const selectAccountPhoneNumber = (state: State) => state?.authenState.phoneNumber ?? null;
export const selectRoles = (state: State) => state?.authenState.roles ?? null;

/** Identifies the current user. Returns null for every guest, because guests get a new id with each token. */
const personOf = ({ anonymous, userId, token }: Partial<AuthenState> = {}) => (anonymous === false && token && userId) || null;

export const selectPerson = (state: State) => personOf(state?.authenState);

/** Whether a user is signed in who is not a guest. */
export const isLogin = (state: State) => selectPerson(state) !== null;

const NO_PERMISSIONS: GlobalPermissions = Object.freeze({});

export const selectGlobalPermissions = (state: State) => state?.authenState.permissions ?? NO_PERMISSIONS;

/** The permitted actions are the values of the record, not its keys. */
function allows(action: string): (state: State) => boolean {
  let permissions = NO_PERMISSIONS;
  let isAllowed = false;
  return (state) => {
    const current = selectGlobalPermissions(state);
    if (current !== permissions) {
      permissions = current;
      isAllowed = Object.values(current).includes(action);
    }
    return isAllowed;
  };
}

export const isCommentAllowed = allows(ALLOW_ACTION_COMMENT);
export const isChatConnectAllowed = allows(ALLOW_ACTION_CHAT_CONNECT);
export const isChatFriendAllowed = allows(ALLOW_ACTION_CHAT_FRIENDS);
