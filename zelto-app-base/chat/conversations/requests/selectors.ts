/*
 * Reads the permission requests from the store, with one shared empty map as the fallback, so
 * repeated calls return the same object.
 */
import { Map } from 'immutable';
import type { RootState } from 'zelto-app-base/store/types';
import type { RequestInfo, RequestState } from './state';

type State = RootState | null | undefined;

const NOTHING: RequestState = { requestMap: Map<string, RequestInfo>() };

export const selectRequestState = (state: State) => state?.requestState ?? NOTHING;
export const selectRequestMap = (state: State) => selectRequestState(state).requestMap;
