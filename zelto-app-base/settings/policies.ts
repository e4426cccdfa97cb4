import { delay } from 'es-toolkit';
import { runOperation } from 'common-components/registries';
import { POLICY_READ_TIME } from 'zelto-app-base/model/appConstants';
import { TIME_SEC } from 'zelto-app-base/model/domain';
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
    if (selectRevision(getState()) >= REVISION) return;
    await delay(DELAY);
    runOperation('openLearnMore', { purpose, readTimeInSeconds: POLICY_READ_TIME });
    dispatch(accept(REVISION));
  };

export const offerCommentPolicy = offer(
  'comment-feed-policy',
  selectCommentFeedPolicyRevision,
  changeCommentFeedPolicyRevision,
);
export const offerPostPolicy = offer('post-feed-policy', selectPostFeedPolicyRevision, changePostFeedPolicyRevision);
