import { delay } from 'es-toolkit';
import { isWriting } from 'platform/keyboard';
import { COMMENT_FEED_POLICY_REVISION, POLICY_READ_TIME, POST_FEED_POLICY_REVISION } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { openLearnMore } from 'zelto-app-base/shell/openers';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { selectCommentFeedPolicyRevision, selectPostFeedPolicyRevision } from './selectors';
import { changeCommentFeedPolicyRevision, changePostFeedPolicyRevision, type SettingAction } from './state';

const DELAY = 5 * TIME_SEC;

type Accept = (revision: number) => SettingAction;

/** Shows the rules once, a while after the user's first post or comment. */
const offer =
  (purpose: string, revision: number, selectRevision: (state: RootState) => number, accept: Accept) =>
  (): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isAccepted = () => selectRevision(getState()) >= revision;
    if (isAccepted()) return;
    // wait while the user is writing, because the rules would cover the text
    do await delay(DELAY);
    while (isWriting());
    // the rules may have been shown after another post or comment meanwhile
    if (isAccepted()) return;
    // if another screen is just opening, try again after the next post or comment
    if (dispatch(openLearnMore({ purpose, readTimeInSeconds: POLICY_READ_TIME }))) dispatch(accept(revision));
  };

export const offerCommentPolicy = offer(
  'comment-feed-policy',
  COMMENT_FEED_POLICY_REVISION,
  selectCommentFeedPolicyRevision,
  changeCommentFeedPolicyRevision,
);
export const offerPostPolicy = offer(
  'post-feed-policy',
  POST_FEED_POLICY_REVISION,
  selectPostFeedPolicyRevision,
  changePostFeedPolicyRevision,
);
