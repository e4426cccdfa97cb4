/*
 * Reads notification data from the store, with null, zero or an empty array where the state is
 * missing.
 */
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectNotificationState = (state: State) => state?.notificationState ?? null;
export const selectNotificationReversedMap = (state: State) => state?.notificationState.reversedMap ?? null;
export const selectNumberOfNotifications = (state: State) => state?.notificationState.numberOfNotifications ?? 0;

/** The notifications about any of these posts and comments. */
export function selectNotificationsAbout(state: State, ids: readonly string[]): string[] {
  const reversedMap = selectNotificationReversedMap(state);
  // A notification filed under both its post and its comment is returned once, thanks to the set.
  return [...new Set(ids.flatMap((id) => [...(reversedMap?.get(id) ?? [])]))];
}
