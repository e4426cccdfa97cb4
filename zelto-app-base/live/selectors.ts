import { Map } from 'immutable';
import {
  USER_PERMISSION_PUBLISH_CHATCAM,
  USER_PERMISSION_PUBLISH_LIVESTREAM,
  USER_PERMISSION_STREAM_AUDIO_PUBLISH,
  USER_PERMISSION_STREAM_AUDIO_SUBSCRIBE,
} from 'zelto-app-base/model/domain';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import { selectGlobalPermissions, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { isCamera, type StreamInfo } from './state';

type State = RootState | null | undefined;

const NO_STREAMS: Map<string, StreamInfo> = Map();

/** Null until live video is first used. */
export const selectChatCamState = (state: State) => state?.chatCamState ?? null;
export const selectChatCamStreamMap = (state: State) => selectChatCamState(state)?.streamMap ?? NO_STREAMS;
export const selectChatCamPrivacy = (state: State) => selectChatCamState(state)?.privacy ?? null;
export const selectChatcamRequests = (state: State) => selectChatCamState(state)?.requestList ?? null;
export const selectLivecamPartyRequests = (state: State) => selectChatCamState(state)?.livecamPartyRequestList ?? null;

/** The stream of the given user; by default the user's own. */
export const selectStream = (state: State, streamerId = selectUserId(state)) =>
  selectChatCamStreamMap(state).get(streamerId ?? '');

/** The user's own stream while this phone prepares or sends it. A stream from another phone is like anyone else's. */
export function selectCamera(state: State): StreamInfo | undefined {
  const stream = selectStream(state);
  return isCamera(stream) ? stream : undefined;
}

const isGranted = (permission: string) => (state: RootState) =>
  selectGlobalPermissions(state)[permission] === PERMISSION_AUTHORIZED;

/** Whether moderators allow the user to go live. */
export const mayPublishChatcam = isGranted(USER_PERMISSION_PUBLISH_CHATCAM);
export const mayPublishLivecam = isGranted(USER_PERMISSION_PUBLISH_LIVESTREAM);

/** Whether moderators allow the user to send sound in livestreams, and to hear it. */
export const canSendSound = isGranted(USER_PERMISSION_STREAM_AUDIO_PUBLISH);
export const canHearSound = isGranted(USER_PERMISSION_STREAM_AUDIO_SUBSCRIBE);
