/*
 * Turns a notification about one permission into a store update, and ignores it unless it has the
 * global scope and names both a permission and a status.
 */
import type { NotificationData } from 'zelto-app-base/model/notifications';
import { PERMISSION_SCOPE_GLOBAL } from 'zelto-app-base/permissions/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { updateGlobalPermissions } from './state';

export function handlePermissionChange({ scope, permission, status }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    if (scope !== PERMISSION_SCOPE_GLOBAL || !permission || !status) return;
    dispatch(updateGlobalPermissions({ permissions: [{ permission, status }] }));
  };
}
