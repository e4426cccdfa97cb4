import './slices';
import { pick } from 'es-toolkit';
import type { ApiError } from 'zelto-app-base/service-client/request';
import * as streams from 'zelto-app-base/service-client/streams';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectPerson, selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { type Picture, readPicture } from './model/picture';
import { selectChatCamStreamMap, selectStream } from './selectors';
import { addStreams, updateChatCamStreamInfo } from './state';

type Operation = ThunkAction<Promise<void>>;

/** A live stream with its picture format. */
export interface LiveStream extends Omit<streams.StreamWire, 'metaData'>, Partial<Picture> {
  alive: true;
}

/** Other fields of the record, such as its connection, belong to this phone and never come from the service. */
const FIELDS = ['streamerId', 'startedTime', 'streamMode', 'subscribeMode', 'passcode', 'noSubscribers'] as const;

const toLiveStream = (stream: streams.StreamWire): LiveStream => ({
  ...pick(stream, FIELDS),
  alive: true,
  ...readPicture(stream.metaData),
});

/** The other people who are live, as far as this phone knows. */
function selectOthersOnAir(state: RootState): string[] {
  const userId = selectUserId(state);
  return [...selectChatCamStreamMap(state).values()].flatMap(({ alive, streamerId }) => (alive && streamerId !== userId ? streamerId : []));
}

interface ListRequest extends NonNullable<Parameters<typeof streams.getChatCamList>[1]> {
  resolve?(list: streams.StreamWire[] | null): void;
  /** Called without an argument if another user has signed in meanwhile. */
  reject?(failure?: ApiError): void;
}

/** Streams that were asked for with `ids` and aren't in the list have ended. */
export function getChatCamList({ resolve, reject, ...query }: ListRequest): Operation {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    const list = await receive(streams.getChatCamList(token, query)).catch((failure: ApiError) => failure);
    if (list === undefined || list instanceof Error) return reject?.(list);
    const listed = new Set(list?.map(({ streamerId }) => streamerId));
    const ended = selectOthersOnAir(getState()).filter((id) => query.ids?.includes(id) && !listed.has(id));
    const changes = [...(list ?? []).map(toLiveStream), ...ended.map((streamerId) => ({ streamerId, alive: false }))];
    if (changes.length) dispatch(addStreams(changes));
    resolve?.(list);
  });
}

/** Finds out which known streams have ended while pushes were lost. */
export function catchUpOnStreams(): Operation {
  return async (dispatch, getState) => {
    const ids = selectOthersOnAir(getState());
    if (ids.length) await dispatch(getChatCamList({ ids }));
  };
}

interface InfoRequest {
  id?: string;
  resolve?(stream: LiveStream): void;
  /** Called without an argument if there is no such stream or another user has signed in meanwhile. */
  reject?(failure?: ApiError): void;
}

export function getChatcamInfo({ id, resolve, reject }: InfoRequest): Operation {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const person = selectPerson(getState());
    const stream = token && id ? await streams.getChatcamInfo(token, { id }).catch((failure: ApiError) => failure) : null;
    if (stream instanceof Error) return reject?.(stream);
    if (selectPerson(getState()) !== person) return reject?.(undefined);
    if (!stream) {
      const isTheirs = token && id && id !== selectUserId(getState());
      if (isTheirs && selectStream(getState(), id)?.alive !== false) {
        dispatch(updateChatCamStreamInfo({ streamerId: id, alive: false }));
      }
      return reject?.(undefined);
    }
    const live = toLiveStream(stream);
    dispatch(addStreams([live]));
    resolve?.(live);
  };
}
