import { currentTime } from 'platform/clock';
import './slices';
import { isReviewer } from 'zelto-app-base/moderation/selectors';
import { changeReviewingUserStatus, getReviewingUsers } from 'zelto-app-base/service-client/moderation';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { findAccountInReview, selectAccountReviewMap } from './selectors';
import { ADD_ACCOUNT_REVIEW, CHANGE_ACCOUNT_REVIEW_STATUS } from './state';

const fetchNext: Operation<boolean> = inSession(async ({ token, dispatch, load }) => {
  await load(getReviewingUsers(token), ({ payload }) => {
    // an account that can't be shown would block all following ones
    if (!payload?.token || !payload.fields?.length) return;
    dispatch({ type: ADD_ACCOUNT_REVIEW, account: { ...payload, reviewed: false, createdTimeMs: currentTime() } });
  });
  return true;
});

/** Loads the next account to review, unless one is already waiting. */
export function loadNextAccountReview(): Operation<boolean> {
  return async (dispatch, getState) => {
    const state = getState();
    const isNeeded = isReviewer(state) && !findAccountInReview(selectAccountReviewMap(state));
    return isNeeded ? dispatch(fetchNext) : true;
  };
}

interface Decision {
  /** Token of the review. */
  token?: string;
  /** The keywords of the rules that the account breaks. Without any, the account is approved. */
  terms?: readonly string[] | null;
}

/**
 * Approves or rejects an account. The decision is stored on the phone even if the request fails. Resolves when the
 * request has ended.
 */
export function changeAccountReviewStatus({ token, terms }: Decision): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    if (!token || !selectToken(state) || !isReviewer(state)) return;
    const status = terms?.length ? 'rejected' : 'approved';
    dispatch({ type: CHANGE_ACCOUNT_REVIEW_STATUS, token, terms, status });
    await dispatch(inSession((session) => changeReviewingUserStatus(session.token, { token, terms: [...(terms ?? [])] })));
  };
}
