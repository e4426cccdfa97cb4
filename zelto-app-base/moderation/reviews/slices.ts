/*
 * Adds the review reducer to the store and a badge to the last tab as a side effect of being
 * imported. Modules that need the reducer import this one without using its exports.
 */
import { MORE_PAGE } from 'zelto-app-base/model/screenNames';
import { showBadge } from 'zelto-app-base/shell/badges';
import { addSlices } from 'zelto-app-base/store/addSlices';
import { findAccountInReview, selectAccountReviewMap } from './selectors';
import { contentReviewStateReducer } from './state';

export const reviewSlices = { contentReviewState: { reducer: contentReviewStateReducer } };

addSlices(reviewSlices);
showBadge(MORE_PAGE, (state) => (findAccountInReview(selectAccountReviewMap(state)) ? 'R' : ''));
