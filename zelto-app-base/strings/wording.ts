import { GENDER_FEMALE, GENDER_MALE } from 'zelto-app-base/model/domain';
import { commonLabels, permissionStrings } from './common';

export function getSexString(gender: string | null | undefined): string | undefined {
  if (gender === GENDER_FEMALE) return commonLabels.sexFemale;
  return gender === GENDER_MALE ? commonLabels.sexMale : undefined;
}

/** Only the rights to send something in a conversation have a name. */
export function getPermissionName(permission: string): string | undefined {
  switch (permission) {
    case 'room_send_text':
    case 'room_send_video':
    case 'room_send_photo':
    case 'room_send_audio':
    case 'room_send_location':
      return permissionStrings[permission];
    default:
      return undefined;
  }
}
