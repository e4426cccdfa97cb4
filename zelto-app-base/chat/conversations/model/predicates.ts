import * as domain from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { isValidConversation } from 'zelto-app-base/model/names';
import type { ConversationInfo, ConversationRoles, ConversationSettings } from 'zelto-app-base/model/records';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';

type Maybe<Value> = Value | null | undefined;

const ROOM_TYPES: ReadonlySet<unknown> = new Set([
  domain.CONVERSATION_TYPE_USER_ROOMS,
  domain.CONVERSATION_TYPE_ROOMS,
  domain.CONVERSATION_TYPE_ZONES,
  domain.CONVERSATION_TYPE_MANORS,
]);

export const isRooms = (conversationType: Maybe<string>) => ROOM_TYPES.has(conversationType);

/** Requested and ignored conversations are in a separate list. */
export function isAccepted({ accepted }: ConversationSettings = {}): boolean {
  return accepted === undefined || accepted === true;
}

/** A person that the user has never chatted with wrote to them. */
export const isRequested = ({ conversationType, settings }: ConversationInfo) =>
  conversationType === domain.CONVERSATION_TYPE_PM && !isAccepted(settings);

/** Whether the conversation is in the user's list of private and group conversations. */
export function isInAcceptedList(conversation: ConversationInfo): boolean {
  const isGroup = conversation.conversationType === domain.CONVERSATION_TYPE_GROUPS;
  const isPrivate = conversation.conversationType === domain.CONVERSATION_TYPE_PM;
  return isValidConversation(conversation) && (isGroup || (isPrivate && isAccepted(conversation.settings)));
}

// Each function takes the roles of one user in one conversation; undefined means no role.

export const isSuperVisorRole = (roles: Maybe<ConversationRoles>) => Boolean(roles?.supervisor);
export const isAdminRole = (roles: Maybe<ConversationRoles>) => Boolean(roles?.admin);
export const isModRole = (roles: Maybe<ConversationRoles>) => Boolean(roles?.mod);
export const isAdminOrSuperVisorRole = (roles: Maybe<ConversationRoles>) => isSuperVisorRole(roles) || isAdminRole(roles);
/** Any manager role. */
export const isManagerRole = (roles: Maybe<ConversationRoles>) => isAdminOrSuperVisorRole(roles) || isModRole(roles);

/** Whether the signed-in user has a permission in a conversation. A pending request doesn't count. */
export function hasConversationPermission(
  conversation: Maybe<Pick<ConversationInfo, 'permissions'>>,
  permission: string,
): boolean {
  return lookUp(conversation?.permissions ?? {}, permission) === PERMISSION_AUTHORIZED;
}
