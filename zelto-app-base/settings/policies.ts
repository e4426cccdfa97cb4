import { delay } from 'es-toolkit';
import { isWriting } from 'platform/keyboard';
import {
  COMMENT_FEED_POLICY_REVISION,
  POLICY_READ_TIME,
  POST_FEED_POLICY_REVISION,
} from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { dropped } from 'zelto-app-base/navigation/presentation';
import { openLearnMore } from 'zelto-app-base/shell/openers';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { selectCommentFeedPolicyRevision, selectPostFeedPolicyRevision } from './selectors';
import { changeCommentFeedPolicyRevision, changePostFeedPolicyRevision, type SettingAction } from './state';

const DELAY = 5 * TIME_SEC;

type Accept = (revision: number) => SettingAction;

/** Shows the rules once to those who have never seen them, a while after the first thing that falls under them. */
const offer =
  (purpose: string, revision: number, selectRevision: (state: RootState) => number, accept: Accept) =>
  (): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isAccepted = () => selectRevision(getState()) >= revision;
    if (isAccepted()) return;
    // they would cover what the user writes
    do await delay(DELAY);
    while (isWriting());
    // another post or comment may have shown them meanwhile
    if (isAccepted()) return;
    // while another screen opens they wait for the next post or comment
    if (openLearnMore({ purpose, readTimeInSeconds: POLICY_READ_TIME }) !== dropped) dispatch(accept(revision));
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
