/*
 * Holds the posts known to the app, apart from the user's own unpublished ones, and turns them
 * into a storable form and back. Records from the service, full or partial, are merged into the
 * held ones, while unpublished posts are replaced or patched in a map of their own. Ages sent by
 * the service become creation times on arrival, since an age would be wrong a moment later. Where
 * nothing changes, the reducer mostly returns the same state object, so that memoized selectors
 * keep their results. Trimming limits what is held by age and by number.
 */
import { omit, orderBy } from 'es-toolkit';
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { ADD_POSTS } from 'zelto-app-base/feed/state';
import { getCreatedTime, mergeContent } from 'zelto-app-base/model/contents';
import { TIME_DAY, TIME_MIN } from 'zelto-app-base/model/domain';
import { RESET_GLOBAL, TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { restoreRecords } from 'zelto-app-base/model/identified';
import { isBeingPublished, refineTopic } from 'zelto-app-base/model/posts';
import type { PostActivity, PostInfo } from 'zelto-app-base/model/records';
import { fromEntries, toEntries } from 'zelto-app-base/model/storedEntries';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface PostInfoState {
  /** All posts as the service has them, each only once. */
  postInfos: Map<string, PostInfo>;
  /**
   * New and edited posts that are being uploaded or have failed, by id. They exist only on this phone, and wait for
   * their author while others use it.
   */
  unpublished: Map<string, PostInfo>;
  /** When the user last posted, in ms; 0 means never. */
  lastPostTime: number;
}

export const UPDATE_FEED_INFOS = 'POST_ACTION/UPDATE_FEED_INFOS';
const KEEP_UNPUBLISHED = 'POST_ACTION/KEEP_UNPUBLISHED';
const CHANGE_UNPUBLISHED = 'POST_ACTION/CHANGE_UNPUBLISHED';
const FORGET_UNPUBLISHED = 'POST_ACTION/FORGET_UNPUBLISHED';
export const VIEW_FEEDS = 'POST_ACTION/VIEW_FEEDS';
export const SET_POST_TIME = 'POST_ACTION/SET_POST_TIME';
export const RESET = 'POST_ACTION/RESET';

export type PostAction =
  | { type: typeof UPDATE_FEED_INFOS; feeds?: PostInfo[] }
  | { type: typeof KEEP_UNPUBLISHED; post: PostInfo }
  | { type: typeof CHANGE_UNPUBLISHED; id: string; changes: Partial<PostInfo> }
  | { type: typeof FORGET_UNPUBLISHED; id: string }
  | { type: typeof VIEW_FEEDS; ids?: string[] }
  | { type: typeof SET_POST_TIME; lastPostTime: number }
  | { type: typeof RESET };

/** Merges each full or partial record into the stored one. */
export function updateFeedInfos(feeds?: PostInfo[]): PostAction {
  return { type: UPDATE_FEED_INFOS, feeds };
}

/** Replaces an unpublished post with the same id. */
export function keepUnpublished(post: PostInfo): PostAction {
  return { type: KEEP_UNPUBLISHED, post };
}

/** Does nothing if the post was published or discarded meanwhile. */
export function changeUnpublished(id: string, changes: Partial<PostInfo>): PostAction {
  return { type: CHANGE_UNPUBLISHED, id, changes };
}

export function forgetUnpublished(id: string): PostAction {
  return { type: FORGET_UNPUBLISHED, id };
}

/**
 * The posts needn't be held yet; a placeholder records the view until the post arrives.
 */
export function markFeedsViewed(ids?: string[]): PostAction {
  return { type: VIEW_FEEDS, ids };
}

export function setLastPostTime(lastPostTime: number): PostAction {
  return { type: SET_POST_TIME, lastPostTime };
}

/**
 * Also drops the unpublished posts, which the global reset keeps.
 */
export function reset(): PostAction {
  return { type: RESET };
}

const initialState: PostInfoState = { postInfos: Map(), unpublished: Map(), lastPostTime: 0 };

/**
 * A placeholder for a post that isn't held. The zeros mean "never seen" and "creation time
 * unknown", so a first view is stored and trimming doesn't take the post for an old one.
 */
const createPost = (id: string, updateTime: number): PostInfo => ({
  id,
  seen: 0,
  createdTimeMs: 0,
  updateTime,
  error: false,
});

/**
 * `withMutations` returns the original map if no entry was altered, and then the state object
 * stays the same too.
 */
function changePosts(state: PostInfoState, update: (posts: PostInfoState['postInfos']) => void): PostInfoState {
  const postInfos = state.postInfos.withMutations(update);
  return postInfos === state.postInfos ? state : { ...state, postInfos };
}

/** Converts ages to times. */
function dateActivities(activities: PostActivity[], held: PostActivity[] = []): PostActivity[] {
  return activities.map(({ ageInMs, ...activity }) => {
    if (!ageInMs) return activity;
    // The time computed earlier is passed along, so that a slightly different age needn't move it.
    const known = held.find(({ id }) => id === activity.id);
    return { ...activity, createdTimeMs: getCreatedTime(ageInMs, known?.createdTimeMs) };
  });
}

function addPosts(state: PostInfoState, added: PostInfo[]): PostInfoState {
  // One time for the whole batch, so its posts get the same update time.
  const now = currentTime();
  return changePosts(state, (posts) => {
    for (const { id, ageInMs, ...fields } of added) {
      // Reads from the map being changed, so a second record with the same id is merged into the
      // result of the first.
      const held = posts.get(id) ?? createPost(id, now);
      // `fields` is a new object made by the destructuring, so assigning to it leaves the record
      // in the action untouched.
      if (fields.activities) fields.activities = dateActivities(fields.activities, held.activities);
      if (fields.topic) fields.topic = refineTopic(fields.topic);
      // Null counts as age 0, but a missing age gives no creation time at all, so that a partial
      // record can't overwrite the known one.
      const createdTimeMs = ageInMs === undefined ? undefined : getCreatedTime(ageInMs ?? 0, held.createdTimeMs);
      posts.set(id, mergeContent(held, createdTimeMs === undefined ? fields : { ...fields, createdTimeMs }, now));
    }
  });
}

/** Views within this time count as one. */
const VIEW_TIME = 30 * TIME_MIN;

function markViewed(state: PostInfoState, ids: string[]): PostInfoState {
  const now = currentTime();
  return changePosts(state, (posts) => {
    for (const id of ids) {
      const held = posts.get(id) ?? createPost(id, now);
      // A post never seen has 0 here and always passes. After a view at 10:00 the next one is
      // stored from 10:30 on.
      if (now - (held.seen ?? 0) >= VIEW_TIME) posts.set(id, { ...held, seen: now, updateTime: now });
    }
  });
}

/** Uploads that were interrupted by the end of the session have failed. The user can try again. */
const endPublishing = (post: PostInfo): PostInfo =>
  isBeingPublished(post) ? { ...post, progress: undefined, publishError: true } : post;

/**
 * Counted from the creation of a post, not from its last update.
 */
const LIFETIME = 3 * TIME_DAY;
/** Fields that are not kept after a restart. */
const PASSING = ['activities', 'justPostTime', 'deleteState', 'deletingTimeout'] as const;
/** With more posts than this, only the latest are kept. */
const TOO_MANY = 200;
/**
 * Far below the limit, so that after a cut 150 more posts fit before the next one.
 */
const KEPT = 50;

function trim(state: PostInfoState): PostInfoState {
  const now = currentTime();
  const kept = [...state.postInfos.values()]
    .filter((post) => {
      const { createdTimeMs, error, deleteState } = post;
      // A creation time of 0 is unknown, not ancient, so such posts aren't removed for their age.
      const isOld = Boolean(createdTimeMs) && now - createdTimeMs! > LIFETIME;
      // A post with unpublished changes passes even if it is old or deleted, because selectors lay
      // those changes over this record.
      return state.unpublished.has(post.id) || (!isOld && !error && !deleteState);
    })
    .map((post) => (PASSING.some((name) => name in post) ? omit(post, [...PASSING]) : post));
  // With 199 posts all stay in their order. With 200 they are sorted by update time, newest first,
  // and 50 remain.
  const latest = kept.length < TOO_MANY ? kept : orderBy(kept, ['updateTime'], ['desc']).slice(0, KEPT);
  return { ...state, postInfos: Map(latest.map((post) => [post.id, post])) };
}

export function postInfoStateReducer(state = initialState, action: StoreAction): PostInfoState {
  switch (action.type) {
    case ADD_POSTS:
    case UPDATE_FEED_INFOS:
      // Both actions carry `feeds`, so posts from a feed and single updates are merged by the same
      // rules.
      return addPosts(state, action.feeds ?? []);
    case KEEP_UNPUBLISHED:
      return { ...state, unpublished: state.unpublished.set(action.post.id, action.post) };
    case CHANGE_UNPUBLISHED: {
      const { id, changes } = action;
      // Without this check `update` would add an entry made only of the changes, with no id.
      if (!state.unpublished.has(id)) return state;
      return { ...state, unpublished: state.unpublished.update(id, (post) => ({ ...post!, ...changes })) };
    }
    case FORGET_UNPUBLISHED:
      return state.unpublished.has(action.id) ? { ...state, unpublished: state.unpublished.delete(action.id) } : state;
    case VIEW_FEEDS:
      return markViewed(state, action.ids ?? []);
    case SET_POST_TIME:
      return action.lastPostTime === state.lastPostTime ? state : { ...state, lastPostTime: action.lastPostTime };
    case RESET:
      return initialState;
    case RESET_GLOBAL:
      // Unpublished posts outlive the reset, since no other copy exists. Those still uploading are
      // marked as failed, while the held posts and the last post time are cleared.
      return { ...initialState, unpublished: state.unpublished.map(endPublishing) };
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

/**
 * Unpublished posts aren't listed here, because `toEntries` stores them under keys of its own.
 */
interface StoredPosts {
  postInfos?: Record<string, PostInfo>;
  lastPostTime?: number;
}

export const toJs = ({ postInfos, unpublished, lastPostTime }: PostInfoState): StoredPosts => ({
  postInfos: postInfos.toObject(),
  lastPostTime,
  ...toEntries({ unpublished: unpublished.toObject() }),
});

/**
 * What is left after taking out the two named fields holds the entries of the unpublished posts. A
 * stored state without a post time gets 0, meaning never.
 */
export function fromJs({ postInfos, lastPostTime = 0, ...stored }: StoredPosts): PostInfoState {
  const { unpublished } = fromEntries<PostInfo>(stored);
  return { postInfos: restoreRecords(postInfos), unpublished: restoreRecords(unpublished), lastPostTime };
}
