import { omitBy } from 'es-toolkit';
import { configs } from 'zelto-app-base/model/configs';
import type { MediaStatus, MediaType } from 'zelto-app-base/model/domain';
import { endpoint, fields, payloads, wholeBody } from './endpoint';
import { ApiRequest } from './request';

/** The media service stands apart from the others, and its failures say nothing of the session. */
class MediaRequest<Reply> extends ApiRequest<Reply> {
  override getFullPath() {
    return configs.mediaBaseUrl + this.getPath();
  }

  override isIgnoreFail() {
    return true;
  }
}

/** What the service knows of a medium. Further fields of a format are kept as they come. */
export interface MediaPayload {
  mediaType?: MediaType;
  url?: string;
  coverUrl?: string;
  /** Width by height. */
  ratio?: number;
  /** 0 and absent mean none. */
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

/** Without the texts that are none: players and pictures would fail on them, and take along what they stand in. */
function keepTexts<Fields extends object>(fields: Fields): Fields {
  return omitBy(fields, (value, name) => TEXTS.some((text) => text === name) && typeof value !== 'string') as Fields;
}

const readPayload = ({ formats, ...payload }: MediaPayload): MediaPayload => ({
  ...keepTexts(payload),
  formats: Array.isArray(formats) ? formats.flatMap((format) => format ? keepTexts(format) : []).filter(({ url }) => url) : null,
});

/** One item a code, in their order. */
export const getMediaInfos = endpoint(
  '/media/infos',
  (ids: string[]) => ({ ids }),
  (body: Parameters<typeof payloads<MediaPayload>>[0]) =>
    payloads(body)?.map((item) => (item?.payload ? { ...item, payload: readPayload(item.payload) } : item)),
  MediaRequest,
);

interface Upload {
  /** Names the file in every call about it. */
  id: string;
  contentType?: string;
  /** In bytes. */
  size?: number;
  /** What the file is for, where that matters: "avatar". */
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

/** The codes of an upload that failed without an answer of the service. */
export const CDN_ERROR_NO_FILE_PATH = 'CDN_ERROR_NO_FILE_PATH';
export const CDN_ERROR_UPLOADING = 'CDN_ERROR_UPLOADING';
