import type { ApiError } from 'zelto-app-base/service-client/request';
import * as streams from 'zelto-app-base/service-client/streams';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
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
  /** Gets nothing when another person uses the app by then. */
  reject?(failure?: ApiError): void;
}

export function getChatCamList({ resolve, reject, ...query }: ListRequest): Operation {
  return inSession(async ({ token, receive }) => {
    const list = await receive(streams.getChatCamList(token, query)).catch((failure: ApiError) => failure);
    if (list === undefined || list instanceof Error) reject?.(list);
    else resolve?.(list);
  });
}

interface InfoRequest {
  id?: string;
  resolve?(stream: LiveStream): void;
  /** Gets nothing when there is no such stream, or nobody to ask for it any more. */
  reject?(failure?: ApiError): void;
}

export function getChatcamInfo({ id, resolve, reject }: InfoRequest): Operation {
  return async (_, getState) => {
    const token = selectToken(getState());
    const person = selectPerson(getState());
    const stream = token && id ? await streams.getChatcamInfo(token, { id }).catch((failure: ApiError) => failure) : null;
    if (stream instanceof Error) reject?.(stream);
    else if (stream && selectPerson(getState()) === person) resolve?.(toLiveStream(stream));
    else reject?.(undefined);
  };
}
