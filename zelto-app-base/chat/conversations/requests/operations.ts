import { addMessages } from 'zelto-app-base/chat/actions';
import { newLocalMessageId } from 'zelto-app-base/chat/sending/unsent';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import {
  MESSAGE_STATUS_DELIVERED,
  MESSAGE_SYSTEM_REQUEST_PERMISSIONS,
  MESSAGE_TYPE_SYSTEM,
} from 'zelto-app-base/model/messages';
import { isValidContact } from 'zelto-app-base/model/names';
import { getUserProfiles } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import * as service from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { REQUEST_TYPE_CONVERSATION_PERMISSION, updateRequestInfos } from './state';

type Operation = ThunkAction<Promise<void>>;

interface Request {
  requestId: string;
  requestType?: string;
}

interface Announcement {
  conversationId: string;
  /** Who asks. */
  userId: string;
  requestId: string;
}

/** Announces a request among the messages of its room, on this device only. */
export function addPermissionRequestMessage({ conversationId, userId, requestId }: Announcement): StoreAction {
  return addMessages({
    threadId: conversationId,
    messages: [
      {
        id: newLocalMessageId(),
        conversationId,
        type: MESSAGE_TYPE_SYSTEM,
        status: MESSAGE_STATUS_DELIVERED,
        code: MESSAGE_SYSTEM_REQUEST_PERMISSIONS,
        data: { owner: userId, requestId },
        createdTimeMs: Date.now(),
      },
    ],
  });
}

export function getRequestInfo({
  requestId,
  requestType = REQUEST_TYPE_CONVERSATION_PERMISSION,
}: Request): Operation {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    if (!requestId || requestType !== REQUEST_TYPE_CONVERSATION_PERMISSION) return;
    const request = await receive(service.getConversationRequestInfo(token, { id: requestId }));
    if (!request?.id) return;
    const { id, userId, permissions, askedTime } = request;
    const isKnown = isValidContact(selectContacts(getState())?.get(userId));
    if (userId && !isKnown) void dispatch(getUserProfiles({ ids: [userId] }));
    const createdTimeMs = toMsFromIso8601(askedTime) || Date.now();
    const fields = { requestType, userId, permissions, status: PERMISSION_UNDETERMINED, createdTimeMs } as const;
    dispatch(updateRequestInfos([{ id, ...fields }]));
  });
}

interface Answer extends Request {
  permission: 'authorized' | 'denied';
}

export function respondRequest({
  requestId,
  requestType = REQUEST_TYPE_CONVERSATION_PERMISSION,
  permission,
}: Answer): Operation {
  return inSession(async ({ token, dispatch }) => {
    if (requestType !== REQUEST_TYPE_CONVERSATION_PERMISSION) return;
    dispatch(updateRequestInfos([{ id: requestId, requestType, status: permission }]));
    await service.respondConversationPermissionRequest(token, { ids: [requestId], status: permission });
  });
}
