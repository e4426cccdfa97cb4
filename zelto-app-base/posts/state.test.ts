/*
 * Drives the reducer with real actions under a fake clock and compares the resulting states. Many
 * checks use `toBe` rather than `toEqual`, because an action that changes nothing must return the
 * same objects, or everything that depends on them would be computed again. The cases cover
 * merging, counting views, trimming at the start and the round trip through JSON.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { addPosts } from 'zelto-app-base/feed/state';
import { isLoaded } from 'zelto-app-base/model/contents';
import { TIME_DAY, TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  fromJs,
  keepUnpublished,
  markFeedsViewed,
  type PostInfoState,
  postInfoStateReducer,
  toJs,
  updateFeedInfos,
} from './state';

const NOW = 1_700_000_000_000;

/**
 * Applies the actions one after another. An undefined state makes the reducer begin with its
 * initial one.
 */
const reduce = (state: PostInfoState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<PostInfoState | undefined>(postInfoStateReducer, state)!;
const holding = (...posts: PostInfo[]) => reduce(undefined, updateFeedInfos(posts));

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // Vitest runs a function returned from `beforeEach` as the cleanup after each test.
  return () => vi.useRealTimers();
});

describe('a post from the service', () => {
  const owner = { id: 'lan', name: 'Lan', following: true };
  const attachments = [{ url: 'a.jpg' }];
  const state = () => holding({ id: 'a', owner, title: 'Phở', views: 1, attachments, ageInMs: 5000 });

  it('is merged into the stored one: missing fields stay, empty ones are cleared, records are replaced', () => {
    const before = state();
    vi.advanceTimersByTime(TIME_HOUR);
    // The owner has only an id here, so the stored name and `following` must vanish. `views` is
    // absent and must stay.
    const change = { id: 'a', title: '', attachments: [], owner: { id: 'lan' } };
    expect(reduce(before, updateFeedInfos([change])).postInfos.get('a')).toEqual({
      ...change,
      views: 1,
      seen: 0,
      error: false,
      createdTimeMs: NOW - 5000,
      updateTime: NOW + TIME_HOUR,
    });
  });

  it('keeps all objects that have not changed', () => {
    const before = state();
    vi.advanceTimersByTime(500);
    // 500 ms later, an age of 5400 puts the creation at NOW - 4900, 100 ms off the stored NOW -
    // 5000. Such a small drift must not count as a change.
    const again = { id: 'a', owner: { ...owner }, attachments: [{ url: 'a.jpg' }], ageInMs: 5400 };
    expect(reduce(before, updateFeedInfos([again]), updateFeedInfos([]))).toBe(before);
    const post = reduce(before, addPosts({ feeds: [{ ...again, views: 2 }] })).postInfos.get('a')!;
    // One changed field makes a new post, but the equal attachments must remain the stored array.
    expect(post.views).toBe(2);
    expect(post.attachments).toBe(before.postInfos.get('a')!.attachments);
  });

  // A null age counts as 0, so the post was created now. Without an age the creation time stays 0,
  // which means unknown.
  it.each([
    [0, NOW],
    [null, NOW],
    [60_000, NOW - 60_000],
    [undefined, 0],
  ])('with age %s has the creation time %s', (ageInMs, createdTimeMs) => {
    expect(holding({ id: 'b', ageInMs }).postInfos.get('b')?.createdTimeMs).toBe(createdTimeMs);
  });
});

it('stores a view only once in half an hour, even before the post is loaded', () => {
  const seen = reduce(undefined, markFeedsViewed(['a']));
  expect(seen.postInfos.get('a')).toEqual({ id: 'a', seen: NOW, createdTimeMs: 0, updateTime: NOW, error: false });
  // Marking a view creates a placeholder, which must not pass for a loaded post. A record with an
  // error does count as loaded, since the answer is known.
  expect(isLoaded(seen.postInfos.get('a'))).toBe(false);
  expect(isLoaded(reduce(seen, updateFeedInfos([{ id: 'a', error: true }])).postInfos.get('a'))).toBe(true);
  // One millisecond short of the half hour nothing changes; at exactly 30 minutes the view is
  // stored again.
  vi.advanceTimersByTime(30 * TIME_MIN - 1);
  expect(reduce(seen, markFeedsViewed(['a']))).toBe(seen);
  vi.advanceTimersByTime(1);
  expect(reduce(seen, markFeedsViewed(['a'])).postInfos.get('a')?.seen).toBe(NOW + 30 * TIME_MIN);
});

describe('cleaning up when the app starts', () => {
  it('removes old, deleted and temporary data, and keeps unpublished posts', () => {
    // The age limit is exclusive: exactly three days is kept, and one millisecond more is removed.
    const state = holding(
      { id: 'old', ageInMs: 3 * TIME_DAY + 1 },
      { id: 'new', ageInMs: 3 * TIME_DAY, activities: [{ id: 'x' }], justPostTime: NOW },
      { id: 'ageless' },
      { id: 'gone', error: true },
    );
    // Four days old, yet kept, because the age limit doesn't apply to unpublished posts.
    const written = { id: 'draft-1', createdTimeMs: NOW - 4 * TIME_DAY, progress: 0 };
    const { postInfos, unpublished } = reduce(state, keepUnpublished(written), trimPersistedData());
    expect([...postInfos.keys(), ...unpublished.keys()]).toEqual(['new', 'ageless', 'draft-1']);
    expect(postInfos.get('new')).toEqual({
      id: 'new',
      seen: 0,
      error: false,
      createdTimeMs: NOW - 3 * TIME_DAY,
      updateTime: NOW,
    });
    expect(postInfos.get('ageless')).toBe(state.postInfos.get('ageless'));
  });

  it.each([
    [199, 199],
    [200, 50],
  ])('of %i posts keeps the latest %i', (held, kept) => {
    let state: PostInfoState | undefined;
    for (let index = 0; index < held; index += 1) {
      // Gives each post its own update time, so that it is clear which ones are the latest.
      vi.advanceTimersByTime(1);
      state = reduce(state, updateFeedInfos([{ id: `${index}` }]));
    }
    const { postInfos } = reduce(state, trimPersistedData());
    expect(postInfos.size).toBe(kept);
    // Of 200 posts, "150" to "199" remain; of 199, all from "0" to "198".
    expect(postInfos.has(`${held - kept}`) && postInfos.has(`${held - 1}`)).toBe(true);
  });
});

it('restores the complete state', () => {
  // The failure mark has to survive storage, so that the author can still try again.
  const failed = { id: 'draft-1', title: 'Bún', publishError: true };
  const state = { ...reduce(holding({ id: 'a', title: 'Phở' }), keepUnpublished(failed)), lastPostTime: 7 };
  expect(fromJs(JSON.parse(JSON.stringify(toJs(state))))).toEqual(state);
});
