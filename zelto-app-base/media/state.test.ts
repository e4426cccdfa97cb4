/*
 * Folds plain actions through the media reducer under a frozen clock and checks what it merges,
 * keeps and drops. The helper `after` builds each state without a store, starting from the
 * reducer's own default or from an earlier state. The cases cover merging of records, unchanged
 * state being the same object, trimming by age and number, and a round trip through JSON.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addUploadedMedias,
  changePlayerMuteMode,
  deleteMedia,
  deleteUploadedMedias,
  fromJs,
  mediaStateReducer as reduce,
  type MediaState,
  pause,
  resume,
  SET_ACTIVE_PLAYER,
  setEnded,
  toJs,
  updateMediaInfo,
  updateVideoProgress,
} from './state';

/**
 * The clock stands still here, so `updateTime` and upload timestamps can be compared exactly.
 */
const NOW = 1_700_000_000_000;

beforeEach(() => void vi.useFakeTimers({ now: NOW }));
afterEach(() => void vi.useRealTimers());

/**
 * Without a given state, `resetGlobal` runs first; the reducer doesn't handle it and so returns
 * its initial state.
 */
const after = (state: MediaState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<MediaState>(reduce, state ?? reduce(undefined, resetGlobal()));

describe('the information about a medium', () => {
  it('is merged field by field', () => {
    const formats = [{ url: 'first' }, { url: 'second' }];
    // Merging is one level deep: the last update replaces the whole list of formats, and its
    // explicit undefined overwrites error 2. The fields that it doesn't name, such as the title,
    // stay.
    const { mediaMap } = after(
      undefined,
      updateMediaInfo('code', { provider: 'zelto', formats, error: 2, title: 'Hạ Long' }),
      updateVideoProgress('code', 500),
      pause('code'),
      updateMediaInfo('code', { formats: [{ url: 'new' }], error: undefined }),
    );
    // No action set `type`, `mimeType` or `lastFetchTime`; they come from the defaults of a new
    // record.
    expect(mediaMap.get('code')).toEqual({
      code: 'code',
      provider: 'zelto',
      type: null,
      mimeType: 'mp4',
      lastFetchTime: 0,
      formats: [{ url: 'new' }],
      error: undefined,
      title: 'Hạ Long',
      progress: 500,
      paused: true,
      ended: false,
      updateTime: NOW,
    });
  });

  it('restarts a finished video from the beginning', () => {
    // `setEnded` already moves the position to 0, so `resume` only has to clear the flags.
    const ended = after(undefined, updateVideoProgress('code', 500), pause('code'), setEnded('code'));
    expect(ended.mediaMap.get('code')).toMatchObject({ ended: true, progress: 0 });
    expect(after(ended, resume('code')).mediaMap.get('code')).toMatchObject({ ended: false, paused: false });
  });

  it('stores the photos of the gallery by id', () => {
    const photo = { id: 'photo', uri: 'file://1.jpg', ratio: 1.5, creationDate: 1 };
    const { mediaMap } = after(undefined, { type: 'CAMERA_ROLL_ACTIONS/ADD_PHOTOS', photos: [photo] });
    expect(mediaMap.get('photo')).toMatchObject({ code: 'photo', coverUrl: 'file://1.jpg', provider: 'local', ratio: 1.5 });
    expect(mediaMap.get('photo')).not.toHaveProperty('uri');
  });
});

it('returns the same state without changes', () => {
  const state = after(undefined, { type: SET_ACTIVE_PLAYER, playerId: 'post' }, addUploadedMedias([{ filePath: 'a' }]));
  // Each action takes another branch that must hand back the old object. The file `a` was added
  // without a code, so it was never recorded, and deleting it changes nothing either.
  const unchanged = after(
    state,
    { type: SET_ACTIVE_PLAYER, playerId: 'post' },
    deleteMedia('unknown'),
    changePlayerMuteMode(true),
    deleteUploadedMedias([{ filePath: 'a' }, {}]),
    resetGlobal(),
  );
  expect(unchanged).toBe(state);
  expect(after(state, { type: SET_ACTIVE_PLAYER }).activePlayerId).toBeUndefined();
});

describe('cleaning up', () => {
  it('keeps information whose addresses are still valid', () => {
    const fetched = (hours: number) => NOW - hours * TIME_HOUR;
    // `own` is exactly at its limit and stays. `failed` and `local` go although they were fetched
    // just now, whereas error 0 doesn't count against `tube`. `never fetched` has the default
    // fetch time 0.
    const state = after(
      undefined,
      updateMediaInfo('own', { provider: 'zelto', lastFetchTime: fetched(3) }),
      updateMediaInfo('old', { provider: 'zelto', lastFetchTime: fetched(3.5) }),
      updateMediaInfo('tube', { provider: 'youtube', error: 0, lastFetchTime: fetched(3.5) }),
      updateMediaInfo('oldTube', { provider: 'youtube', lastFetchTime: fetched(4.5) }),
      updateMediaInfo('failed', { provider: 'zelto', error: 2, lastFetchTime: NOW }),
      updateMediaInfo('local', { provider: 'local', lastFetchTime: NOW }),
      pause('never fetched'),
    );
    expect([...after(state, trimPersistedData()).mediaMap.keys()].sort()).toEqual(['own', 'tube']);
  });

  it.each([
    [500, 500],
    [501, 100],
  ])('of %i uploads keeps the newest %i', (count, left) => {
    let state = after(undefined);
    for (let index = 1; index <= count; index += 1) {
      // Each upload gets its own millisecond, so that it is clear which ones are the newest.
      vi.setSystemTime(NOW + index);
      state = after(state, addUploadedMedias([{ filePath: `${index}`, mediaCode: 'code' }, { mediaCode: 'no file' }]));
    }
    const { uploadedMap } = after(state, trimPersistedData());
    expect(uploadedMap.size).toBe(left);
    expect(uploadedMap.has(`${count}`)).toBe(true);
    // Of 501 uploads, 402 to 501 stay, so 401 is the newest one to go. With 500 nothing goes, and
    // the path `0` never existed.
    expect(uploadedMap.has(`${count - left}`)).toBe(false);
  });
});

it('is restored muted and without an active player', () => {
  const state = after(
    undefined,
    updateMediaInfo('code', { title: 'Hạ Long' }),
    addUploadedMedias([{ filePath: 'a', mediaCode: 'code' }]),
    changePlayerMuteMode(false),
    { type: SET_ACTIVE_PLAYER, playerId: 'post' },
  );
  // `toJs` leaves out `muted` and `activePlayerId`, so both come back with their initial values,
  // although other values were set above.
  const restored = fromJs(JSON.parse(JSON.stringify(toJs({ ...state, avatarChangeKey: 5 }))));
  expect(restored).toMatchObject({ muted: true, avatarChangeKey: 5 });
  expect(restored.activePlayerId).toBeUndefined();
  expect(restored.mediaMap.get('code')?.title).toBe('Hạ Long');
  expect(restored.uploadedMap.get('a')).toEqual({ mediaCode: 'code', timestamp: NOW });
});
