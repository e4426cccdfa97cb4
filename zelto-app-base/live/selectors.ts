import { Map } from 'immutable';
import type { RootState } from 'zelto-app-base/store/types';
import type { StreamInfo } from './state';

type State = RootState | null | undefined;

const NO_STREAMS: Map<string, StreamInfo> = Map();

/** Nothing before live video is first needed. */
export const selectChatCamState = (state: State) => state?.chatCamState ?? null;
export const selectChatCamStreamMap = (state: State) => selectChatCamState(state)?.streamMap ?? NO_STREAMS;
export const selectChatCamPrivacy = (state: State) => selectChatCamState(state)?.privacy ?? null;
export const selectChatcamRequests = (state: State) => selectChatCamState(state)?.requestList ?? null;
export const selectLivecamPartyRequests = (state: State) => selectChatCamState(state)?.livecamPartyRequestList ?? null;
