import type { ConversationRole, MediaType, UserPermission } from 'zelto-app-base/model/domain';
import type { ConversationAttachment, ConversationWire } from 'zelto-app-base/model/records';
import { type CodedReply, endpoint, idField, ifSet, wholeBody } from './endpoint';
import { paths } from './paths';

/** The rooms that the service runs and those of users. */
export interface RoomLists {
  systemRooms?: ConversationWire[];
  userRooms?: ConversationWire[];
}

export const loadRooms = endpoint(paths.loadRooms, () => undefined, wholeBody<RoomLists>);

const roomField = ({ roomId }: { roomId: string }) => ({ id: roomId });

/** A room that can't be joined is told by the reply's code. */
export const joinRoom = endpoint(paths.joinRoom, roomField, wholeBody<CodedReply<ConversationWire>>);
export const quitRoom = endpoint(paths.quitRoom, roomField);
export const getRoomMembers = endpoint(paths.getRoomMembers, roomField, wholeBody<ConversationWire>);

/** The signed-in user's. */
export const getConversationPermissions = endpoint(
  paths.getConversationPermissions,
  idField,
  wholeBody<Record<string, string>>,
);
export const getConversationManagers = endpoint(
  paths.getConversationManagers,
  idField,
  wholeBody<Partial<Record<ConversationRole, string[]>>>,
);
export const askConversationPermissions = endpoint(
  paths.askConversationPermissions,
  ({ id, permissions }: { id: string; permissions: UserPermission[] }) => ({ id, permissions }),
);

/** A member asks the managers for permissions. */
export interface PermissionRequestWire {
  id: string;
  userId: string;
  permissions?: UserPermission[];
  /** ISO 8601. */
  askedTime?: string;
}

export const getConversationRequestList = endpoint(
  paths.getConversationRequestList,
  idField,
  wholeBody<PermissionRequestWire[]>,
);
export const getConversationRequestInfo = endpoint(
  paths.getConversationRequestInfo,
  idField,
  wholeBody<PermissionRequestWire>,
);

type PermissionStatus = 'authorized' | 'denied';

/** The ids are those of requests. */
export const respondConversationPermissionRequest = endpoint(
  paths.respondConversationPermissionRequest,
  ({ ids, status }: { ids: string[]; status: PermissionStatus }) => ({ ids, status }),
);

interface PermissionChange {
  id: string;
  userId: string;
  permissions: Partial<Record<UserPermission, PermissionStatus>>;
}

export const changeConversationPermission = endpoint(
  paths.changeConversationPermission,
  ({ id, userId, permissions }: PermissionChange) => ({ id, userId, permissions }),
);
export const removeConversationMembers = endpoint(
  paths.removeConversationMembers,
  ({ id, userIds }: { id: string; userIds: string[] }) => ({ id, userIds }),
);

export const getConversationAttachments = endpoint(
  paths.getConversationAttachments,
  (id: string) => ({ id }),
  wholeBody<ConversationAttachment[]>,
);

interface PinnedItem {
  roomId: string;
  /** The streamer of a live camera, else a media code. */
  id: string;
  type: MediaType;
}

interface Pin extends PinnedItem {
  order?: number;
  revokeall?: boolean;
  audioEnabled?: boolean;
}

/** Also changes an item that is pinned already. */
export const pinConversationAttachment = endpoint(
  paths.pinConversationAttachment,
  ({ roomId, id, type, order, revokeall, audioEnabled }: Pin) =>
    ({ roomId, id, type, order, revokeall, audioEnabled }),
);
export const unpinConversationAttachment = endpoint(
  paths.unpinConversationAttachment,
  ({ roomId, id, type }: PinnedItem) => ({ roomId, id, type }),
);

/** Moderators only. Without rooms, the user is banned from all. */
export const banUserFromRoom = endpoint(
  paths.banUserFromRoom,
  ({ id, roomIds }: { id: string; roomIds?: string[] }) => ({ id, roomIds: ifSet(roomIds) }),
);
export const adminBlockChat = endpoint(paths.adminBlockChat, idField);
