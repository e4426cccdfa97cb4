/*
 * Turns gender and permission codes of the domain model into texts for the user, and gives null
 * for a code that has no text, so callers must handle that case.
 */
import {
  GENDER_FEMALE,
  GENDER_MALE,
  USER_PERMISSION_SEND_AUDIO_CONVERSATION,
  USER_PERMISSION_SEND_LOCATION_CONVERSATION,
  USER_PERMISSION_SEND_PHOTO_CONVERSATION,
  USER_PERMISSION_SEND_TEXT_CONVERSATION,
  USER_PERMISSION_SEND_VIDEO_CONVERSATION,
} from 'zelto-app-base/model/domain';
import { commonLabels, permissionStrings } from './common';

export function getSexString(gender: string | null | undefined): string | null {
  // Both genders are compared explicitly, so null, undefined and an unknown code all end as null
  // instead of falling into one of the two.
  if (gender === GENDER_FEMALE) return commonLabels.sexFemale;
  return gender === GENDER_MALE ? commonLabels.sexMale : null;
}

/** Only permissions for sending something to a conversation have names. */
export function getPermissionName(permission: string): string | null {
  switch (permission) {
    case USER_PERMISSION_SEND_TEXT_CONVERSATION:
    case USER_PERMISSION_SEND_VIDEO_CONVERSATION:
    case USER_PERMISSION_SEND_PHOTO_CONVERSATION:
    case USER_PERMISSION_SEND_AUDIO_CONVERSATION:
    case USER_PERMISSION_SEND_LOCATION_CONVERSATION:
      // The permission code is itself the key in permissionStrings. A new sendable kind therefore
      // needs both a case above and a text in that table.
      return permissionStrings[permission];
    default:
      return null;
  }
}
