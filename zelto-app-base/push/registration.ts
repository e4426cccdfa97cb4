import type { ThunkAction } from 'zelto-app-base/store/types';

/** Hears push messages and notifications from now on. */
export function regFirebaseNotifications(): ThunkAction<Promise<void>> {
  return async () => undefined;
}

/** Tells the service where push messages for this phone go. */
export function regFirebaseCloudMessaging(): ThunkAction<Promise<void>> {
  return async () => undefined;
}
