import { explained } from 'zelto-app-base/alerts/alerts';
import { isModerator } from 'zelto-app-base/moderation/selectors';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { adminBlockChat, banUserFromRoom } from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

type Operation = ThunkAction<Promise<void>>;

/** Nothing changes here by it, but whoever decides about somebody hears when the service doesn't let them. */
export const decide = (send: (token: AccessToken) => Promise<unknown>): Operation =>
  inSession((session) => explained(session, send(session.token)));

/** Without rooms, from all of them. */
export function banMemberFromRooms({ memberId, roomIds }: { memberId: string; roomIds?: string[] }): Operation {
  return decide((token) => banUserFromRoom(token, { id: memberId, roomIds }));
}

/** Keeps somebody from writing in any room. */
export function adminBlockChatFeature(id: string): Operation {
  return async (dispatch, getState) => {
    if (isModerator(getState())) await dispatch(decide((token) => adminBlockChat(token, { id })));
  };
}
