import { changeValue, changeValues } from 'zelto-app-base/forms/state';
import { startLogin } from 'zelto-app-base/login/openers';
import { blockUsers, getUserProfiles, unblockUsers } from 'zelto-app-base/people/operations';
import { updateContacts } from 'zelto-app-base/people/state';
import {
  openPermissionSettings,
  requestNotificationPermission,
  requestPermission,
  requestPhotoPermission,
} from 'zelto-app-base/permissions/operations';
import { openLearnMore } from './openers';

/**
 * The operations that reusable components can call, by the names under which they ask for them. Those that the first
 * screens don't need belong to a `feature`, which is loaded when it is first called.
 */
export const offeredOperations = {
  changeFormValue: changeValue,
  changeFormValues: changeValues,
  blockUsers,
  unblockUsers,
  getUserProfiles,
  startLogin,
  openLearnMore,
  updateContacts,
  requestNotificationPermission,
  requestPhotoPermission,
  requestPermission,
  openSetting: openPermissionSettings,
};
