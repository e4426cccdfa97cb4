import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { updateGlobalPermissions } from './state';

export function handlePermissionChange({ scope, permission, status }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    if (scope !== 'global' || !permission || !status) return;
    dispatch(updateGlobalPermissions({ permissions: [{ permission, status }] }));
  };
}
