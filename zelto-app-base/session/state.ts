import { omit } from 'es-toolkit';
import { change } from 'zelto-app-base/model/change';
import type { AccountInfo } from 'zelto-app-base/service-client/people';
import type { AuthResult } from 'zelto-app-base/service-client/session';
import type { StoreAction } from 'zelto-app-base/store/types';

/** Status of each permission by name, for example "authorized". */
export type GlobalPermissions = Record<string, string>;

/** Account data from the service, without the fields that are renamed here. */
export type AccountProfile = Omit<AccountInfo, 'name' | 'avatarUrl'>;

/** The session: none, a guest's or a signed-in user's. */
export interface AuthenState extends AccountProfile {
  userId?: string;
  /** Not stored with this slice; see `keptSession`. */
  token?: string;
  /** Whether the account was created by this sign-in. */
  newUser?: boolean;
}

export const LOGIN_OK = 'AUTHEN_ACTION/LOGIN_OK';
export const UPDATE_PROFILE = 'AUTHEN_ACTION/UPDATE_PROFILE';
export const UPDATE_GLOBAL_PERMISSIONS = 'AUTHEN_ACTION/UPDATE_GLOBAL_PERMISSIONS';

interface PermissionChange {
  permission: string;
  status: string;
}

export type AuthenAction =
  | { type: typeof LOGIN_OK; token?: string; userId?: string; newUser?: boolean; anonymous: boolean }
  | { type: typeof UPDATE_PROFILE; profile?: AccountProfile | null }
  | { type: typeof UPDATE_GLOBAL_PERMISSIONS; permissions?: PermissionChange[] };

/** Opens the session from the service's reply. Does nothing if token or user is missing. */
export function openSession({ token, userId, newUser }: AuthResult, anonymous: boolean): AuthenAction {
  return { type: LOGIN_OK, token, userId, newUser, anonymous };
}

/** These five fields are always replaced. If the reply lacks one, it is cleared. */
export function updateProfile({ id, name, avatarUrl, sex, interests, ...profile }: AccountInfo): AuthenAction {
  return { type: UPDATE_PROFILE, profile: { ...profile, id, nameInfo: name, avatarInfo: avatarUrl, sex, interests } };
}

export function updateGlobalPermissions({ permissions }: { permissions?: PermissionChange[] }): AuthenAction {
  return { type: UPDATE_GLOBAL_PERMISSIONS, permissions };
}

const initialState: AuthenState = { anonymous: true };

export function authenStateReducer(state = initialState, action: StoreAction): AuthenState {
  switch (action.type) {
    case LOGIN_OK: {
      const { token, userId, newUser, anonymous } = action;
      return token && userId ? change(state, { token, userId, newUser, anonymous }) : state;
    }
    case UPDATE_PROFILE:
      return action.profile ? change(state, action.profile) : state;
    case UPDATE_GLOBAL_PERMISSIONS: {
      if (!action.permissions) return state;
      const changes = action.permissions.map(({ permission, status }) => [permission, status]);
      return change(state, { permissions: { ...state.permissions, ...Object.fromEntries(changes) } });
    }
    default:
      return state;
  }
}

export const toJs = (state: AuthenState) => omit(state, ['token']);

/** The roles are looked at with every change of the store, so they have to be a list. */
export const fromJs = ({ roles, ...stored }: AuthenState): AuthenState => ({
  ...initialState,
  ...stored,
  ...(Array.isArray(roles) && { roles }),
});
