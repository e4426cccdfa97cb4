import { omit } from 'es-toolkit';
import { change } from 'zelto-app-base/model/change';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import type { AccountInfo } from 'zelto-app-base/service-client/people';
import type { AuthResult } from 'zelto-app-base/service-client/session';
import type { StoreAction } from 'zelto-app-base/store/types';

/** Status by permission name, as "authorized". */
export type GlobalPermissions = Record<string, string>;

/** What the service says of the account. Its name and avatar records have names of their own here. */
export type AccountProfile = Omit<AccountInfo, 'name' | 'avatarUrl'>;

/** The session with the service: none, a guest's or a signed-in user's. */
export interface AuthenState extends AccountProfile {
  userId?: string;
  /** Never stored with the slice: see `keptSession`. */
  token?: string;
  /** Whether the service had just created the account. */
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

/** Opens the session that the service has given; a reply without a token or a user opens none. */
export function openSession({ token, userId, newUser }: AuthResult, anonymous: boolean): AuthenAction {
  return { type: LOGIN_OK, token, userId, newUser, anonymous };
}

/** These five change with every reply: what it lacks is cleared. */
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
    case RESET_GLOBAL:
      return initialState;
    default:
      return state;
  }
}

export const toJs = (state: AuthenState) => omit(state, ['token']);

export const fromJs = (stored: AuthenState): AuthenState => ({ ...initialState, ...stored });
