import { sum } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { exportVideo, onExportProgress, resizeImage } from 'platform/files';
import { holdPage } from 'platform/frontPage';
import { formalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import { NETWORK_STATE_WIFI, VIDEO_MAX_DURATION_IN_MS } from 'zelto-app-base/model/appConstants';
import {
  MEDIA_PROVIDER_LOCAL,
  MEDIA_PROVIDER_ZELTO,
  MEDIA_TYPE_AUDIO,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_VIDEO,
} from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { isHttpLink } from 'zelto-app-base/model/text';
import { CDN_ERROR_NO_FILE_PATH, CDN_ERROR_UPLOADING, getMediaInfos } from 'zelto-app-base/service-client/media';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { type FileToSend, sendFile } from './sendFile';
import { selectUploadedMap } from './selectors';
import { addUploadedMedias, deleteUploadedMedias, type MediaInfo, updateMediaInfo, type UploadedMedia } from './state';

type OnProgress = (percent: number) => void;

export interface UploadOptions {
  /** Purpose of the files: "avatar" for a picture of the user. */
  target?: string;
  /** Cancels the upload, which then fails. */
  signal?: AbortSignal;
  /** Receives the progress of all files together, in percent. */
  onProgress?: OnProgress;
  /** Receives the reason of a failure. */
  onError?(error: unknown): void;
}

/** Options shared by all files of one upload. */
type Batch = Pick<FileToSend, 'token' | 'target' | 'chunkSize' | 'signal'>;

type LocalMedium = Attachment & { url: string };

const WIFI_CHUNK_SIZE = 2_000_000;
const CHUNK_SIZE = 300_000;
/** Longest side of an uploaded picture, in pixels. */
const MAX_IMAGE_SIZE = 1280;
/** Pictures with a larger ratio are probably text, such as long screenshots. They keep enough pixels to be readable. */
const LONG_RATIO = 2.5;
const READABLE_SIDE = 720;
/** Phones can't draw longer pictures. */
const LONGEST_DRAWN = 16_000;

interface PreparedFile {
  path: string;
  playableDuration?: number;
}

async function prepareVideo({ id, url, playableDuration }: LocalMedium, onProgress: OnProgress): Promise<PreparedFile> {
  const key = id || url;
  const progress = onExportProgress((exported, percent) => exported === key && onProgress(percent / 2));
  try {
    const video = await exportVideo(key, url, VIDEO_MAX_DURATION_IN_MS);
    if (!video) throw { code: CDN_ERROR_NO_FILE_PATH };
    return { path: video.filePath, playableDuration: video.playableDuration || playableDuration };
  } finally {
    progress.remove();
  }
}

/** The longest side for a picture of this size. May exceed the picture itself, which then isn't resized. */
function limitSide(width: number, height: number): number {
  const [shortest, longest] = [Math.min(width, height), Math.max(width, height)];
  const readable = longest / Math.max(1, shortest / READABLE_SIDE);
  return longest > LONG_RATIO * shortest ? Math.round(readable) : Math.min(longest, MAX_IMAGE_SIZE);
}

/** Returns the original picture if it can't be resized. */
async function prepareImage({ url, width = 0, height = 0, playableDuration }: LocalMedium): Promise<PreparedFile> {
  const side = limitSide(width, height);
  const isSmaller = side < Math.max(width, height);
  const isConverted = side > 0 && side <= LONGEST_DRAWN && (isSmaller || /\.(?:webp|wbp)$/.test(url));
  const options = { maxWidth: side, maxHeight: side, quality: 100 };
  const resized = isConverted ? await resizeImage(formalizeLocalFileUri(url, true), options).catch(() => undefined) : undefined;
  return { path: resized?.path ?? url, playableDuration };
}

function prepare(medium: LocalMedium, onProgress: OnProgress): Promise<PreparedFile> | PreparedFile {
  if (medium.type === MEDIA_TYPE_VIDEO) return prepareVideo(medium, onProgress);
  if (medium.type === MEDIA_TYPE_IMAGE) return prepareImage(medium);
  return { path: medium.url, playableDuration: medium.playableDuration };
}

/** Returns the copy that the service already has, if it still exists. */
function reuse(medium: LocalMedium, uploaded: UploadedMedia, { token }: Batch): Operation<Attachment> {
  return async (dispatch) => {
    const { mediaCode } = uploaded;
    if (mediaCode && medium.type !== MEDIA_TYPE_AUDIO) {
      const items = await getMediaInfos(token, [mediaCode]).catch(() => undefined);
      const payload = items?.length === 1 ? items[0]!.payload : undefined;
      if (payload) return { ...medium, url: payload.url, mediaCode, provider: MEDIA_PROVIDER_ZELTO };
    }
    dispatch(deleteUploadedMedias([{ filePath: medium.url }]));
    return undefined;
  };
}

/** Shows the uploaded picture from the phone, so that it isn't loaded again. */
const showOwnFile = ({ type, url, ratio }: LocalMedium): Partial<MediaInfo> => ({
  type,
  ratio,
  formats: [{ url }],
  provider: MEDIA_PROVIDER_LOCAL,
  lastFetchTime: currentTime(),
});

function uploadFile(medium: LocalMedium, batch: Batch, onProgress: OnProgress): ThunkAction<Promise<Attachment>> {
  return async (dispatch) => {
    const { path, playableDuration } = await prepare(medium, onProgress);
    const isVideo = medium.type === MEDIA_TYPE_VIDEO;
    const { url, mediaCode } = await sendFile({
      ...batch,
      path,
      isTemporary: path !== medium.url,
      sourceType: medium.sourceType,
      onProgress: (percent) => onProgress(isVideo ? 50 + percent / 2 : percent),
    });
    if (mediaCode) {
      dispatch(addUploadedMedias([{ filePath: medium.url, mediaCode }]));
      if (medium.type === MEDIA_TYPE_IMAGE) dispatch(updateMediaInfo(mediaCode, showOwnFile(medium)));
    }
    return { ...medium, playableDuration, url, mediaCode, provider: MEDIA_PROVIDER_ZELTO };
  };
}

const isLocal = (medium: Attachment | null | undefined): medium is LocalMedium => Boolean(medium?.url);

function upload(
  medium: Attachment | null | undefined,
  uploaded: UploadedMedia | undefined,
  batch: Batch,
  onProgress: OnProgress,
): ThunkAction<Promise<Attachment>> {
  return async (dispatch) => {
    if (!isLocal(medium)) throw { code: CDN_ERROR_NO_FILE_PATH };
    const known = isHttpLink(medium.url) ? medium : uploaded && (await dispatch(reuse(medium, uploaded, batch)));
    if (!known) return dispatch(uploadFile(medium, batch, onProgress));
    onProgress(100);
    return known;
  };
}

/**
 * Uploads the local files among the media and returns all media in order, with their codes and addresses. Fails as
 * soon as one file fails; the others are still uploaded, so that a retry can reuse them.
 */
export function uploadMultiple(
  medias: readonly (Attachment | null | undefined)[] | null | undefined,
  { target, signal, onProgress, onError }: UploadOptions = {},
): Operation<Attachment[]> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    if (!token || !medias?.length) return undefined;
    const person = selectPerson(getState());
    const isOtherPerson = () => selectPerson(getState()) !== person;
    const uploadedMap = selectUploadedMap(getState());
    const cancelling = new AbortController();
    const cancel = () => cancelling.abort();
    signal?.addEventListener('abort', cancel, { once: true });
    if (signal?.aborted) cancel();
    const batch: Batch = {
      token,
      target,
      chunkSize: selectNetworkType(getState()) === NETWORK_STATE_WIFI ? WIFI_CHUNK_SIZE : CHUNK_SIZE,
      signal: cancelling.signal,
    };
    const shares = medias.map(() => 0);
    const hold = holdPage();
    let isRunning = true;
    const uploads = medias.map((medium, index) => {
      const report = (percent: number) => {
        if (isOtherPerson()) cancel();
        shares[index] = percent;
        if (isRunning && !cancelling.signal.aborted) onProgress?.(sum(shares) / shares.length);
      };
      return dispatch(upload(medium, uploadedMap?.get(medium?.url ?? ''), batch, report));
    });
    try {
      const uploaded = await Promise.all(uploads);
      if (isOtherPerson()) throw { code: CDN_ERROR_UPLOADING };
      return uploaded;
    } catch (error) {
      onError?.(error);
      return undefined;
    } finally {
      isRunning = false;
      hold.remove();
    }
  };
}
