/*
 * Keeps what the app knows about media: how to play each one, which requests are running, which
 * player is active, whether sound is off and which local files have been uploaded. The action
 * creators only describe a change; the reducer applies it and returns a new state, or the old
 * object where it finds nothing to do. Playback events are small updates of one record, so they
 * all go through `updateMediaInfo` and `merge`. Trimming drops records that are too old and limits
 * the recorded uploads. `toJs` and `fromJs` turn the lasting part into plain objects and back.
 */
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { ADD_PHOTOS, type CameraRollPhoto } from 'zelto-app-base/cameraRoll/state';
import {
  MEDIA_PROVIDER_LOCAL,
  MEDIA_PROVIDER_YOUTUBE,
  MEDIA_PROVIDER_ZELTO,
  TIME_HOUR,
  type MediaProvider,
  type MediaStatus,
  type MediaType,
} from 'zelto-app-base/model/domain';
import { TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { __TEST_MEDIA__ } from 'zelto-app-base/model/testFlags';
import type { StoreAction } from 'zelto-app-base/store/types';

/** One playable version of a video. Unknown fields are kept as the service sends them. */
export interface MediaFormat {
  url?: string;
  mimeType?: string;
  encoding?: string;
  quality?: string;
  width?: number;
  height?: number;
}

/** How to play a medium. The key is its code, or, if no known media service stores it, its id or address. */
export interface MediaInfo {
  code: string;
  id?: string;
  type?: MediaType | null;
  provider?: MediaProvider;
  mimeType?: string;
  url?: string | null;
  /**
   * For a photo from the phone's gallery, this is its local address.
   */
  coverUrl?: string | null;
  /** Width divided by height. */
  ratio?: number | null;
  /** The first format is played. */
  formats?: MediaFormat[] | null;
  playableDuration?: number;
  /** The last position of the player, in milliseconds. */
  progress?: number;
  paused?: boolean;
  ended?: boolean;
  /** 0 or undefined means no error. */
  error?: number | null;
  status?: MediaStatus;
  sourceType?: string;
  owner?: unknown;
  title?: string;
  caption?: string;
  policy?: unknown;
  viewCount?: number;
  playbackToken?: string;
  /**
   * The age of a record is counted from here when data is trimmed. The default 0 makes it count as
   * outdated.
   */
  lastFetchTime?: number;
  /**
   * Renewed by every merge, even one that only notes the position, so it doesn't tell how old the
   * addresses are.
   */
  updateTime?: number;
}

export interface UploadedMedia {
  mediaCode: string;
  /**
   * Set when the upload is recorded; decides which uploads are the newest.
   */
  timestamp: number;
}

/** A local file and the code that it got when it was uploaded. */
interface UploadedFile {
  /**
   * Path and code may be missing; `addUploads` then skips the file.
   */
  filePath?: string;
  mediaCode?: string;
}

export interface MediaState {
  mediaMap: Map<string, MediaInfo>;
  /** Start times of running requests, by media code. */
  fetchingMap: Map<string, number>;
  /** The only player that may play. */
  activePlayerId?: string;
  /** Shared by all players. */
  muted: boolean;
  /** Changing it reloads all avatars. */
  avatarChangeKey: number;
  /** Keyed by the address of the local file. */
  uploadedMap: Map<string, UploadedMedia>;
}

export const UPDATE_MEDIA_INFO = 'VIDEO_ACTION/UPDATE_MEDIA_INFO';
export const SET_ACTIVE_PLAYER = 'VIDEO_ACTION/SET_ACTIVE_PLAYER';
export const SET_FETCHING = 'VIDEO_ACTION/SET_FETCHING';
export const DELETE_MEDIA = 'VIDEO_ACTION/DELETE_MEDIA';
export const CHANGE_PLAYER_MUTE_MODE = 'VIDEO_ACTION/CHANGE_PLAYER_MUTE_MODE';
export const UPDATE_AVATAR_CHANGE_KEY = 'VIDEO_ACTION/UPDATE_AVATAR_CHANGE_KEY';
export const ADD_UPLOADED_MEDIAS = 'VIDEO_ACTION/ADD_UPLOADED_MEDIAS';
export const DELETE_UPLOADED_MEDIAS = 'VIDEO_ACTION/DELETE_UPLOADED_MEDIAS';

/**
 * A missing code or list is allowed and leaves the state as it was. A missing `playerId` does have
 * an effect: it clears the active player.
 */
export type MediaAction =
  | { type: typeof UPDATE_MEDIA_INFO; code?: string; info?: Partial<MediaInfo> }
  | { type: typeof SET_ACTIVE_PLAYER; playerId?: string | null }
  | { type: typeof SET_FETCHING; code?: string; fetching: boolean }
  | { type: typeof DELETE_MEDIA; code?: string }
  | { type: typeof CHANGE_PLAYER_MUTE_MODE; muted: boolean }
  | { type: typeof UPDATE_AVATAR_CHANGE_KEY }
  | { type: typeof ADD_UPLOADED_MEDIAS; medias?: UploadedFile[] }
  | { type: typeof DELETE_UPLOADED_MEDIAS; medias?: UploadedFile[] };

/** Merges the given fields into the record. Fields that are explicitly undefined are cleared. */
export function updateMediaInfo(code?: string, info?: Partial<MediaInfo>): MediaAction {
  return { type: UPDATE_MEDIA_INFO, code, info };
}

export const setVideoDuration = (code: string, playableDuration: number) => updateMediaInfo(code, { playableDuration });
export const updateVideoProgress = (code: string, progress: number) => updateMediaInfo(code, { progress });
export const pause = (code: string) => updateMediaInfo(code, { paused: true });
/**
 * Clears `ended` too, otherwise a video that is played again would still count as finished.
 */
export const resume = (code: string) => updateMediaInfo(code, { paused: false, ended: false });
/**
 * `paused` keeps its value, so a finished video isn't necessarily a paused one.
 */
export const setEnded = (code: string) => updateMediaInfo(code, { ended: true, progress: 0 });
/**
 * The empty list is needed to replace the old formats; if the field were left out, the merge would
 * keep them.
 */
export const deleteFormats = (code: string) => updateMediaInfo(code, { error: null, formats: [] });
/**
 * Called without an error, it stores 0 and thereby clears an earlier one.
 */
export const setVideoError = (code: string, error = 0) => updateMediaInfo(code, { error });

/** The medium is loaded again when it is needed. */
export function deleteMedia(code?: string): MediaAction {
  return { type: DELETE_MEDIA, code };
}

export function changePlayerMuteMode(muted: boolean): MediaAction {
  return { type: CHANGE_PLAYER_MUTE_MODE, muted };
}

export function updateAvatarChangeKey(): MediaAction {
  return { type: UPDATE_AVATAR_CHANGE_KEY };
}

export function addUploadedMedias(medias?: UploadedFile[]): MediaAction {
  return { type: ADD_UPLOADED_MEDIAS, medias };
}

export function deleteUploadedMedias(medias?: UploadedFile[]): MediaAction {
  return { type: DELETE_UPLOADED_MEDIAS, medias };
}

/**
 * Built once when the module loads. That moment is the `avatarChangeKey` until another one is
 * restored or set.
 */
const initialState: MediaState = {
  mediaMap: Map(),
  fetchingMap: Map(),
  muted: true,
  avatarChangeKey: currentTime(),
  uploadedMap: Map(),
};

type MediaMap = MediaState['mediaMap'];

/**
 * Defaults for a code that has no record yet. Any update may override them, and until one sets
 * `lastFetchTime`, the record doesn't survive trimming.
 */
function newMediaInfo(code: string): MediaInfo {
  return {
    code,
    type: null,
    provider: MEDIA_PROVIDER_YOUTUBE,
    mimeType: 'mp4',
    lastFetchTime: 0,
    paused: false,
    ended: false,
  };
}

/**
 * Spreads the update over the old record or the defaults. `updateTime` comes last, so an update
 * can't set it. The record is a new object each time, so even an update with equal values changes
 * the state.
 */
function merge(medias: MediaMap, key: string, info: Partial<MediaInfo>): MediaMap {
  return medias.set(key, { ...(medias.get(key) ?? newMediaInfo(key)), ...info, updateTime: currentTime() });
}

function addPhotos(medias: MediaMap, photos: readonly CameraRollPhoto[]): MediaMap {
  // Inside the callback, `merged` is a mutable copy that `merge` changes in place, which is why
  // its result can be dropped. On an ordinary map the same call would have no effect.
  return medias.withMutations((merged) => {
    // Taking `uri` out of the rest keeps it from being stored a second time beside `coverUrl`.
    for (const { id, uri, ...photo } of photos) {
      merge(merged, id, { ...photo, code: id, coverUrl: uri, provider: MEDIA_PROVIDER_LOCAL });
    }
  });
}

function addUploads(uploads: MediaState['uploadedMap'], medias: UploadedFile[]): MediaState['uploadedMap'] {
  return uploads.withMutations((merged) => {
    for (const { filePath, mediaCode } of medias) {
      // Without a code there is nothing to reuse, and without a path the entry couldn't be found
      // again. Uploading the same path again replaces the code and the time.
      if (filePath && mediaCode) merged.set(filePath, { mediaCode, timestamp: currentTime() });
    }
  });
}

/**
 * The map may grow to the first number and is then cut to the second. After a cut to 100, it takes
 * 401 further files until the next one, so most trimmings need no sorting.
 */
const MAX_UPLOADS = 500;
const KEPT_UPLOADS = 100;

/** Removes outdated information, because the addresses in it expire. */
function trim(state: MediaState): MediaState {
  const now = currentTime();
  // Being local or having an error rules a record out at any age. Otherwise a fetch 3.5 hours ago
  // is too old for `zelto` but not for YouTube, and an age of exactly the limit still passes. If
  // the clock was set back, the age is negative and the record stays.
  const isFresh = ({ provider, error, lastFetchTime = 0 }: MediaInfo) =>
    provider !== MEDIA_PROVIDER_LOCAL && !error && now - lastFetchTime <= (provider === MEDIA_PROVIDER_ZELTO ? 3 : 4) * TIME_HOUR;
  // Negating the time sorts the newest uploads first, so `take` keeps those. An entry without a
  // time counts as the oldest.
  const { uploadedMap } = state;
  return {
    ...state,
    mediaMap: state.mediaMap.filter(isFresh),
    uploadedMap:
      uploadedMap.size > MAX_UPLOADS ? uploadedMap.sortBy(({ timestamp = 0 }) => -timestamp).take(KEPT_UPLOADS) : uploadedMap,
  };
}

/**
 * Returns the same object if the field already has this value, so comparisons by identity see no
 * change. This works for the maps too, because deleting an unknown key returns the same map.
 */
function replace<Field extends keyof MediaState>(state: MediaState, field: Field, value: MediaState[Field]): MediaState {
  return state[field] === value ? state : { ...state, [field]: value };
}

/** None of this belongs to a user, so it survives signing out. */
export function mediaStateReducer(state = initialState, action: StoreAction): MediaState {
  switch (action.type) {
    case UPDATE_MEDIA_INFO: {
      const { code, info } = action;
      return code && info ? { ...state, mediaMap: merge(state.mediaMap, code, info) } : state;
    }
    case ADD_PHOTOS:
      return action.photos ? { ...state, mediaMap: addPhotos(state.mediaMap, action.photos) } : state;
    case SET_ACTIVE_PLAYER:
      // Null or an empty id becomes undefined, so that having no player has a single form and
      // repeating it is no change.
      return replace(state, 'activePlayerId', action.playerId || undefined);
    case DELETE_MEDIA:
      return action.code ? replace(state, 'mediaMap', state.mediaMap.delete(action.code)) : state;
    case SET_FETCHING: {
      const { code, fetching } = action;
      if (!code) return state;
      const { fetchingMap } = state;
      // Requests aren't counted: a second start for the same code overwrites the time, and the
      // first end removes the entry.
      return { ...state, fetchingMap: fetching ? fetchingMap.set(code, currentTime()) : fetchingMap.delete(code) };
    }
    case CHANGE_PLAYER_MUTE_MODE:
      return replace(state, 'muted', action.muted);
    case UPDATE_AVATAR_CHANGE_KEY:
      return { ...state, avatarChangeKey: currentTime() };
    case ADD_UPLOADED_MEDIAS:
      return action.medias?.length ? { ...state, uploadedMap: addUploads(state.uploadedMap, action.medias) } : state;
    case DELETE_UPLOADED_MEDIAS: {
      // A missing path becomes an empty list, which `flatMap` drops: `[{ filePath: 'a' }, {}]`
      // gives `['a']`.
      const paths = (action.medias ?? []).flatMap(({ filePath }) => filePath ?? []);
      return replace(state, 'uploadedMap', state.uploadedMap.deleteAll(paths));
    }
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

/**
 * Running requests aren't stored, so a request that was cut off when the app closed can't stay
 * marked as running.
 */
interface StoredMedia {
  mediaMap?: Record<string, MediaInfo>;
  uploadedMap?: Record<string, UploadedMedia>;
  avatarChangeKey?: number;
}

/**
 * Only the maps are converted. The records in them are still those of the state and must not be
 * changed.
 */
export function toJs({ mediaMap, uploadedMap, avatarChangeKey }: MediaState): StoredMedia {
  return { mediaMap: mediaMap.toObject(), uploadedMap: uploadedMap.toObject(), avatarChangeKey };
}

export function fromJs(stored: StoredMedia): MediaState {
  // With this flag set, stored data is ignored.
  if (__TEST_MEDIA__) return initialState;
  const { mediaMap = {}, uploadedMap = {}, avatarChangeKey = initialState.avatarChangeKey } = stored;
  return {
    ...initialState,
    mediaMap: Map(Object.entries(mediaMap)),
    uploadedMap: Map(Object.entries(uploadedMap)),
    avatarChangeKey,
  };
}
