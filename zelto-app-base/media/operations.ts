import { currentTime } from 'platform/clock';
import { isMotionReduced } from 'platform/system';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import {
  NETWORK_STATE_WIFI,
  VIDEO_CACHE_FOLDER_PATH,
  VIDEO_CACHE_SIZE,
  type NetworkType,
} from 'zelto-app-base/model/appConstants';
import { getMediaLink, getVideoFromAttachments } from 'zelto-app-base/model/attachments';
import {
  ERROR_NOT_FOUND,
  MEDIA_PROVIDER_LOCAL,
  MEDIA_PROVIDER_YOUTUBE,
  MEDIA_PROVIDER_ZELTO,
  MEDIA_STATUS_PROCESSING,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_VIDEO,
  TIME_HOUR,
  TIME_MIN,
  TIME_SEC,
  type MediaType,
} from 'zelto-app-base/model/domain';
import { extractMimeType, getVideoCode } from 'zelto-app-base/model/mediaCodes';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import * as service from 'zelto-app-base/service-client/media';
import { selectToken } from 'zelto-app-base/session/selectors';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { cleanUpFiles } from './cacheFolders';
import { selectMediaMap } from './selectors';
import { type MediaInfo, SET_ACTIVE_PLAYER, SET_FETCHING, updateMediaInfo } from './state';
import type { YoutubeStreams } from './youtube';

interface Medium {
  /** Key of a video that isn't on a known media service. */
  id?: string;
  link?: string | null;
  type?: MediaType;
}

const setFetching = (code: string, fetching: boolean) => ({ type: SET_FETCHING, code, fetching }) as const;

const isFresh = ({ formats, lastFetchTime = 0 }: MediaInfo) =>
  Boolean(formats?.length) && currentTime() - lastFetchTime < 4 * TIME_HOUR;

/** Older marks are ignored, because their request never finished. */
function isFetching(state: RootState, code: string): boolean {
  return currentTime() - (state.mediaState.fetchingMap.get(code) ?? 0) < 5 * TIME_MIN;
}

/** Missing fields clear the stored ones, because a finished video no longer has a processing status. */
function toMediaInfo(code: string, payload: service.MediaPayload): MediaInfo {
  const { formats } = payload;
  return {
    code,
    type: payload.mediaType,
    provider: MEDIA_PROVIDER_ZELTO,
    url: payload.url,
    coverUrl: payload.coverUrl,
    ratio: payload.ratio,
    formats: formats?.length
      ? formats.map((format) => ({ ...format, encoding: extractMimeType(format.mimeType).encoding || 'mp4' }))
      : null,
    status: payload.status,
    error: payload.error ?? 0,
    sourceType: payload.sourceType,
    playableDuration: payload.playableDuration,
    owner: payload.owner,
    title: payload.title,
    caption: payload.caption,
    policy: payload.policy,
    lastFetchTime: currentTime(),
  };
}

/** Loaded on demand, because it is needed only for playing videos. */
const loadFileCache = () => import('common-components/media/fileCache');
const loadYoutube = () => import('./youtube');

const ignore = () => undefined;

type Copied = Parameters<Awaited<ReturnType<typeof loadFileCache>>['getCachedFile']>[0];

const findCopy = (medium: Copied) => loadFileCache().then(({ getCachedFile }) => getCachedFile(medium), ignore);

/** Delay before asking again while the service is processing the file; 0 if it isn't. */
function pollDelay(type: MediaType | undefined, { formats, status, error }: MediaInfo): number {
  if (formats || status !== MEDIA_STATUS_PROCESSING) return 0;
  if (type === MEDIA_TYPE_VIDEO && !error) return 5 * TIME_SEC;
  return type === MEDIA_TYPE_IMAGE ? TIME_SEC : 0;
}

/** The mark stays until polling has ended, so that each medium is requested only once at a time. */
function fetchOwnMedia(code: string, type?: MediaType): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    dispatch(setFetching(code, Boolean(token)));
    if (!token) return;
    const items = await service.getMediaInfos(token, [code]).catch(() => undefined);
    const payload = items?.[0]?.payload;
    const info = payload && toMediaInfo(code, payload);
    const delay = info ? pollDelay(type, info) : 0;
    if (delay) setTimeout(() => void dispatch(fetchOwnMedia(code, type)), delay);
    else dispatch(setFetching(code, false));
    // a lost request says nothing about a video that was playable before
    if (!items && selectMediaMap(getState())?.get(code)?.formats?.length) return;
    const failure = { error: ERROR_NOT_FOUND, provider: MEDIA_PROVIDER_ZELTO, lastFetchTime: currentTime() } as const;
    dispatch(updateMediaInfo(code, info ?? failure));
  };
}

const describe = ({ thumbnailUrl, thumbnailMaxResUrl, ...streams }: YoutubeStreams): Partial<MediaInfo> => ({
  ...streams,
  coverUrl: thumbnailUrl ?? thumbnailMaxResUrl,
});

function fetchYoutubeVideo(code: string): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    dispatch(setFetching(code, true));
    const streams = await loadYoutube()
      .then(({ getYoutubeStreams }) => getYoutubeStreams(code))
      .catch(ignore);
    dispatch(setFetching(code, false));
    const video: MediaInfo = {
      code,
      type: MEDIA_TYPE_VIDEO,
      provider: MEDIA_PROVIDER_YOUTUBE,
      error: undefined,
      lastFetchTime: currentTime(),
      ...(streams ? describe(streams) : { formats: [], ratio: 1 }),
    };
    dispatch(updateMediaInfo(code, video));
  };
}

/** Adds a local file or a video from an unknown site, which is played as it is. */
const addPlainVideo = (link: string, id = link) =>
  updateMediaInfo(id, {
    id,
    type: MEDIA_TYPE_VIDEO,
    url: link,
    code: link,
    coverUrl: link,
    provider: MEDIA_PROVIDER_LOCAL,
    formats: [{ url: link }],
    lastFetchTime: currentTime(),
  });

/** Stores a copy of a video on Wi-Fi, so that it can be played later without using mobile data. */
function keepCopy({ type, provider, formats }: MediaInfo): void {
  const { url, encoding: mimeType } = formats![0]!;
  if (type === MEDIA_TYPE_VIDEO && provider !== MEDIA_PROVIDER_LOCAL) {
    void loadFileCache().then(({ downloadToCache }) => downloadToCache({ url, type, mimeType }), ignore);
  }
}

/** Finds out how to play a medium. */
export function getMediaInfo({ id, link, type }: Medium): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    if (!link || !selectToken(state)) return;
    const { code, provider } = getVideoCode(link);
    if (!code) {
      if (type === MEDIA_TYPE_VIDEO) dispatch(addPlainVideo(link, id));
      return;
    }
    const known = selectMediaMap(state)?.get(code);
    if (known && isFresh(known)) {
      if (selectNetworkType(state) === NETWORK_STATE_WIFI) keepCopy(known);
    } else if (!isFetching(state, code)) {
      const isUploaded = provider === MEDIA_PROVIDER_ZELTO;
      await dispatch(isUploaded ? fetchOwnMedia(code, type) : fetchYoutubeVideo(code));
    }
  };
}

/** Counts the choices of the active player. Only the latest one counts, even if an earlier one finishes later. */
let choices = 0;

/** Sets the player that may play, or none. With `delayed` it waits until the user has stopped scrolling. */
export function setActivePlayer(playerId?: string | null, delayed = false): ThunkAction<void> {
  return (dispatch) => {
    choices += 1;
    const choice = choices;
    const choose = () => choice === choices && dispatch({ type: SET_ACTIVE_PLAYER, playerId });
    if (playerId && delayed) setTimeout(choose, TIME_SEC);
    else choose();
  };
}

/**
 * Plays the video of a post or comment that has become visible. On other networks than the preferred one it plays only
 * videos that are stored on the phone. Never plays if the user prefers reduced motion.
 */
export function autoPlay(
  itemId: string,
  preferredNetworkType?: NetworkType,
  _unused?: unknown,
  playerId = itemId,
): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const item = selectPostInfos(state)?.get(itemId) ?? selectCommentInfos(state)?.get(itemId);
    const video = getVideoFromAttachments(item?.attachments);
    const link = video && getMediaLink(video);
    const code = getVideoCode(link).code ?? undefined;
    const mayLoad = preferredNetworkType === selectNetworkType(state);
    if (mayLoad) void dispatch(getMediaInfo({ link, type: MEDIA_TYPE_VIDEO }));

    choices += 1;
    const choice = choices;
    const url = code && selectMediaMap(state)?.get(code)?.formats?.[0]?.url;
    const copy = { url, type: MEDIA_TYPE_VIDEO, mimeType: video?.mimeType } as const;
    const mayPlay = !isMotionReduced() && (mayLoad || Boolean(url && (await findCopy(copy))));
    if (choice !== choices) return;
    if (mayPlay) dispatch(updateMediaInfo(code, { ended: false }));
    dispatch(setActivePlayer(mayPlay ? playerId : undefined, true));
  };
}

/** Deletes old copies of videos to free space. */
export function cleanUp(): ThunkAction<void> {
  return () => void cleanUpFiles({ path: VIDEO_CACHE_FOLDER_PATH, limitSize: VIDEO_CACHE_SIZE }).catch(() => undefined);
}
