import { Map, Set } from 'immutable';
import { currentTime } from 'platform/clock';
import type { AccountReview as AccountToReview } from 'zelto-app-base/service-client/moderation';
import type { StoreAction } from 'zelto-app-base/store/types';

export type ReviewStatus = 'approved' | 'rejected';

export type ReviewedField = NonNullable<AccountToReview['fields']>[number] & {
  /** Undefined until the first decision. */
  status?: ReviewStatus;
};

/** An account that the service has assigned to this reviewer. */
export interface AccountReview {
  /** Identifies the review. Not a session token. */
  token: string;
  userId: string | null;
  fields: readonly ReviewedField[] | null;
  /** The rules to check. */
  terms: AccountToReview['terms'] | null;
  /** The keywords of all rules for which the account was rejected on this phone. */
  termReviewed: Set<string>;
  reviewed: boolean;
  /** In ms since 1970. */
  createdTimeMs: number;
  updateTimeMs: number;
}

export interface ContentReviewState {
  /** Keyed by review token. Contains waiting reviews and those decided since the app started. */
  accountReviewMap: Map<string, AccountReview>;
}

export const ADD_ACCOUNT_REVIEW = 'CONTENT_REVIEW_ACTION/ADD_ACCOUNT_REVIEW';
export const CHANGE_ACCOUNT_REVIEW_STATUS = 'CONTENT_REVIEW_ACTION/CHANGE_ACCOUNT_REVIEW_STATUS';
export const PUT_BACK_ACCOUNT_TO_IN_REVIEW = 'CONTENT_REVIEW_ACTION/PUT_BACK_ACCOUNT_TO_IN_REVIEW';

export type ContentReviewAction =
  | { type: typeof ADD_ACCOUNT_REVIEW; account: Partial<AccountReview> & { token: string } }
  | { type: typeof CHANGE_ACCOUNT_REVIEW_STATUS; token: string; status: ReviewStatus; terms?: readonly string[] | null }
  | { type: typeof PUT_BACK_ACCOUNT_TO_IN_REVIEW; token: string };

/** Marks an account to be reviewed again. */
export function putBackAccountReviewToInReview(token: string): ContentReviewAction {
  return { type: PUT_BACK_ACCOUNT_TO_IN_REVIEW, token };
}

const newReview: Omit<AccountReview, 'token'> = {
  userId: null,
  fields: null,
  terms: null,
  termReviewed: Set(),
  reviewed: false,
  createdTimeMs: 0,
  updateTimeMs: 0,
};

const initialState: ContentReviewState = { accountReviewMap: Map() };

export function contentReviewStateReducer(state = initialState, action: StoreAction): ContentReviewState {
  const { accountReviewMap } = state;
  const store = (review: AccountReview) => ({ accountReviewMap: accountReviewMap.set(review.token, review) });
  switch (action.type) {
    case ADD_ACCOUNT_REVIEW:
      return store({ ...newReview, ...action.account, updateTimeMs: currentTime() });
    case CHANGE_ACCOUNT_REVIEW_STATUS: {
      const { token, status, terms } = action;
      const review = accountReviewMap.get(token) ?? { ...newReview, token };
      return store({
        ...review,
        fields: review.fields && review.fields.map((field) => ({ ...field, status })),
        termReviewed: review.termReviewed.union(terms ?? []),
        reviewed: true,
        updateTimeMs: currentTime(),
      });
    }
    case PUT_BACK_ACCOUNT_TO_IN_REVIEW: {
      const review = accountReviewMap.get(action.token);
      return review ? store({ ...review, reviewed: false }) : state;
    }
    default:
      return state;
  }
}
