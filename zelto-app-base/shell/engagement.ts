/*
 * Schedules a local notification that invites the user back, one interval after the given time.
 * The title is fixed, while the text is chosen from the state at the moment of scheduling, so a
 * name that changes later doesn't alter it.
 */
import { push } from 'platform/push';
import {
  ENGAGEMENT_INTERVAL,
  ZELTO_ENGAGEMENT_NOTIFICAITON_CHANEL_ID,
  ZELTO_ENGAGEMENT_NOTIFICAITON_ID,
} from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { appEngagementTips } from 'zelto-app-base/strings/app';

/**
 * The time itself serves as the dice: 3000 % 3 is 0 and gives the first text, 1000 % 3 is 1 and
 * gives the second. It must be a whole number that isn't negative, or the index misses the list.
 */
function chooseText(state: RootState, time: number): string {
  const { formatString, notOnlineAlongTime1, notOnlineAlongTime2, notOnlineAlongTime3 } = appEngagementTips;
  const name = isLogin(state) && getPhoneBookName(selectUserId(state), selectContacts(state), selectPhoneBook(state));
  // Guests and users without a known name get a text that needs no name.
  if (!name) return notOnlineAlongTime3;
  return [notOnlineAlongTime2, notOnlineAlongTime3, formatString(notOnlineAlongTime1, toInlineText(name))][time % 3]!;
}

/** Schedules a phone notification for a user who hasn't used the app for a day after `time`. */
export function scheduleEngagementReminder(time: number): ThunkAction<Promise<void>> {
  return async (_, getState) => {
    const channelId = ZELTO_ENGAGEMENT_NOTIFICAITON_CHANEL_ID;
    // Awaited first, because the notification below refers to this channel by its id.
    if (DeviceInfo.isAndroid) await push.createChannel({ id: channelId, name: 'Zelto' });
    await push.schedule({
      notificationId: ZELTO_ENGAGEMENT_NOTIFICAITON_ID,
      title: appEngagementTips.zeltoMissingYou,
      body: chooseText(getState(), time),
      fireDate: time + ENGAGEMENT_INTERVAL,
      ...(DeviceInfo.isAndroid && { channelId, icon: 'zelto_notification', priority: 'high' }),
    });
  };
}
