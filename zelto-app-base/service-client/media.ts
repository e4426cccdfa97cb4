import { configs } from 'zelto-app-base/model/configs';
import type { MediaStatus, MediaType } from 'zelto-app-base/model/domain';
import { idsField, payloads, type PayloadItem } from './endpoint';
import { type AccessToken, ApiRequest, sendApiRequest } from './request';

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

class MediaInfosRequest extends MediaRequest<PayloadItem<MediaPayload>[] | undefined> {
  private readonly codes: string[];

  constructor(codes: string[]) {
    super();
    this.codes = codes;
  }

  override encode() {
    return idsField({ ids: this.codes });
  }

  override decode(body: unknown) {
    return payloads<MediaPayload>(body as never);
  }

  override getPath() {
    return '/media/infos';
  }
}

/** One item a code, in their order. */
export const getMediaInfos = (token: AccessToken, codes: string[]) => sendApiRequest(new MediaInfosRequest(codes), token);
