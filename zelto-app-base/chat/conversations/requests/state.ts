import { Map } from 'immutable';
import { change } from 'zelto-app-base/model/change';
import type { UserPermission } from 'zelto-app-base/model/domain';
import type { PermissionStatus } from 'zelto-app-base/permissions/state';
import type { StoreAction } from 'zelto-app-base/store/types';

/** A member asks the managers of a room for permissions. */
export const REQUEST_TYPE_CONVERSATION_PERMISSION = 'conversation-permission';

/** A permission request. If it was answered before it was loaded, only its id and status are known. */
export interface RequestInfo {
  id: string;
  requestType?: typeof REQUEST_TYPE_CONVERSATION_PERMISSION;
  /** The member who asks. */
  userId?: string;
  permissions?: UserPermission[];
  /** "undetermined" until it is answered on this device; "unavailable" once another manager has answered. */
  status?: PermissionStatus;
  createdTimeMs?: number;
}

export interface RequestState {
  requestMap: Map<string, RequestInfo>;
}

export const UPDATE_REQUEST_INFOS = 'REQUEST_ACTIONS/UPDATE_REQUEST_INFOS';

export type RequestAction = { type: typeof UPDATE_REQUEST_INFOS; requests?: RequestInfo[] };

/** Merges each full or partial record into the stored one. */
export function updateRequestInfos(requests?: RequestInfo[]): RequestAction {
  return { type: UPDATE_REQUEST_INFOS, requests };
}

const initialState: RequestState = { requestMap: Map() };

export function requestStateReducer(state = initialState, action: StoreAction): RequestState {
  if (action.type !== UPDATE_REQUEST_INFOS || !action.requests) return state;
  const { requests } = action;
  const requestMap = state.requestMap.withMutations((merged) => {
    for (const request of requests) {
      const { id } = request;
      merged.set(id, change(merged.get(id) ?? { id }, request));
    }
  });
  return requestMap === state.requestMap ? state : { ...state, requestMap };
}
