import { informIfFailed } from 'zelto-app-base/alerts/alerts';
import { isModerator } from 'zelto-app-base/moderation/selectors';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { adminBlockChat, banUserFromRoom } from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';

/** Sends a moderator's decision. Changes nothing locally, but shows an error if the service refuses. */
export const decide = (send: (token: AccessToken) => Promise<unknown>): Operation<unknown> =>
  inSession((session) => informIfFailed(session, send(session.token)));

/** Without room ids, bans the person from all rooms. */
export function banMemberFromRooms({ memberId, roomIds }: { memberId: string; roomIds?: string[] }): Operation<unknown> {
  return decide((token) => banUserFromRoom(token, { id: memberId, roomIds }));
}

/** Blocks a person from writing in all rooms. */
export function adminBlockChatFeature(id: string): Operation {
  return async (dispatch, getState) => {
    if (isModerator(getState())) await dispatch(decide((token) => adminBlockChat(token, { id })));
  };
}
