/*
 * Hands reviewers one open account review at a time and records that it was judged. The token sent
 * with a review is the key with which the second call finds it again. Setting `isJudged` there is
 * what makes the first call move on to the next review.
 */
import {
  NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID,
  NOTIFICATION_SYSTEM_ALERT_NAME_INVALID,
  NOTIFICATION_TYPE_SYSTEM_ALERT,
} from 'zelto-app-base/model/notifications';
import { ROLE_REVIEWER } from 'zelto-app-base/model/roles';
import { type Call, type Endpoints, payload, Refusal } from './endpoint';
import { notify } from './notifications';

function checkReviewer({ user }: Call): void {
  if (!user.roles.includes(ROLE_REVIEWER)) throw new Refusal('Only reviewers may do this.');
}

export const reviewEndpoints = {
  /** Returns the same account until it has been reviewed. */
  getReviewingUsers(call: Call) {
    checkReviewer(call);
    // A Map iterates in insertion order, so the oldest entry still open is found again on each
    // call.
    const review = [...call.data.reviews.values()].find(({ isJudged }) => !isJudged);
    if (!review) return undefined;
    const { token, userId, fields, terms } = review;
    return payload({ token, userId, fields, terms });
  },

  /** May be called again, since a reviewer can check an account twice. */
  changeReviewingUserStatus(call: Call<{ token: string; terms?: string[] }>) {
    checkReviewer(call);
    const { token, terms } = call.request;
    const review = call.data.reviews.get(token);
    if (!review) throw new Refusal('There is no such review.');
    review.isJudged = true;
    // Without terms the review is closed and the user gets no alert.
    if (!terms?.length) return;
    // Only the first field decides: anything but `display_name`, or no field, gives the avatar
    // alert.
    const isAboutName = review.fields[0]?.type === 'display_name';
    const alertType = isAboutName ? NOTIFICATION_SYSTEM_ALERT_NAME_INVALID : NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID;
    notify(call, review.userId, { type: NOTIFICATION_TYPE_SYSTEM_ALERT, alertType });
  },
} satisfies Endpoints;
