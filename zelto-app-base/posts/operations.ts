import { logEvent } from 'platform/events';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { REACTION_LIKE, REACTION_SHARE, type ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { isDraft } from 'zelto-app-base/model/posts';
import type { PostInfo } from 'zelto-app-base/model/records';
import { seenNotifications } from 'zelto-app-base/notifications/operations';
import { selectNotificationsAbout } from 'zelto-app-base/notifications/selectors';
import { type Reaction, sendReaction } from 'zelto-app-base/reactions/sending';
import * as service from 'zelto-app-base/service-client/posts';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { remove, withdrawPost } from './removing';
import { markFeedsViewed, updateFeedInfos } from './state';

/** Loads posts by id. For deleted ones the service returns only the id; they are marked as errors in the store. */
export function getPostInfos(ids: string[]): Operation<PostInfo[]> {
  const complete = (post: PostInfo): PostInfo => ({ ...post, error: !isValidFeedInfo(post) });
  return inSession(async ({ token, dispatch, load }) => {
    if (!ids.length) return undefined;
    return load(service.getPostInfos(token, { ids }), (posts = []) => dispatch(updateFeedInfos(posts.map(complete))));
  });
}

/** Reports posts as viewed, and marks the notifications about them as seen. */
export function viewFeeds(viewedIds: string[]): Operation {
  return inSession(async ({ token, dispatch, getState, update }) => {
    const ids = viewedIds.filter((id) => !isDraft(id));
    if (!ids.length) return;
    const notificationIds = selectNotificationsAbout(getState(), ids);
    if (notificationIds.length) void dispatch(seenNotifications(notificationIds));
    await service.viewFeeds(token, { ids });
    update(markFeedsViewed(ids));
  });
}

/** Adds one of the user's reactions to a post. Reactions add up, but sharing counts only once. */
function addReaction({ id, interact, reactions: counts }: PostInfo, type: ReactionType): PostInfo {
  const own = interact?.reactions ?? {};
  if (type === REACTION_SHARE && own[REACTION_SHARE]) return { id };
  return {
    id,
    interact: {
      ...interact,
      reactions: { ...own, [type]: (lookUp(own, type) ?? 0) + 1 },
      ...(type !== REACTION_SHARE && { lastReaction: type }),
    },
    reactions: { ...counts, [type]: (lookUp(counts ?? {}, type) ?? 0) + 1 },
  };
}

const sendReactionTo = (reaction: Reaction) => sendReaction({ ...reaction, kind: 'post' }, service.reactFeed);

function receiveCounts({ feed }: { feed?: PostInfo } = {}): ThunkAction<void> {
  return (dispatch) => {
    if (!feed) return;
    const { id, views, heat, numberOfReplys, interact, reactions } = feed;
    dispatch(updateFeedInfos([{ id, views, heat, numberOfReplys, interact, reactions }]));
  };
}

export function sendFeedReaction(reaction: Reaction): Operation {
  return async (dispatch) => dispatch(receiveCounts(await dispatch(sendReactionTo(reaction))));
}

/** Adds one of the user's reactions to a post and sends it. */
export function addFeedReaction(id: string, type: ReactionType): Operation {
  return inSession(async ({ dispatch, getState, changeAnyway }) => {
    const post = getState().postInfoState.postInfos.get(id);
    const show = () => post && dispatch(updateFeedInfos([addReaction(post, type)]));
    dispatch(receiveCounts(await changeAnyway(show, () => dispatch(sendReactionTo({ id, type })), getPostInfos([id]))));
  });
}

export function reactFeed(id: string, type: ReactionType = REACTION_LIKE): Operation {
  return (dispatch) => {
    logEvent(type);
    return dispatch(addFeedReaction(id, type));
  };
}

type HeatCounter = 'heatCount' | 'coldCount';

const changeHeat = (id: string, counter: HeatCounter, steps: number, send: (token: AccessToken) => Promise<unknown>) =>
  inSession(async ({ token, dispatch, getState }) => {
    const post = getState().postInfoState.postInfos.get(id);
    if (post) {
      const { interaction } = post;
      const own = { ...interaction, [counter]: (interaction?.[counter] ?? 0) + steps };
      dispatch(updateFeedInfos([{ id, [counter]: (post[counter] ?? 0) + steps, interaction: own }]));
    }
    await send(token);
  });

/** Raises the rank of a post. */
export function zelto(id: string, count = 1): Operation {
  return changeHeat(id, 'heatCount', count, (token) => service.zelto(token, { id, count }));
}

/** Lowers the rank of a post. Locally this counts as one step, whatever the count. */
export function coldIt(id: string, count?: number): Operation {
  return changeHeat(id, 'coldCount', 1, (token) => service.coldIt(token, { id, count }));
}

/** Reads a post that the service may have deleted although the answer was lost. */
function checkRemoval(id: string): Operation<PostInfo[]> {
  return async (dispatch) => {
    const posts = await dispatch(getPostInfos([id]));
    if (posts && !isValidFeedInfo(posts[0])) dispatch(withdrawPost(id));
    return posts;
  };
}

/** Deletes the user's own post, or hides a post by another user. */
export function deleteFeed(id: string): Operation {
  return async (dispatch, getState) => {
    const owner = getState().postInfoState.postInfos.get(id)?.owner;
    if (!owner) return;
    await dispatch(remove(withdrawPost(id), (token) => service.deleteFeed(token, { id }), checkRemoval(id)));
    // the profile contains the number of posts
    if (owner.id === selectUserId(getState())) await dispatch(getAccountInfo());
  };
}

/** Removes a post for everyone. Only for directors. */
export function adminAbortFeed(id: string): Operation<boolean> {
  const send = (token: AccessToken) => service.adminAbortFeed(token, { id, reasonCode: null, reason: null });
  return remove(withdrawPost(id), send, checkRemoval(id));
}
