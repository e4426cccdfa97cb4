import type { ApiError } from 'zelto-app-base/service-client/request';
import * as streams from 'zelto-app-base/service-client/streams';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';

type Operation = ThunkAction<Promise<void>>;

/** A live stream with what its broadcaster says of the picture. */
export interface LiveStream extends Omit<streams.StreamWire, 'metaData'> {
  alive: true;
  /** Width by height. */
  ratio?: number;
  orientation?: 'portrait' | 'landscape';
}

type Picture = Pick<LiveStream, 'ratio' | 'orientation'>;

/** The broadcaster's device writes this text, so it may hold anything. */
function readPicture(metaData: string): Picture {
  try {
    const { ratio, orientation } = JSON.parse(metaData) as Picture;
    return { ...(ratio && { ratio }), ...(orientation && { orientation }) };
  } catch {
    return {};
  }
}

function toLiveStream({ metaData, ...stream }: streams.StreamWire): LiveStream {
  return { ...stream, alive: true, ...(metaData && readPicture(metaData)) };
}

interface ListRequest extends NonNullable<Parameters<typeof streams.getChatCamList>[1]> {
  resolve?(list: streams.StreamWire[] | null): void;
  reject?(failure: ApiError): void;
}

export function getChatCamList({ resolve, reject, ...query }: ListRequest): Operation {
  return inSession(({ token }) => streams.getChatCamList(token, query).then(resolve, reject));
}

interface InfoRequest {
  id?: string;
  resolve?(stream: LiveStream): void;
  /** Gets nothing when there is no such stream, or nobody to ask for it. */
  reject?(failure?: ApiError): void;
}

export function getChatcamInfo({ id, resolve, reject }: InfoRequest): Operation {
  return async (_, getState) => {
    const token = selectToken(getState());
    const stream = token && id ? await streams.getChatcamInfo(token, { id }).catch((failure: ApiError) => failure) : null;
    if (!stream || stream instanceof Error) reject?.(stream ?? undefined);
    else resolve?.(toLiveStream(stream));
  };
}
