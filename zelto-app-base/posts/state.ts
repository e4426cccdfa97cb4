import { mapValues, omit, orderBy } from 'es-toolkit';
import { Map } from 'immutable';
import { ADD_POSTS } from 'zelto-app-base/feed/state';
import { getCreatedTime, mergeContent } from 'zelto-app-base/model/contents';
import { TIME_DAY, TIME_MIN } from 'zelto-app-base/model/domain';
import { RESET_GLOBAL, TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import type { PostActivity, PostInfo } from 'zelto-app-base/model/records';
import { LOGIN_OK } from 'zelto-app-base/session/state';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface PostInfoState {
  /** Every post once, whatever lists and screens show it. */
  postInfos: Map<string, PostInfo>;
  /** When the user last posted; 0: never. */
  lastPostTime: number;
}

export const UPDATE_FEED_INFOS = 'POST_ACTION/UPDATE_FEED_INFOS';
export const VIEW_FEEDS = 'POST_ACTION/VIEW_FEEDS';
export const SET_POST_TIME = 'POST_ACTION/SET_POST_TIME';
export const RESET = 'POST_ACTION/RESET';

export type PostAction =
  | { type: typeof UPDATE_FEED_INFOS; feeds?: PostInfo[] }
  | { type: typeof VIEW_FEEDS; ids?: string[] }
  | { type: typeof SET_POST_TIME; lastPostTime: number }
  | { type: typeof RESET };

/** Lays each record, whole or partial, over the one held. */
export function updateFeedInfos(feeds?: PostInfo[]): PostAction {
  return { type: UPDATE_FEED_INFOS, feeds };
}

export function markFeedsViewed(ids?: string[]): PostAction {
  return { type: VIEW_FEEDS, ids };
}

export function setLastPostTime(lastPostTime: number): PostAction {
  return { type: SET_POST_TIME, lastPostTime };
}

export function reset(): PostAction {
  return { type: RESET };
}

const initialState: PostInfoState = { postInfos: Map(), lastPostTime: 0 };

const createPost = (id: string, updateTime: number): PostInfo => ({
  id,
  seen: 0,
  createdTimeMs: 0,
  updateTime,
  error: false,
});

function changePosts(state: PostInfoState, update: (posts: PostInfoState['postInfos']) => void): PostInfoState {
  const postInfos = state.postInfos.withMutations(update);
  return postInfos === state.postInfos ? state : { ...state, postInfos };
}

/** Their ages count from now. */
function dateActivities(activities: PostActivity[], held: PostActivity[] = []): PostActivity[] {
  return activities.map(({ ageInMs, ...activity }) => {
    if (!ageInMs) return activity;
    const known = held.find(({ id }) => id === activity.id);
    return { ...activity, createdTimeMs: getCreatedTime(ageInMs, known?.createdTimeMs) };
  });
}

function addPosts(state: PostInfoState, added: PostInfo[]): PostInfoState {
  const now = Date.now();
  return changePosts(state, (posts) => {
    for (const { id, ageInMs, ...fields } of added) {
      const held = posts.get(id) ?? createPost(id, now);
      if (fields.activities) fields.activities = dateActivities(fields.activities, held.activities);
      const createdTimeMs = ageInMs === undefined ? undefined : getCreatedTime(ageInMs ?? 0, held.createdTimeMs);
      posts.set(id, mergeContent(held, createdTimeMs === undefined ? fields : { ...fields, createdTimeMs }, now));
    }
  });
}

/** A look that follows within this time is still the same one. */
const VIEW_TIME = 30 * TIME_MIN;

function markViewed(state: PostInfoState, ids: string[]): PostInfoState {
  const now = Date.now();
  return changePosts(state, (posts) => {
    for (const id of ids) {
      const held = posts.get(id) ?? createPost(id, now);
      if (now - (held.seen ?? 0) >= VIEW_TIME) posts.set(id, { ...held, seen: now, updateTime: now });
    }
  });
}

/** The user's own, on its way to the service or waiting to be tried again: it exists nowhere else. */
const isUnpublished = ({ progress, publishError }: PostInfo) => typeof progress === 'number' || Boolean(publishError);

/** What was on its way when the run or the session ended has not got there: the user may try again. */
const endPublishing = (post: PostInfo): PostInfo =>
  typeof post.progress === 'number' ? { ...post, progress: undefined, publishError: true } : post;

const LIFETIME = 3 * TIME_DAY;
/** What doesn't outlive the run that it belongs to. */
const PASSING = ['activities', 'justPostTime', 'deleteState', 'deletingTimeout'] as const;
/** With so many posts only the latest are kept. */
const TOO_MANY = 200;
const KEPT = 50;

function trim(state: PostInfoState): PostInfoState {
  const now = Date.now();
  const kept = [...state.postInfos.values()]
    .filter((post) => {
      const { createdTimeMs, error, deleteState } = post;
      const isOld = Boolean(createdTimeMs) && now - createdTimeMs! > LIFETIME;
      return isUnpublished(post) || (!isOld && !error && !deleteState);
    })
    .map((post) => (PASSING.some((name) => name in post) ? omit(post, [...PASSING]) : post));
  const latest = kept.length < TOO_MANY ? kept : orderBy(kept, [isUnpublished, 'updateTime'], ['desc', 'desc']).slice(0, KEPT);
  return { ...state, postInfos: Map(latest.map((post) => [post.id, post])) };
}

export function postInfoStateReducer(state = initialState, action: StoreAction): PostInfoState {
  switch (action.type) {
    case ADD_POSTS:
    case UPDATE_FEED_INFOS:
      return addPosts(state, action.feeds ?? []);
    case VIEW_FEEDS:
      return markViewed(state, action.ids ?? []);
    case SET_POST_TIME:
      return action.lastPostTime === state.lastPostTime ? state : { ...state, lastPostTime: action.lastPostTime };
    case RESET:
      return initialState;
    // what has yet to be published waits until its writer signs in again, and goes when it is somebody else
    case RESET_GLOBAL:
      return { ...initialState, postInfos: state.postInfos.filter(isUnpublished).map(endPublishing) };
    case LOGIN_OK: {
      const { userId, anonymous } = action;
      if (anonymous || !userId) return state;
      return changePosts(state, (posts) => {
        for (const post of posts.values()) if (isUnpublished(post) && post.owner?.id !== userId) posts.delete(post.id);
      });
    }
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

interface StoredPosts {
  postInfos?: Record<string, PostInfo>;
  lastPostTime?: number;
}

export function toJs({ postInfos, lastPostTime }: PostInfoState): StoredPosts {
  return { postInfos: postInfos.toObject(), lastPostTime };
}

export function fromJs({ postInfos = {}, lastPostTime = 0 }: StoredPosts): PostInfoState {
  return { postInfos: Map(mapValues(postInfos, endPublishing)), lastPostTime };
}
