import { omitBy } from 'es-toolkit';
import { configs } from 'zelto-app-base/model/configs';
import type { MediaStatus, MediaType } from 'zelto-app-base/model/domain';
import { endpoint, fields, payloads, wholeBody } from './endpoint';
import { ApiRequest } from './request';

/** The media service has its own address, and its failures must not end the session. */
class MediaRequest<Reply> extends ApiRequest<Reply> {
  override getFullPath() {
    return configs.mediaBaseUrl + this.getPath();
  }

  override isIgnoreFail() {
    return true;
  }
}

/** Information about a medium. Unknown fields of its formats are kept. */
export interface MediaPayload {
  mediaType?: MediaType;
  url?: string;
  coverUrl?: string;
  /** Width divided by height. */
  ratio?: number;
  /** 0 or undefined means no error. */
  error?: number;
  status?: MediaStatus;
  sourceType?: string;
  /** In milliseconds. */
  playableDuration?: number;
  owner?: unknown;
  title?: string;
  caption?: string;
  policy?: unknown;
  formats?: { url?: string; mimeType?: string }[] | null;
}

const TEXTS = ['url', 'coverUrl', 'mimeType', 'title', 'caption', 'sourceType'] as const;

/** Removes fields that should be texts but aren't, because they would crash the players and pictures. */
function keepTexts<Fields extends object>(fields: Fields): Fields {
  return omitBy(fields, (value, name) => TEXTS.some((text) => text === name) && typeof value !== 'string') as Fields;
}

const readPayload = ({ formats, ...payload }: MediaPayload): MediaPayload => ({
  ...keepTexts(payload),
  formats: Array.isArray(formats)
    ? formats.flatMap((format) => (format ? keepTexts(format) : [])).filter(({ url }) => url)
    : null,
});

/** Returns one item for each code, in the same order. */
export const getMediaInfos = endpoint(
  '/media/infos',
  (ids: string[]) => ({ ids }),
  (body: Parameters<typeof payloads<MediaPayload>>[0]) =>
    payloads(body)?.map((item) => (item?.payload ? { ...item, payload: readPayload(item.payload) } : item)),
  MediaRequest,
);

interface Upload {
  /** Id of the upload, the same in all its requests. */
  id: string;
  contentType?: string;
  /** In bytes. */
  size?: number;
  /** Purpose of the file, if it matters: "avatar". */
  target?: string;
  sourceType?: string;
}

export const startUpload = endpoint(
  '/media/chunkUploadStart',
  fields<Upload>('id', 'contentType?', 'size?', 'target?', 'sourceType?'),
  undefined,
  MediaRequest,
);

export const completeUpload = endpoint(
  '/media/chunkUploadComplete',
  (id: string) => ({ id }),
  wholeBody<{ url?: string; mediaCode?: string } | null>,
  MediaRequest,
);

/** Codes for uploads that failed without an answer from the service. */
export const CDN_ERROR_NO_FILE_PATH = 'CDN_ERROR_NO_FILE_PATH';
export const CDN_ERROR_UPLOADING = 'CDN_ERROR_UPLOADING';
