/*
 * Keeps the stored permission requests in step with the service and announces a request among the
 * messages of its room. Requests are loaded singly or as a room's list, converted by toRequestInfo
 * and merged by id into the store. respondRequest then writes partial records under the same ids,
 * which change the status and keep who asked for what. Both ways of loading also start fetching
 * the profiles of unknown askers, without waiting for them.
 */
import { currentTime } from 'platform/clock';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { addMessages } from 'zelto-app-base/chat/actions';
import { newLocalMessageId } from 'zelto-app-base/chat/sending/unsent';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { MESSAGE_STATUS_DELIVERED, MESSAGE_SYSTEM_REQUEST_PERMISSIONS, MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import { isValidContact } from 'zelto-app-base/model/names';
import { getUserProfiles } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { PERMISSION_UNAVAILABLE, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import { ApiError, ApiErrorCode } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, StoreAction } from 'zelto-app-base/store/types';
import { REQUEST_TYPE_CONVERSATION_PERMISSION, type RequestInfo, updateRequestInfos } from './state';

/**
 * The one type handled here. It is the default for callers that give none, and any other type
 * makes the operations return without a request.
 */
const REQUEST_TYPE = REQUEST_TYPE_CONVERSATION_PERMISSION;

interface Request {
  requestId: string;
  requestType?: string;
}

interface Announcement {
  conversationId: string;
  /** The member who asks. */
  userId: string;
  requestId: string;
}

/** Shows a request among the messages of its room, on this device only. */
export function addPermissionRequestMessage({ conversationId, userId, requestId }: Announcement): StoreAction {
  // The message holds just the ids of the asker and the request, not the permissions, which
  // getRequestInfo loads. Its time is that of this device when the message is added.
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
        createdTimeMs: currentTime(),
      },
    ],
  });
}

/**
 * A loaded request counts as open, and this replaces a status stored under the same id. If the
 * asked time is missing or can't be read, the current time stands in.
 */
const toRequestInfo = ({ id, userId, permissions, askedTime }: service.PermissionRequestWire): RequestInfo => ({
  id,
  requestType: REQUEST_TYPE,
  userId,
  permissions,
  status: PERMISSION_UNDETERMINED,
  createdTimeMs: toMsFromIso8601(askedTime) || currentTime(),
});

export function getRequestInfo({ requestId, requestType = REQUEST_TYPE }: Request): Operation {
  return inSession(async ({ token, dispatch, getState, load }) => {
    if (!requestId || requestType !== REQUEST_TYPE) return;
    await load(service.getConversationRequestInfo(token, { id: requestId }), (request) => {
      // Records are stored by id, so an answer without one can't be kept.
      if (!request?.id) return;
      const { userId } = request;
      // A stored contact that fails isValidContact is fetched again. The list below is less strict
      // and fetches only those who aren't stored at all.
      const isKnown = isValidContact(selectContacts(getState())?.get(userId));
      if (userId && !isKnown) void dispatch(getUserProfiles({ ids: [userId] }));
      dispatch(updateRequestInfos([toRequestInfo(request)]));
    });
  });
}

/** Loads the pending requests of a room's members to its managers. Returns their ids, or undefined on failure. */
export function getConversationRequests(conversationId: string): Operation<string[]> {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    const requests = await receive(service.getConversationRequestList(token, { id: conversationId }));
    // Separates failure from an empty list, which goes on and returns [].
    if (!requests) return undefined;
    const contacts = selectContacts(getState());
    // Filters and maps in one pass, as flatMap drops the empty arrays. If "nam" is unknown and
    // "hoa" is known, the result is ["nam"].
    const strangerIds = requests.flatMap(({ userId }) => (userId && !contacts?.has(userId) ? userId : []));
    dispatch(updateRequestInfos(requests.map(toRequestInfo)));
    if (strangerIds.length) void dispatch(getUserProfiles({ ids: strangerIds }));
    return requests.map(({ id }) => id);
  });
}

interface Answer extends Request {
  permission: 'authorized' | 'denied';
}

/** Shows the answer at once and undoes it if the request fails. */
export function respondRequest({ requestId, requestType = REQUEST_TYPE, permission }: Answer): Operation {
  return inSession(async ({ token, dispatch, update }) => {
    if (requestType !== REQUEST_TYPE) return;
    // Goes out before the request so that the answer shows at once. For a request that was never
    // loaded, this creates a record with just these fields.
    dispatch(updateRequestInfos([{ id: requestId, requestType, status: permission }]));
    try {
      await service.respondConversationPermissionRequest(token, { ids: [requestId], status: permission });
    } catch (failure) {
      // Only errors of the type ApiError are turned into a status; others are thrown on.
      if (!(failure instanceof ApiError)) throw failure;
      // the service rejects a request that another manager has already answered
      const isAnswered = failure.status === ApiErrorCode.ERROR_BAD_REQUEST;
      // A request answered elsewhere becomes unavailable without an alert. After other refusals it
      // is open again, so the user can retry, and is told why it failed.
      update(updateRequestInfos([{ id: requestId, status: isAnswered ? PERMISSION_UNAVAILABLE : PERMISSION_UNDETERMINED }]));
      if (!isAnswered) informOfRefusal(failure);
    }
  });
}
