/*
 * Reads the reviews from the store and splits them by `reviewed` into the next waiting account and
 * the decided ones. A state without this slice gives null, which both functions accept.
 */
import { rememberLast } from 'zelto-app-base/model/remember';
import type { RootState } from 'zelto-app-base/store/types';
import type { AccountReview, ContentReviewState } from './state';

type ReviewMap = ContentReviewState['accountReviewMap'] | null;

/** Null until reviews are first used. */
export const selectContentReviewState = (state?: RootState | null) => state?.contentReviewState ?? null;
export const selectAccountReviewMap = (state?: RootState | null) => selectContentReviewState(state)?.accountReviewMap ?? null;

/** The next account to review. */
export const findAccountInReview = rememberLast((reviews: ReviewMap): AccountReview | null | undefined =>
  reviews?.size ? reviews.find(({ reviewed }) => !reviewed) : null,
);

/** The reviewed accounts, latest decision first. */
export const listReviewedAccounts = rememberLast((reviews: ReviewMap): readonly AccountReview[] => {
  // The values are copied into a new array, so sorting leaves the map as it is.
  const reviewed = [...(reviews?.values() ?? [])].filter((review) => review.reviewed);
  // For decisions at 100 and 250, the result is 150 or -150, depending on the order of the
  // arguments, and 250 comes first.
  return reviewed.sort((one, other) => other.updateTimeMs - one.updateTimeMs);
});
