/*
 * Loads a room's permissions and managers into its conversation record, and asks for further
 * permissions. The operations run through inSession, which supplies the token, and store partial
 * records that hold the room's id and the one field concerned.
 */
import { updateConversations } from 'zelto-app-base/chat/actions';
import type { UserPermission } from 'zelto-app-base/model/domain';
import { PERMISSION_REQUESTING } from 'zelto-app-base/permissions/state';
import * as service from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { selectConversations } from './selectors';

interface Room {
  conversationId: string;
}

/** Loads what the user may do in a room. */
export function getConversationPermissions({ conversationId: id }: Room): Operation {
  return inSession(async ({ token, dispatch, load }) => {
    await load(service.getConversationPermissions(token, { id }), (permissions) => {
      // An empty answer leaves the stored permissions as they were.
      if (permissions) dispatch(updateConversations([{ id, permissions }]));
    });
  });
}

export function getConversationManagers({ conversationId: id }: Room): Operation {
  return inSession(async ({ token, dispatch, load }) => {
    await load(service.getConversationManagers(token, { id }), (managers) => {
      if (managers) dispatch(updateConversations([{ id, managers }]));
    });
  });
}

/** Asks the managers of a room for permissions. Until they answer, the permissions are marked as requested. */
export function askConversationPermissions({
  conversationId: id,
  permissions: asked,
}: Room & { permissions: UserPermission[] }): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    // An empty list sends no request.
    if (!asked.length) return;
    // Turns ["room_send_photo"] into an object with that one key, set to PERMISSION_REQUESTING.
    const requesting = Object.fromEntries(asked.map((permission) => [permission, PERMISSION_REQUESTING]));
    const room = selectConversations(getState())?.get(id);
    // The requested ones are spread last to replace an earlier "denied", while the others are
    // carried over. A room that isn't in the store can't be marked, but the request is still sent.
    if (room) dispatch(updateConversations([{ id, permissions: { ...room.permissions, ...requesting } }]));
    await service.askConversationPermissions(token, { id, permissions: asked });
  });
}
