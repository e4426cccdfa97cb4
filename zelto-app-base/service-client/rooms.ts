import type { ConversationRole, MediaType, UserPermission } from 'zelto-app-base/model/domain';
import type { ConversationAttachment, ConversationWire } from 'zelto-app-base/model/records';
import { type CodedReply, endpoint, fields, idField, once, wholeBody } from './endpoint';
import { paths } from './paths';
import { KeepaliveRequest } from './request';

/** Rooms of the service and rooms of users. */
export interface RoomLists {
  systemRooms?: ConversationWire[];
  userRooms?: ConversationWire[];
}

export const loadRooms = endpoint(paths.loadRooms, () => undefined, wholeBody<RoomLists>);

const roomIdAsId = ({ roomId }: { roomId: string }) => ({ id: roomId });

/** The reply's code tells whether the user may join. */
export const joinRoom = endpoint(paths.joinRoom, roomIdAsId, wholeBody<CodedReply<ConversationWire>>);
export const quitRoom = endpoint(paths.quitRoom, roomIdAsId, wholeBody, KeepaliveRequest);
export const getRoomMembers = endpoint(paths.getRoomMembers, roomIdAsId, wholeBody<ConversationWire>);

/** The permissions of the signed-in user. */
export const getConversationPermissions = endpoint(paths.getConversationPermissions, idField, wholeBody<Record<string, string>>);
export const getConversationManagers = endpoint(
  paths.getConversationManagers,
  idField,
  wholeBody<Partial<Record<ConversationRole, string[]>>>,
);
export const askConversationPermissions = endpoint(
  paths.askConversationPermissions,
  once(fields<{ id: string; permissions: UserPermission[] }>('id', 'permissions')),
);

/** A member's request to the managers for permissions. */
export interface PermissionRequestWire {
  id: string;
  userId: string;
  permissions?: UserPermission[];
  /** In ISO 8601. */
  askedTime?: string;
}

export const getConversationRequestList = endpoint(paths.getConversationRequestList, idField, wholeBody<PermissionRequestWire[]>);
export const getConversationRequestInfo = endpoint(paths.getConversationRequestInfo, idField, wholeBody<PermissionRequestWire>);

type PermissionStatus = 'authorized' | 'denied';

/** Takes the ids of the requests. */
export const respondConversationPermissionRequest = endpoint(
  paths.respondConversationPermissionRequest,
  once(fields<{ ids: string[]; status: PermissionStatus }>('ids', 'status')),
);

interface PermissionChange {
  id: string;
  userId: string;
  permissions: Partial<Record<UserPermission, PermissionStatus>>;
}

export const changeConversationPermission = endpoint(
  paths.changeConversationPermission,
  fields<PermissionChange>('id', 'userId', 'permissions'),
);
export const removeConversationMembers = endpoint(
  paths.removeConversationMembers,
  fields<{ id: string; userIds: string[] }>('id', 'userIds'),
);

export const getConversationAttachments = endpoint(
  paths.getConversationAttachments,
  (id: string) => ({ id }),
  wholeBody<ConversationAttachment[]>,
);

interface PinnedItem {
  roomId: string;
  /** The streamer's id for a live camera, otherwise a media code. */
  id: string;
  type: MediaType;
}

interface Pin extends PinnedItem {
  order?: number;
  revokeall?: boolean;
  audioEnabled?: boolean;
}

/** Also changes items that are already pinned. */
export const pinConversationAttachment = endpoint(
  paths.pinConversationAttachment,
  once(fields<Pin>('roomId', 'id', 'type', 'order', 'revokeall', 'audioEnabled')),
);
export const unpinConversationAttachment = endpoint(
  paths.unpinConversationAttachment,
  fields<PinnedItem>('roomId', 'id', 'type'),
);

/** Only for moderators. Without room ids, bans the user from all rooms. */
export const banUserFromRoom = endpoint(paths.banUserFromRoom, fields<{ id: string; roomIds?: string[] }>('id', 'roomIds?'));
export const adminBlockChat = endpoint(paths.adminBlockChat, idField);
