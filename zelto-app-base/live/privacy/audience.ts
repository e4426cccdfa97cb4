import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import {
  CHAT_CAM_PRIVACY_CONNECTS,
  CHAT_CAM_PRIVACY_FRIENDS,
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_REQUEST,
  CHAT_CAM_PRIVACY_WHITELIST,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  type ChatCamPrivacyScope,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { addToChatcamWhitelist, changePrivacyScope } from './operations';

/** Where the user goes live from and who may watch. */
export interface LiveRequest {
  source?: { conversationId?: string };
  /** Used only without a source. */
  scopes?: readonly ChatCamPrivacyScope[];
}

const SCOPES: readonly ChatCamPrivacyScope[] = [
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_FRIENDS,
  CHAT_CAM_PRIVACY_CONNECTS,
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_REQUEST,
  CHAT_CAM_PRIVACY_WHITELIST,
];

type Choice = ThunkAction<Promise<boolean>>;

/** Turns these scopes on and all others off. */
const chooseScopes =
  (scopes: readonly ChatCamPrivacyScope[]): Choice =>
  async (dispatch) => {
    for (const scope of SCOPES) if (!scopes.includes(scope) && !(await dispatch(changePrivacyScope(scope)))) return false;
    for (const scope of scopes) if (!(await dispatch(changePrivacyScope(scope, true)))) return false;
    return true;
  };

/**
 * Sets who may watch the stream that is about to start: everyone in a room, otherwise the members of the conversation.
 * For a chatcam others may ask for access. Returns whether the settings were saved.
 */
export function chooseAudience(streamMode: StreamMode, { source, scopes }: LiveRequest): Choice {
  return async (dispatch, getState) => {
    if (!source) return scopes ? dispatch(chooseScopes(scopes)) : true;
    const conversation = selectConversations(getState())?.get(source.conversationId ?? '');
    if (!conversation) return true;
    if (isRooms(conversation.conversationType)) return dispatch(changePrivacyScope(CHAT_CAM_PRIVACY_PUBLIC, true));
    const invited: ChatCamPrivacyScope[] = [CHAT_CAM_PRIVACY_WHITELIST];
    if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM) invited.unshift(CHAT_CAM_PRIVACY_REQUEST);
    const userId = selectUserId(getState());
    const others = [...conversation.members.keys()].filter((id) => id !== userId);
    return (await dispatch(chooseScopes(invited))) && dispatch(addToChatcamWhitelist(others, true));
  };
}
