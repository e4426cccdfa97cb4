import { appError, explain } from 'zelto-app-base/alerts/alerts';
import {
  addMembers,
  changeUnseenCount,
  deleteConversations,
  removeMembers,
  updateConversations,
} from 'zelto-app-base/chat/actions';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { addPinnedCameras } from 'zelto-app-base/chat/conversations/pins';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { getChatCamList, stayInRoom } from 'zelto-app-base/live/operations';
import {
  CONVERSATION_CATEGORY_SYSTEMS,
  CONVERSATION_CATEGORY_USERS,
  CONVERSATION_TYPE_USER_ROOMS,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ConversationInfo, ConversationWire } from 'zelto-app-base/model/records';
import { ApiError, ApiErrorCode } from 'zelto-app-base/service-client/request';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as service from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, GetState, Operation, ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';
// anything that can load rooms needs their slice in the store
import './slices';
import { addRooms } from './state';

const asFailure = (failure: ApiError) => failure;

/**
 * Whether the room belongs to a list that has arrived. Only then can it be removed. Other users' rooms are kept while
 * the user is a member.
 */
const isListed = ({ systemRooms, userRooms }: service.RoomLists, { conversationType, attending }: ConversationInfo) =>
  conversationType === CONVERSATION_TYPE_USER_ROOMS ? userRooms && !attending : systemRooms;

/** Returns the lists. With `refresh`, removes rooms that are no longer listed. */
export function loadRooms({ refresh = false }: { refresh?: boolean } = { refresh: true }): Operation<service.RoomLists> {
  return inSession(({ token, dispatch, getState, load }) =>
    load(service.loadRooms(token), (lists) => {
      if (!lists) return;
      const { systemRooms, userRooms } = lists;
      const rooms = [...(systemRooms ?? []), ...(userRooms ?? [])];
      const listed = new Set(rooms.map(({ id }) => id));
      const isGone = (room: ConversationInfo) => isRooms(room.conversationType) && !listed.has(room.id) && isListed(lists, room);
      const gone = refresh ? [...(selectConversations(getState())?.filter(isGone).keys() ?? [])] : [];

      const list = (category: Parameters<typeof addRooms>[0]['category'], members?: ConversationWire[]) =>
        members && dispatch(addRooms({ category, roomIds: members.map(({ id }) => id), refresh }));
      list(CONVERSATION_CATEGORY_SYSTEMS, systemRooms);
      list(CONVERSATION_CATEGORY_USERS, userRooms);
      if (gone.length) dispatch(deleteConversations(gone));
      dispatch(updateConversations(rooms.map((room) => ({ ...room, attending: room.attending ?? false }))));
    }),
  );
}

interface RoomRequest {
  roomId: string;
}

/** Stores a room with its complete member list. */
function keepRoom(dispatch: Dispatch, { members, ...room }: ConversationWire): void {
  dispatch(updateConversations([room]));
  dispatch(addMembers({ id: room.id, members, refresh: true }));
  void dispatch(getChatCamList({ scope: 'room', id: room.id }));
}

export function getRoomMembers({ roomId }: RoomRequest): Operation {
  return inSession(async ({ token, dispatch, load }) => {
    await load(service.getRoomMembers(token, { roomId }), (room) => room && keepRoom(dispatch, room));
  });
}

/** Explanations for a refused join request, by response code. */
const REFUSALS = {
  [ApiErrorCode.RESPONSE_CODE_ATTEND_FORBIDDEN]: 'attendRoomForbidden',
  [ApiErrorCode.RESPONSE_CODE_ROOM_IS_FULL]: 'roomIsFull',
} as const;

/** The room, or the reason why the user can't enter it. */
type Admission = { room: ConversationWire; refusal?: undefined } | { refusal: string; room?: undefined };

export function joinRoom({ roomId }: RoomRequest): Operation<Admission> {
  return inSession(async ({ token, dispatch, receive }) => {
    const joining = inTurn(`room ${roomId}`, () => service.joinRoom(token, { roomId }));
    const answer = await receive(joining.catch(asFailure));
    if (!answer) return undefined;
    if (answer instanceof ApiError) {
      // an earlier request may have succeeded
      void dispatch(loadRooms({}));
      return { refusal: explain(answer) };
    }
    const { code, data } = answer;
    if (code !== ApiErrorCode.RESPONSE_CODE_OK || !data) {
      return { refusal: commonErrors[lookUp(REFUSALS, String(code)) ?? 'joinRoomFail'] };
    }
    const room = { ...data, conversationType: data.roomType, attending: true };
    keepRoom(dispatch, room);
    // others may have joined or left since the service has answered
    void dispatch(getRoomMembers({ roomId }));
    void dispatch(addPinnedCameras(room.attachments));
    return { room };
  });
}

/** Joins a room when the user asks for it, and returns it. Shows an error if that fails. */
export function joinRoomAndAlertWithFail({ roomId }: RoomRequest): Operation<ConversationWire> {
  return async (dispatch) => {
    dispatch(stayInRoom(roomId));
    const { room, refusal } = (await dispatch(joinRoom({ roomId }))) ?? {};
    if (refusal) appError(refusal);
    return room;
  };
}

/** Marks the room as left at once, whatever the service answers. */
export function quitRoom({ roomId }: { roomId: string }): Operation {
  return inSession(async ({ token, dispatch, changeAnyway }) => {
    const show = () => {
      dispatch(updateConversations([{ id: roomId, attending: false }]));
      // the service counts nothing in rooms that the user isn't in
      dispatch(changeUnseenCount({ conversationId: roomId, unseenCount: 0 }));
    };
    await changeAnyway(show, () => inTurn(`room ${roomId}`, () => service.quitRoom(token, { roomId })), loadRooms());
  });
}

interface Arrivals {
  id?: string;
  members?: { id: string }[];
  noMembers?: number;
}

/** Changes to unknown rooms are ignored, because loading the room brings the current state. */
const isKnown = (getState: GetState, id?: string): id is string => Boolean(id && selectConversations(getState())?.has(id));

/** Handles pushes about the user's own membership, for example after joining on another device or being banned. */
function followUser(id: string, userIds: string[], attending: boolean): ThunkAction<void> {
  return (dispatch, getState) => {
    const isOwn = userIds.includes(selectUserId(getState()) ?? '');
    if (isOwn) dispatch(updateConversations([{ id, attending }]));
  };
}

export function notifyMemberJoin({ id, members = [], noMembers }: Arrivals): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!isKnown(getState, id) || !members.length) return;
    dispatch(addMembers({ id, members, noMembers, refresh: false }));
    dispatch(
      followUser(
        id,
        members.map((member) => member.id),
        true,
      ),
    );
  };
}

interface Departures {
  id?: string;
  memberIds?: string[];
  noMembers?: number;
}

export function notifyMemberQuit({ id, memberIds = [], noMembers }: Departures): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!isKnown(getState, id) || !memberIds.length) return;
    dispatch(removeMembers({ id, memberIds, noMembers }));
    dispatch(followUser(id, memberIds, false));
  };
}
