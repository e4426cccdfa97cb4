import './slices';
import { pick } from 'es-toolkit';
import type { ApiError } from 'zelto-app-base/service-client/request';
import * as streams from 'zelto-app-base/service-client/streams';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { type Picture, readPicture } from './model/picture';
import { selectChatCamStreamMap, selectStream } from './selectors';
import { addStreams, updateChatCamStreamInfo } from './state';

/** A live stream with its picture format. */
interface LiveStream extends Omit<streams.StreamWire, 'metaData'>, Partial<Picture> {
  alive: true;
}

/** Other fields of the record, such as its connection, belong to this phone and never come from the service. */
const FIELDS = ['streamerId', 'startedTime', 'streamMode', 'subscribeMode', 'passcode', 'noSubscribers'] as const;

const toLiveStream = (stream: streams.StreamWire): LiveStream => ({
  ...pick(stream, FIELDS),
  alive: true,
  ...readPicture(stream.metaData),
});

/** Who is live, as far as this phone knows. */
const selectOnAir = (state: RootState) => [
  ...selectChatCamStreamMap(state)
    .filter(({ alive }) => alive)
    .keys(),
];

/** Streams that were asked for with `ids` and aren't in the list have ended. */
export function getChatCamList(query: NonNullable<Parameters<typeof streams.getChatCamList>[1]>): Operation {
  return inSession(async ({ token, dispatch, getState, load }) => {
    await load(streams.getChatCamList(token, query), (list) => {
      if (list === undefined) return;
      const listed = new Set(list?.map(({ streamerId }) => streamerId));
      const ended = selectOnAir(getState()).filter((id) => query.ids?.includes(id) && !listed.has(id));
      const changes = [...(list ?? []).map(toLiveStream), ...ended.map((streamerId) => ({ streamerId, alive: false }))];
      if (changes.length) dispatch(addStreams(changes));
    });
  });
}

/** Finds out which known streams have ended while pushes were lost. */
export function catchUpOnStreams(): Operation {
  return async (dispatch, getState) => {
    const ids = selectOnAir(getState());
    if (ids.length) await dispatch(getChatCamList({ ids }));
  };
}

/** The user has joined the room of a livecam on purpose, so they stay there when it ends. */
export function stayInRoom(streamerId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    if (selectStream(getState(), streamerId)?.isRoomGuest) dispatch(updateChatCamStreamInfo({ streamerId, isRoomGuest: false }));
  };
}

/** Brings the record of a stream up to date. Resolves to the reason if that failed. */
export function getChatcamInfo({ id }: { id: string }): Operation<ApiError> {
  return inSession(async ({ token, dispatch, load }) => {
    const loaded = load(streams.getChatcamInfo(token, { id }), (stream) => {
      dispatch(addStreams([stream ? toLiveStream(stream) : { streamerId: id, alive: false }]));
    });
    return loaded.then(
      () => undefined,
      (failure: ApiError) => failure,
    );
  });
}
