import type { Map } from 'immutable';
import { REACTION_NEUTRAL, REACTION_SHARE, type ReactionType } from 'zelto-app-base/model/domain';
import { rememberLast } from 'zelto-app-base/model/remember';
import type { CommentInfo, PostInfo, ReactionCounts } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;
type Posts = Map<string, PostInfo>;

const findOwn = rememberLast((unpublished: Posts, userId?: string) => unpublished.filter(({ owner }) => owner?.id === userId));

/** The signed-in user's new and edited posts that the service doesn't have yet. */
export const selectUnpublished = ({ postInfoState, authenState }: RootState): Posts =>
  findOwn(postInfoState.unpublished, authenState.userId);

/** Shows edited posts with their changes, even if the service has deleted the posts meanwhile. */
const mergeUnpublished = rememberLast((posts: Posts, unpublished: Posts) =>
  posts.withMutations((shown) => {
    for (const [id, post] of unpublished) shown.set(id, { ...posts.get(id), ...post, error: false });
  }),
);

/** All posts as the user sees them, including unpublished changes. */
export const selectPostInfos = (state: State) =>
  state ? mergeUnpublished(state.postInfoState.postInfos, selectUnpublished(state)) : null;
export const selectLastPostTime = (state: State) => state?.postInfoState.lastPostTime ?? 0;

/** The counts shown below a post or comment. */
export interface ReactionInfo {
  totalReplys?: number;
  numberOfReplys?: number;
  numberOfShares?: number;
  heat?: number;
  /** The signed-in user's own reaction. */
  reaction?: ReactionType;
  reactions?: ReactionCounts;
  shared: boolean;
  /** The reactions that the post's topic offers. */
  reactionMap?: ReactionType[];
}

const NO_REACTIONS: ReactionInfo = Object.freeze({
  totalReplys: 0,
  numberOfReplys: 0,
  numberOfShares: 0,
  reaction: REACTION_NEUTRAL,
  shared: false,
});

function readReactionInfo(record: PostInfo | CommentInfo): ReactionInfo {
  const { totalReplys, numberOfReplys, reactions, interact, heat, topic }: Omit<PostInfo, 'device'> = record;
  return {
    totalReplys,
    numberOfReplys,
    numberOfShares: reactions ? reactions[REACTION_SHARE] : 0,
    heat,
    reaction: interact ? interact.lastReaction : REACTION_NEUTRAL,
    reactions,
    shared: (interact?.reactions?.[REACTION_SHARE] ?? 0) > 0,
    reactionMap: topic?.reactions,
  };
}

const reactionInfos = new WeakMap<PostInfo | CommentInfo, ReactionInfo>();

/** Returns the same object for the same record, so that it can be used as a selector. */
export function selectReactionInfo(record: PostInfo | CommentInfo | null | undefined): ReactionInfo {
  if (!record) return NO_REACTIONS;
  const info = reactionInfos.get(record) ?? readReactionInfo(record);
  reactionInfos.set(record, info);
  return info;
}
