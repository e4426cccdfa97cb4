import { delay } from 'es-toolkit';
import { POLICY_READ_TIME } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { openLearnMore } from 'zelto-app-base/shell/openers';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { selectCommentFeedPolicyRevision, selectPostFeedPolicyRevision } from './selectors';
import { changeCommentFeedPolicyRevision, changePostFeedPolicyRevision, type SettingAction } from './state';

/** The rules as they stand now: who has accepted older ones is shown them again. */
const REVISION = 1;
const DELAY = 5 * TIME_SEC;

type Accept = (revision: number) => SettingAction;

/** Shows the rules once to those who have never seen them, a while after the first thing that falls under them. */
const offer =
  (purpose: string, selectRevision: (state: RootState) => number, accept: Accept) =>
  (): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isAccepted = () => selectRevision(getState()) >= REVISION;
    if (isAccepted()) return;
    await delay(DELAY);
    // another post or comment may have shown them meanwhile
    if (isAccepted()) return;
    dispatch(openLearnMore({ purpose, readTimeInSeconds: POLICY_READ_TIME }));
    dispatch(accept(REVISION));
  };

export const offerCommentPolicy = offer(
  'comment-feed-policy',
  selectCommentFeedPolicyRevision,
  changeCommentFeedPolicyRevision,
);
export const offerPostPolicy = offer('post-feed-policy', selectPostFeedPolicyRevision, changePostFeedPolicyRevision);
