/*
 * Tells the service whether the user is online: once at the start, then on a timer held by this
 * module, and once more as offline at the end.
 */
import { selectLocation } from 'zelto-app-base/airQuality/selectors';
import { KEEP_ACTIVE_INTERVAL } from 'zelto-app-base/model/appConstants';
import { STATUS_OFFLINE, STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { isReviewer } from 'zelto-app-base/moderation/selectors';
import { reviews } from 'zelto-app-base/moderation/reviews/feature';
import { people } from 'zelto-app-base/people/feature';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Timer for regular reports while the app is in front. */
let reports: ReturnType<typeof setInterval> | undefined;

function reportPresence(status = STATUS_ONLINE): ThunkAction<void> {
  return (dispatch, getState) => {
    // Compared with undefined, so a coordinate of 0 counts. If either one is missing, no location
    // is sent.
    const { latitude: lat, longitude: lng } = selectLocation(getState()) ?? {};
    const location = lat === undefined || lng === undefined ? undefined : { lat, lng };
    void dispatch(people('keepActive')({ status, location }));
    if (isReviewer(getState())) void dispatch(reviews('loadNextAccountReview')());
  };
}

/** Reports regularly that the user is active. */
export function startPresence(): ThunkAction<void> {
  return (dispatch) => {
    // A second start would otherwise leave the earlier timer running beside the new one.
    clearInterval(reports);
    // The timer first fires after a full interval, so the first report is sent here.
    dispatch(reportPresence());
    reports = setInterval(() => dispatch(reportPresence()), KEEP_ACTIVE_INTERVAL);
  };
}

export function endPresence(): ThunkAction<void> {
  return (dispatch) => {
    dispatch(reportPresence(STATUS_OFFLINE));
    clearInterval(reports);
  };
}
