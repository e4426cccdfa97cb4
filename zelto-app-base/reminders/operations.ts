import { currentTime } from 'platform/clock';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { PERMISSION_DENIED, PERMISSION_UNDETERMINED, type PermissionStatus } from 'zelto-app-base/permissions/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { selectTutorials } from 'zelto-app-base/tutorials/selectors';
import { changeTutorialState, TUT_SYNC_CONTACTS, TUT_TURN_ON_NOTIFICATION } from 'zelto-app-base/tutorials/state';
import { openReminderScreen } from './openers';
import type { ReminderType } from './ReminderPage';

/** Permissions that the phone doesn't support must not cause reminders. */
const canBeTurnedOn = (status: PermissionStatus) => status === PERMISSION_UNDETERMINED || status === PERMISSION_DENIED;

/** The first reminder comes a day after the permission was found missing. A reminder counts only if it was opened. */
function remind(type: ReminderType): ThunkAction<void> {
  return (dispatch, getState) => {
    const lastTime = Number(selectTutorials(getState())?.[type] ?? 0);
    const count = () => dispatch(changeTutorialState(type, currentTime()));
    // a time in the future was taken from a wrong clock
    if (!lastTime || lastTime > currentTime()) count();
    else if (currentTime() - lastTime > TIME_DAY) {
      dispatch(openReminderScreen({ type, blurType: 'dark', blurAmount: 20, onComponentDidMount: count }));
    }
  };
}

/** Reminds signed-in users once a day of permissions that are turned off. */
export function remindOfPermissions(statuses: Record<'notification' | 'contacts', PermissionStatus>): ThunkAction<void> {
  return (dispatch) => {
    if (DeviceInfo.isIos && canBeTurnedOn(statuses.notification)) dispatch(remind(TUT_TURN_ON_NOTIFICATION));
    if (canBeTurnedOn(statuses.contacts)) dispatch(remind(TUT_SYNC_CONTACTS));
  };
}
