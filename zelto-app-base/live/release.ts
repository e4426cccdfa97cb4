import './slices';
import { nativeContext, runOperation } from 'common-components/registries';
import { CHAT_CAM_STATUS_STREAMING } from 'zelto-app-base/model/streams';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import { quitRoom } from 'zelto-app-base/service-client/rooms';
import { endStream, unsubcribeStream } from 'zelto-app-base/service-client/streams';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { refreshAudioRouting } from './audioRouting';
import { selectChatCamStreamMap } from './selectors';
import { isCamera, reset, type StreamInfo } from './state';

/** Closes everything that belongs to a stream: camera, microphone, connection and timer. */
export function closeResources({
  janus,
  lastJanus,
  pingInterval,
}: Pick<StreamInfo, 'janus' | 'lastJanus' | 'pingInterval'>): void {
  clearInterval(pingInterval ?? undefined);
  janus?.destroySession();
  lastJanus?.destroySession();
}

const ignore = () => undefined;

/** Tells the service that the user has stopped streaming or watching. Otherwise it would notice only after a while. */
export async function reportEnd(stream: StreamInfo, token: string | null): Promise<void> {
  const { streamerId, isRoomGuest } = stream;
  if (!token) return;
  if (isRoomGuest) inTurn(`room ${streamerId}`, () => quitRoom(token, { roomId: streamerId })).catch(ignore);
  await (isCamera(stream) ? endStream : unsubcribeStream)(token, { streamerId }).catch(ignore);
}

const readState = () => {
  const state = store.getState();
  return { streams: selectChatCamStreamMap(state), person: selectPerson(state), token: selectToken(state) };
};

let previous = readState();
let keepsScreenOn = false;

/** Keeps the phone awake during live video. */
function keepScreenOn(on: boolean): void {
  if (on !== keepsScreenOn) nativeContext.setKeepScreenOn?.(on);
  keepsScreenOn = on;
}

/** Closes streams whose records were removed from the store, for example by a reset or because the user signed out. */
store.subscribe(() => {
  const before = previous;
  const now = readState();
  if (now.person !== before.person && !now.streams.isEmpty()) {
    store.dispatch(reset());
    return;
  }
  previous = now;
  if (now.streams === before.streams) return;
  for (const stream of before.streams.values()) {
    if (now.streams.has(stream.streamerId)) continue;
    closeResources(stream);
    if (!stream.isCounted) continue;
    void reportEnd(stream, before.token);
    store.dispatch(refreshAudioRouting());
  }
  // the windows would wait forever for streams of a session that has ended
  if (now.streams.isEmpty()) runOperation('closeOwnCamAndOverlays');
  keepScreenOn(now.streams.some(({ status }) => status === CHAT_CAM_STATUS_STREAMING));
});
